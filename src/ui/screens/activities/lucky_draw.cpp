// The lucky draw: a marker runs round a ring of prizes and stops on the one that the server has drawn. Below
// it a bar of chests fills with the number of draws.
#include "data/activities/lucky_draw.h"

#include "activity.pb.h"
#include "data/activities/draw_odds.h"
#include "data/player/red_dots.h"
#include "data/shop/draw_rules.h"
#include "engine/async/tween.h"
#include "engine/render/skeleton.h"
#include "platform/analytics.h"
#include "tables/draw_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/screens/activities/draw_widgets.h"
#include "ui/screens/guild/guild_task_hall_chest.h"
#include "ui/screens/shop/btn_show_item_info.h"
#include "ui/widgets/draw.h"
#include "util/text.h"

struct DataUILuckyDraw {};

// Loads the draw record before the screen is built, because the screen reads it without a check;
// if loading fails, the opening is called off.
class ControllerUILuckyDraw : public IUIDisplayDataController<DataUILuckyDraw> {
  Task<> OnInitDisplayData() override {
    const bool loaded = co_await Global<LuckyDraw>().RpcLuckyDrawData();
    if (!loaded) CallOff();
  }
};

class UILuckyDraw : public UIDisplay<DataUILuckyDraw> {
 public:
  void OnInitDisplay() override;
  void OnRefreshView(const std::any&) override { RefreshUI(); }
  bool IsEnableUpdate1S() override { return true; }
  void OnUpdate1S(float) override { UpdateFreeCountdown(); }
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickTurnOne() { return Turn(1, false); }
  Task<> OnClickTurnTen() { return Turn(kTenDraw, false); }
  Task<> OnClickFree() { return Turn(1, true); }
  void OnClickGift() { Utils::UI::OpenUI("UILuckyDrawGift"); }
  void OnClickShop() { Utils::UI::OpenUI("UILuckyDrawShop"); }
  void OnClickDrawTips() { Utils::UI::OpenUI("UIDrawActivityTips"); }

  Ref<BtnShowItemInfo> ActivityCostItem;
  Ref<CountdownCommon> ActivityEndTime;
  Ref<Label> LuckyValue, DrawCount, FreeEndTime;
  Ref<Object> FreeButton;
  std::vector<Ref<ItemCommonPrefab>> LuckyRewards;  // in running order
  Ref<RunningLight> LuckyRewardSelected;
  Ref<Slider> ChestSlider;
  std::vector<Ref<GuildTaskHallChest>> LuckyChests;
  Ref<DrawCostItem> TurnOne, TurnTen;
  Ref<DrawSkipSwitch> SkipAniNode;
  Ref<engine::Skeleton> DrawEffect;  // the lamps round the wheel
  std::string DrawDescKey = "LuckyDraw_Desc";
  DESCRIBE(ActivityCostItem, ActivityEndTime, LuckyValue, DrawCount, FreeEndTime, FreeButton, LuckyRewards,
           LuckyRewardSelected, ChestSlider, LuckyChests, TurnOne, TurnTen, SkipAniNode, DrawEffect,
           DrawDescKey)
  ACTIONS(OnClickTurnOne, OnClickTurnTen, OnClickFree, OnClickGift, OnClickShop, OnClickDrawTips)

 private:
  void InitDrawRewards();
  void RefreshUI();
  void RefreshCostItem();
  void RefreshChests();
  void UpdateFreeCountdown();
  Task<> Turn(int32_t count, bool free);
  Task<bool> RpcLuckyStart(int32_t count, bool free);
  Task<> WheelTurn();
  Task<> PlayDrawTargetAni();

  // The place of the drawn prize, valid both in LuckyRewards and in the cells of the running
  // light. RpcLuckyStart writes it; the animation and KnownPrizes read it.
  int32_t TargetIndex = 0;
  bool stale_ = false;  // the last turn failed, and perhaps only its answer was lost
};
SCREEN(UILuckyDraw);

