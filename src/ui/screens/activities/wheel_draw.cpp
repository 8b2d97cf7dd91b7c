// The festival wheel. A light chases round the star slots, and the slots won are marked; the last star of a
// round raises the moon and sends the light along the moon prizes.
#include "data/activities/wheel_draw.h"

#include "activity.pb.h"
#include "data/player/functions.h"
#include "data/player/red_dots.h"
#include "framework/enumerations/sounds.h"
#include "framework/sound/logic_sound.h"
#include "framework/tips.h"
#include "tables/wheel_draw_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/framework/ui_logic_button.h"
#include "ui/screens/activities/draw_widgets.h"
#include "ui/screens/activities/wheel_draw_widgets.h"
#include "ui/widgets/draw.h"
#include "ui/widgets/effects.h"
#include "util/contains.h"

struct DataUIWheelDraw {};

class ControllerUIWheelDraw : public IUIDisplayDataController<DataUIWheelDraw> {
  Task<> OnInitDisplayData() override {
    const bool loaded = co_await Global<WheelDraw>().RpcHalloweenInfo();
    if (!loaded) CallOff();
  }
};

class UIWheelDraw : public UIDisplay<DataUIWheelDraw> {
 public:
  using Cells = std::vector<Ref<WheelDrawAwardCell>>;

  void OnRefreshView(const std::any&) override;
  void OnRenewed() override { UpdateUnlessDrawing(); }
  void OnDestoryDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  Task<> TurnOnce() { return Turn(false); }
  Task<> TurnRound() { return Turn(true); }
  void OnClickTipsBtn() { Utils::UI::OpenUI("UIWheelDrawActivityTips"); }
  void OnClickGiftBagBtn() { Utils::UI::OpenUI("UIWheelDrawGiftBag"); }

  Ref<CountdownCommon> countdown;
  Ref<DrawCostItem> cost_once, cost_round;
  Ref<UILogicButton> onceBtn, roundBtn;
  Ref<DrawSkipSwitch> skipAnimBtn;
  Ref<engine::Skeleton> high_reward_mid_anim;
  Ref<SelectAwardPage> selectAwardPage;
  Ref<PortraitChangeNode> portraitChangeNode;
  Cells low_cells, high_cells;  // stars and moons, in slot order
  Ref<Object> moonHint;         // while there are moons to win
  float hight_anim_delay = 4.5f, draw_interval = 0.1f, show_reward_delay = 1;  // seconds
  int32_t draw_count = 20;                                                     // steps of a chase
  DESCRIBE(countdown, cost_once, cost_round, onceBtn, roundBtn, skipAnimBtn, high_reward_mid_anim,
           selectAwardPage, portraitChangeNode, low_cells, high_cells, moonHint, hight_anim_delay,
           draw_interval, show_reward_delay, draw_count)
  ACTIONS(TurnOnce, TurnRound, OnClickTipsBtn, OnClickGiftBagBtn)

 private:
  bool UpdateData();  // false: the server's record makes no sense, and the screen closes
  void UpdateUnlessDrawing();
  void FillCells(const Cells& cells, int32_t pool);
  void OnClickAwardCell(const DRWheelDrawPool& slot);
  bool CheckSelectReward();
  void SetBtnsActive(bool active);
  Task<> Turn(bool round);
  std::optional<Price> PriceNow(bool round);
  Task<bool> Ask(bool round);
  Task<> PlayTurnAnim();
  Task<> PlayMoonAnim(int32_t slotId);
  Task<> Chase(Cells cells);

  Row<DRWheelDraw> row_DRWheelDraw;
  WheelAnswer respHalloweenDraw;
  bool stale_ = false;  // the last spin failed, and perhaps only its answer was lost
};
SCREEN(UIWheelDraw);

namespace {

using Utils::Sound::PlaySound;

bool IsWon(int32_t slotId) {
  const auto& player = Global<WheelDraw>().Player();
  return player.moonrewared().contains(slotId) || Contains(player.starpoolrewarded(), slotId);
}

bool CanChoose(const DRWheelDrawPool& slot) {
  return WheelSlotType(slot.Type) == WheelSlotType::Chosen && !IsWon(slot.Id);
}

// The stars first, then the moon.
IntMap PrizesOf(const proto::activity::RespHalloweenDraw& answer) {
  IntMap prizes;
  for (const auto& star : answer.rewards()) prizes.Add(star.itemid(), star.itemnum());
  if (answer.has_moonreward()) prizes.Add(answer.moonreward().itemid(), answer.moonreward().itemnum());
  return prizes;
}

}  // namespace

void UIWheelDraw::OnRefreshView(const std::any&) {
  if (ClickLock::Held() && row_DRWheelDraw) return;
  const int64_t end = Global<WheelDraw>().HalloweenInfo->publicinfo().endtime();
  countdown->SetCountDown(end, {this, &UIWheelDraw::UpdateUnlessDrawing});
  if (!UpdateData()) return;
  portraitChangeNode->UpdateData(row_DRWheelDraw->Display, row_DRWheelDraw->Display.size());
  PlaySound(AudioIDType::WheelDrawBGM);
}

void UIWheelDraw::OnDestoryDisplay() {
  PlaySound(AudioIDType::MainSceneBgm);
  Global<Functions>().RefreshFuncUnlock.Raise(Const::TableDefine::Function::HalloweenActivity, 1);
}

