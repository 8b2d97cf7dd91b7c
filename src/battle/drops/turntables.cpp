#include "battle/drops/turntables.h"

#include "battle/scene/battle_popup.h"
#include "battle/scene/popup_parameters.h"
#include "framework/open_ui.h"

void Turntables::PickTurnTableBox(MarqueeType type, BattleDropType dropType) {
  if (TheBattle().Settlement || TheBattle().CheckPassState()) return;
  LogInfo("PickTurnTableBox:" + std::to_string(Now().game));
  queue_.push_back({.type = int32_t(type), .dropType = dropType});
}

void Turntables::SpinReel(IntList prizes) {
  if (TheBattle().GameOver) return;
  queue_.insert(queue_.begin() + open_, {.reel = std::move(prizes)});
  OpenNext();
}

void Turntables::OpenNext() {
  if (BattlePopup::AnyOpen()) return;
  Close();
  if (!queue_.empty()) Open();
}

// The screen pauses the battle while it is open.
void Turntables::Open() {
  open_ = true;
  const Box& box = queue_.front();
  if (!box.reel.empty()) {
    Utils::UI::OpenUI("UIIntensifierDraw", Utils::UIParameter::UIIntensifierDraw{box.reel});
    return;
  }
  LogInfo("PickTurnTableBox SlowUpdate:" + std::to_string(Now().game));
  Utils::UI::OpenUI("UIMarquee",
                    Utils::UIParameter::UIMarquee{.Type = MarqueeType(box.type),
                                                  .MonsterType = box.dropType == BattleDropType::Boss});
}

void Turntables::Close() {
  if (std::exchange(open_, false)) queue_.pop_front();
}