namespace {

// Where the chests stand on the bar.
constexpr float ChestSliderValues[] = {0.08f, 0.295f, 0.51f, 0.72f, 0.93f};
constexpr RunningLight::Pace kPaces[] = {{0, 1 / 30.f}, {1.8f, 0.1f}};
constexpr float kPulseScale = 1.2f, kPulseSeconds = 0.2f;

Price PriceOf(int32_t count) {
  // Only the first entry of DrawCost is used, so the table must hold at least one. A cost of 5 per
  // draw makes 50 for ten draws.
  const auto& [item, each] = *Global<LuckyDraw>().Wheel().DrawCost.begin();
  return {{item, each * count}};
}

// Beyond the last chest the bar fills at that chest's rate.
float ChestSliderValue(std::span<const Milestone> chests, float draws) {
  // Each chest has a fixed mark on the bar, and the fill runs evenly between neighbouring marks,
  // however far apart their targets are. The chests must therefore be sorted by target. With
  // targets 10 and 30, 20 draws lie halfway between the marks 0.08 and 0.295, which gives 0.1875.
  float mark = 0, target = 0;
  for (size_t i = 0; i < std::min(chests.size(), std::size(ChestSliderValues)); ++i) {
    if (draws <= chests[i].target)
      return std::lerp(mark, ChestSliderValues[i], Between(target, chests[i].target, draws));
    mark = ChestSliderValues[i];
    target = chests[i].target;
  }
  // Twice the last target counts as a full bar. If the last chest is the second one with target
  // 30, 45 draws are halfway from 0.295 to 1, so about 0.65.
  return std::lerp(mark, 1.f, Between(target, 2 * target, draws));
}

// Null when the free draw is over.
std::optional<Price> PriceNow(int32_t count, bool free) {
  if (!free) return PriceOf(count);
  if (!Global<LuckyDraw>().HasFreeDraw()) return {};
  // An empty price means that the draw costs nothing, which differs from null, where no draw is to
  // be had.
  return Price();
}

// The answer to ten draws names only one of their prizes.
IntMap KnownPrizes(int32_t count, int32_t index) {
  if (count > 1) return {};
  // The index counts cells built from DropWeight, not from the ShowDropWeight that the displayed
  // odds use.
  return PrizeAt(PrizeCells(Global<LuckyDraw>().Wheel(), &DRLuckyDrawData::DropWeight), index);
}

void SendEMData(int32_t count, const IntMap& won) {
  // A free draw is reported as "one" as well, since only the count is looked at. For ten draws
  // KnownPrizes yields an empty map.
  ChannelLogic::SendShuShuEvent(
      "UILuckyDraw", {{"type", count == 1 ? "one" : "ten"}, {"items_infos", engine::WriteRecord(won)}});
}

// The request is not awaited; the chests are redrawn when the draw record changes.
void ReceiveChest(int32_t id) { Spawn(Global<LuckyDraw>().RpcLuckyDrawBoxReceived(id)); }

}  // namespace

void UILuckyDraw::OnInitDisplay() {
  auto& lucky = Global<LuckyDraw>();
  // A change of the record redraws everything, while a change of the cost item redraws only the
  // item display.
  lucky.LuckyDrawInfo.Changed.Add(this, &UILuckyDraw::RefreshUI);
  lucky.OnLuckyDrawCostItemChange.Add(this, &UILuckyDraw::RefreshCostItem);
  ActivityEndTime->SetCountDown(lucky.Activity().end);
  InitDrawRewards();
  LuckyRewardSelected->Hide();
  DrawEffect->Play("animation", true);
  // Fills the label at once instead of leaving it until the first OnUpdate1S.
  UpdateFreeCountdown();
}

void UILuckyDraw::InitDrawRewards() {
  const DRLuckyDrawData& wheel = Global<LuckyDraw>().Wheel();
  const auto prizes = PrizeCells(wheel, &DRLuckyDrawData::ShowDropWeight);
  // The text key and the odds are left in the shared DrawDetails. The odds come from
  // ShowDropWeight, the weights meant for display.
  DrawDetails() = {DrawDescKey, Odds(prizes)};
  for (size_t i = 0; i < LuckyRewards.size(); ++i) {
    // Cells beyond the prize list, and those whose prize has no item, are hidden.
    const bool filled = i < prizes.size() && prizes[i].Item > 0;
    SetObjActive(LuckyRewards[i], filled);
    if (filled) LuckyRewards[i]->RefreshData(prizes[i].Item, prizes[i].Count);
    // Every position within DropWeight joins the light's path, even a hidden one. Leaving one out
    // would shift the later cells, and the light would stop on a different cell from the one at
    // TargetIndex. As the cells are appended, this may run only once per screen.
    if (i < wheel.DropWeight.size()) LuckyRewardSelected->cells.push_back(LuckyRewards[i]->object());
  }
}