bool UIWheelDraw::UpdateData() {
  const auto& player = Global<WheelDraw>().Player();
  const bool roundOverdue = SpinsLeftInRound(player) < 1;
  if (roundOverdue) LogError("星池奖励数超过6次：" + std::to_string(player.starpoolrewarded_size()));
  row_DRWheelDraw = Global<WheelDraw>().WheelOrReport();
  if (roundOverdue || !row_DRWheelDraw) {
    CloseSelf();
    return false;
  }
  FillCells(low_cells, row_DRWheelDraw->LowPool);
  FillCells(high_cells, row_DRWheelDraw->HighPool);
  SetObjActive(moonHint, player.moonrewared_size() < kWheelSlots);
  selectAwardPage->Hide();
  cost_once->Show(SpinPrice(*row_DRWheelDraw, player, false));
  cost_round->Show(SpinPrice(*row_DRWheelDraw, player, true));
  UpdateRedHot(RedDotType::HalloweenActivity);
  return true;
}

// A running draw ends with an update of its own.
void UIWheelDraw::UpdateUnlessDrawing() {
  if (!ClickLock::Held()) UpdateData();
}

void UIWheelDraw::FillCells(const Cells& cells, int32_t pool) {
  const auto& slots = WheelSlots(pool);
  for (size_t i = 0; i < std::min(cells.size(), slots.size()); ++i) {
    const DRWheelDrawPool* slot = slots[i];
    const Action<> choose{this, [this, slot] { OnClickAwardCell(*slot); }};
    cells[i]->UpdateData(*slot, Global<WheelDraw>().ShownPrize(*slot),
                         CanChoose(*slot) ? choose : Action<>());
    cells[i]->SetGetState(IsWon(slot->Id));
    cells[i]->ShowFlash(false);
  }
}

void UIWheelDraw::OnClickAwardCell(const DRWheelDrawPool& slot) {
  if (ClickLock::Held()) return;
  selectAwardPage->Show();
  const int32_t chosen = PrizeOf(slot, Global<WheelDraw>().Player()).Item;
  selectAwardPage->UpdateData(slot, chosen, {this, &UIWheelDraw::UpdateUnlessDrawing});
}

// Returns true, and asks the player to choose, while a slot lacks its prize.
bool UIWheelDraw::CheckSelectReward() {
  const DRWheelDrawPool* open = SlotAwaitingChoice(*row_DRWheelDraw, Global<WheelDraw>().Player());
  if (!open) return false;
  Utils::UI::OpenUITips("Tips_WheelDrawNeedSelectReward", true);
  OnClickAwardCell(*open);
  return true;
}

void UIWheelDraw::SetBtnsActive(bool active) {
  onceBtn->SetButtonState(active);
  roundBtn->SetButtonState(active);
}

Task<> UIWheelDraw::Turn(bool round) {
  if (ClickLock::Held() || !RequireRunning(Global<WheelDraw>().IsRunning())) co_return;
  const DrawSteps steps{.stale = &stale_,
                        .reload = [] { return Global<WheelDraw>().RpcHalloweenInfo(); },
                        .price = [this, round] { return PriceNow(round); },
                        .ask = [this, round] { return Ask(round); },
                        .animate = [this] { return PlayTurnAnim(); },
                        .won = [this] { return PrizesOf(*respHalloweenDraw); },
                        .onShort = {this, &UIWheelDraw::OnClickGiftBagBtn}};
  co_await PlayDraw(*this, steps);
  SetBtnsActive(true);
}

std::optional<Price> UIWheelDraw::PriceNow(bool round) {
  if (!UpdateData() || CheckSelectReward()) return {};
  return SpinPrice(*row_DRWheelDraw, Global<WheelDraw>().Player(), round);
}

Task<bool> UIWheelDraw::Ask(bool round) {
  SetBtnsActive(false);
  respHalloweenDraw = co_await Global<WheelDraw>().RpcHalloweenDraw(round);
  co_return respHalloweenDraw != nullptr;
}

// The cells keep the marks that they had before the draw, so the last star of a round completes the ring even
// though the server has already begun the next.
Task<> UIWheelDraw::PlayTurnAnim() {
  const WheelAnswer answer = respHalloweenDraw;
  const bool skip = skipAnimBtn->IsOn();
  if (!skip && answer->rewards_size() > 0) {
    co_await Chase(low_cells);
    for (const auto& cell : low_cells)
      for (const auto& star : answer->rewards())
        if (star.slotid() == cell->SlotId()) cell->SetGetState(true);
  }
  if (!skip && answer->has_moonreward()) co_await PlayMoonAnim(answer->moonreward().slotid());
  UpdateData();
  if (!skip) co_await RealDelay(show_reward_delay);
}

Task<> UIWheelDraw::PlayMoonAnim(int32_t slotId) {
  if (high_reward_mid_anim) PlaySound(AudioIDType::WheelDrawBat);
  Spawn(PlayOnce(high_reward_mid_anim));
  co_await RealDelay(hight_anim_delay);
  co_await Chase(high_cells);
  for (const auto& cell : high_cells) {
    if (cell->SlotId() != slotId) continue;
    cell->PlayGetHighRewardAnim();
    PlaySound(AudioIDType::TalentUnlock);
  }
}

// The light goes out where its steps end; the marks tell what was won.
Task<> UIWheelDraw::Chase(Cells cells) {
  for (size_t step = 0; step < size_t(draw_count); ++step) {
    const Ref<WheelDrawAwardCell> cell = cells[step % cells.size()];
    cell->ShowFlash(true);
    PlaySound(AudioIDType::WheelDraw);
    co_await RealDelay(draw_interval);
    cell->ShowFlash(false);
  }
}
