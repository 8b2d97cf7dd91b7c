#include "battle/drops/turntables.h"

#include "battle/ui/battle_popup.h"
#include "battle/ui/popup_parameters.h"
#include "framework/open_ui.h"

void Turntables::PickTurnTableBox(MarqueeType type, BattleDropType dropType) {
  if (TheBattle().GameOver || TheBattle().CheckPassState()) return;
  LogInfo("PickTurnTableBox:" + std::to_string(Now().game));
  queue_.push_back({type, dropType});
}

void Turntables::OpenNext() {
  if (queue_.empty() || BattlePopup::AnyOpen()) return;
  LogInfo("PickTurnTableBox SlowUpdate:" + std::to_string(Now().game));
  const Box box = queue_.front();
  queue_.pop_front();
  // The screen pauses the battle while it is open.
  Utils::UI::OpenUI("UIMarquee", Utils::UIParameter::UIMarquee{
                                     .Type = box.type, .MonsterType = box.dropType == BattleDropType::Boss});
}