void UILuckyDraw::RefreshUI() {
  const auto& lucky = Global<LuckyDraw>();
  const auto& counters = lucky.LuckyDrawInfo->baseinfo();
  // The upper figure is one below MaxNumeber: with 100 in the table the text counts towards 99.
  SetText(LuckyValue, "LuckyValue",
          Utils::String::Fraction(counters.lucky_value(), lucky.Wheel().MaxNumeber - 1));
  SetText(DrawCount, "LuckyDrawCnt", counters.draw_value());
  const bool running = lucky.Activity().id > 0;
  SetObjActive(FreeButton, running && lucky.HasFreeDraw());
  // The next free draw comes at dawn, so the countdown appears only if that dawn falls before the
  // end. If the activity ends exactly at dawn, the comparison fails and no countdown is shown.
  const bool another = Utils::TimeHelp::GetAfterDawnTime() < lucky.Activity().end;  // not on the last day
  SetObjActive(FreeEndTime, running && !lucky.HasFreeDraw() && another);
  TurnOne->Show(PriceOf(1));
  TurnTen->Show(PriceOf(kTenDraw));
  RefreshCostItem();
  RefreshChests();
  UpdateRedHot(RedDotType::LuckyDraw);
}

void UILuckyDraw::RefreshCostItem() { ActivityCostItem->SetData(PriceOf(1).Last().first); }

void UILuckyDraw::RefreshChests() {
  const auto chests = Global<LuckyDraw>().Chests();
  const int32_t draws = Global<LuckyDraw>().LuckyDrawInfo->baseinfo().draw_value();
  for (size_t i = 0; i < LuckyChests.size(); ++i) {
    // Chest widgets without a matching step are hidden, so the table may define fewer chests than
    // the screen has.
    SetObjActive(LuckyChests[i], i < chests.size());
    if (i < chests.size()) LuckyChests[i]->RefreshData(chests[i], {this, ReceiveChest});
  }
  ChestSlider->SetValue(ChestSliderValue(chests, float(draws)));
}

void UILuckyDraw::UpdateFreeCountdown() {
  // Runs every second, even while the label is hidden, so the time is right as soon as RefreshUI
  // shows it.
  Utils::TimeHelp::UpdateCountdown(Utils::TimeHelp::GetAfterDawnTime(), *FreeEndTime, "LuckyDrawFree");
}

Task<> UILuckyDraw::Turn(int32_t count, bool free) {
  if (!RequireRunning(Global<LuckyDraw>().Activity().id > 0)) co_return;
  // PlayDraw receives the draw as a set of callbacks. The price is a function because a reload may
  // change the answer, for example when the free draw has been used. `ask` has to finish before
  // `animate` and `won`, since both depend on the TargetIndex it stores. When the player is short
  // of the price, onShort opens the gift window.
  const DrawSteps steps{.stale = &stale_,
                        .reload = [] { return Global<LuckyDraw>().RpcLuckyDrawData(); },
                        .price = [=] { return PriceNow(count, free); },
                        .ask = [=, this] { return RpcLuckyStart(count, free); },
                        .animate = [this] { return WheelTurn(); },
                        .won = [this, count] { return KnownPrizes(count, TargetIndex); },
                        .onShort = {this, &UILuckyDraw::OnClickGift},
                        .revealed = {this, [count](const IntMap& won) { SendEMData(count, won); }}};
  const bool drawn = co_await PlayDraw(*this, steps);
  // The light stays on the prize until the whole draw is over and is then cleared for the next
  // one.
  if (drawn) LuckyRewardSelected->Hide();
}

Task<bool> UILuckyDraw::RpcLuckyStart(int32_t count, bool free) {
  const auto index = co_await Global<LuckyDraw>().RpcLuckyDrawTurn(count, free);
  // A failed request resets the index to 0, so it never holds a leftover place; the returned false
  // is what marks the failure.
  TargetIndex = index.value_or(0);
  co_return index.has_value();
}

Task<> UILuckyDraw::WheelTurn() {
  // Skipping drops only the run of the light: it jumps to the prize, and the pulse below is still
  // played.
  if (SkipAniNode->IsOn()) {
    co_await LuckyRewardSelected->SkipTo(TargetIndex);
  } else {
    // The lamps switch to their second animation for the run and go back to the idle one once the
    // light has stopped.
    DrawEffect->Play("animation2", true);
    co_await LuckyRewardSelected->SpinTo(TargetIndex, kPaces);
    DrawEffect->Play("animation", true);
  }
  co_await PlayDrawTargetAni();
}

Task<> UILuckyDraw::PlayDrawTargetAni() {
  Object& cell = LuckyRewards.at(size_t(TargetIndex))->object();
  // Two passes with back_and_forth: the cell grows to 1.2 times its size and returns, so it does
  // not stay enlarged.
  const engine::TweenOptions thereAndBack{.times = 2, .back_and_forth = true, .real_time = true};
  return engine::TweenScale(cell, {kPulseScale, kPulseScale}, kPulseSeconds, thereAndBack).Wait();
}
