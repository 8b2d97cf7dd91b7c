// The dragon's tower: five floors of prizes. A marker runs along the current floor and stops on the slot that
// the server has drawn; only then does the tower show the new state.
#include "data/activities/dragon_treasure.h"

#include "data/activities/draw_odds.h"
#include "data/player/red_dots.h"
#include "engine/ui/layout.h"
#include "framework/tips.h"
#include "tables/activity_shop_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/screens/activities/draw_widgets.h"
#include "ui/screens/shop/btn_show_item_info.h"
#include "ui/widgets/draw.h"
#include "util/busy_scope.h"
#include "util/contains.h"
#include "util/text.h"

struct TreasureItemData {
  int32_t ItemID = 0, Num = 0;  // item 0 on the top floor: nothing is chosen yet
  bool IsReceived = false;
  int32_t floor = 1;
};

// One slot of the tower.
class DragonTreasureItemPrefab : public ComponentBase {
 public:
  void SetData(const TreasureItemData& data, bool currentFloor, const IntList& bigRewards);
  void OnClickOptional();

  Ref<ItemCommonPrefab> item;
  Ref<Object> MarkNode;  // on the prize that leads up
  Ref<Object> NotOptionNode;
  DESCRIBE(item, MarkNode, NotOptionNode)
  ACTIONS(OnClickOptional)
};
REGISTER(DragonTreasureItemPrefab);

class DragonTreasureFloor : public Component {
 public:
  Ref<Object> slots, lock;
  DESCRIBE(slots, lock)
};
REGISTER(DragonTreasureFloor);

struct DataUIDragonTreasure {};

class ControllerUIDragonTreasure : public IUIDisplayDataController<DataUIDragonTreasure> {
  Task<> OnInitDisplayData() override {
    const bool loaded = co_await Global<DragonTreasure>().RpcDragonTreasureData();
    if (!loaded) CallOff();
  }
};

class UIDragonTreasure : public UIDisplay<DataUIDragonTreasure> {
 public:
  void OnInitDisplay() override;
  void OnRefreshView(const std::any&) override { RefreshUI(); }
  void OnRenewed() override {
    if (!ClickLock::Held()) RefreshUI();
  }
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickTurnOne();
  void OnClickOptional();
  void OnClickDrawGift() { Utils::UI::OpenUI("UIDragonTreasureGift"); }
  void OnClickDrawShop() { Utils::UI::OpenUI("UIDragonTreasureShop"); }
  void OnClickDrawTask() { Utils::UI::OpenUI("UIDragonTreasureTask"); }
  void OnClickDrawTips() { Utils::UI::OpenUI("UIDrawActivityTips"); }

  std::vector<Ref<DragonTreasureFloor>> Layers;  // from the ground up
  Prefab ItemTemp;
  Ref<RunningLight> CurChoose;
  Ref<Label> CurRound_Text;
  Ref<CountdownCommon> EndTime;
  Ref<BtnShowItemInfo> CostItem_Have;
  Ref<DrawCostItem> CostItem;
  Ref<DrawSkipSwitch> SkipAniGameObj;
  std::string DrawDescKey = "LuckyDraw_Desc";
  DESCRIBE(Layers, ItemTemp, CurChoose, CurRound_Text, EndTime, CostItem_Have, CostItem, SkipAniGameObj,
           DrawDescKey)
  ACTIONS(OnClickTurnOne, OnClickOptional, OnClickDrawGift, OnClickDrawShop, OnClickDrawTask, OnClickDrawTips)

 private:
  void RefreshUI();
  void FillFloor(int32_t floor);
  std::optional<Price> PriceNow();
  Task<bool> RpcTurn();
  Task<> WheelTurn();

  int32_t TargetIndex = 0;
  bool IsStartTurn = false;  // the marker runs, and its floor must stay as it is
  IntMap prize_;             // won by the last turn
  bool stale_ = false;       // the last turn failed, and perhaps only its answer was lost
};
SCREEN(UIDragonTreasure);

namespace {

constexpr RunningLight::Pace kPaces[] = {
    {0, 0.1f}, {0.3f, 0.08f}, {0.6f, 0.03f}, {0.9f, 0.08f}, {1.7f, 0.1f}};

constexpr float kRestSeconds = 0.4f;  // on the slot won, before the tower changes

void OpenPrizeChoice() {
  if (!ClickLock::Held()) Utils::UI::OpenUI("UIDragonTreasureChooseReward");
}

const DRDragonTreasureData& FloorRow(int32_t floor) {
  return *DragonFloor(Global<DragonTreasure>().Content(), floor);
}

std::vector<WeightedItem> PrizesOf(int32_t floor) {
  if (floor < kDragonTopFloor) return PrizeCells(FloorRow(floor), &DRDragonTreasureData::DropWeight);
  const auto chosen = Utils::Table::Load<DRDragonTreasureOptional>(Global<DragonTreasure>().ChosenPrize());
  if (!chosen || chosen->Award.empty()) return {{.Weight = 1}};
  const auto [item, count] = TopPrizeOf(*chosen).At(0);
  return {{item, count, 1}};
}

}  // namespace

void DragonTreasureItemPrefab::SetData(const TreasureItemData& data, bool currentFloor,
                                       const IntList& bigRewards) {
  const bool top = data.floor == kDragonTopFloor;
  SetObjActive(NotOptionNode, top && data.ItemID < 1);
  SetObjActive(MarkNode, !top && currentFloor && Contains(bigRewards, data.ItemID));
  SetObjActive(item, data.ItemID > 0);
  if (data.ItemID > 0) item->RefreshData(data.ItemID, data.Num, 0, !top && data.IsReceived);
}

void DragonTreasureItemPrefab::OnClickOptional() { OpenPrizeChoice(); }

void UIDragonTreasure::OnInitDisplay() {
  EndTime->SetCountDown(Global<DragonTreasure>().Activity().end);
  Global<DragonTreasure>().OnDragonOptionChange.Add(this, &UIDragonTreasure::RefreshUI);
}

void UIDragonTreasure::OnClickOptional() { OpenPrizeChoice(); }

void UIDragonTreasure::RefreshUI() {
  if (IsStartTurn) return;
  const auto& dragon = Global<DragonTreasure>();
  DrawDetails() = {DrawDescKey};
  CurChoose->Hide();
  CurChoose->cells.clear();
  for (int32_t floor = 1; floor <= kDragonTopFloor; ++floor) FillFloor(floor);

  const Price& price = FloorRow(dragon.Floor()).DrawCost;
  CostItem->Show(price);
  CostItem_Have->SetData(price.begin()->first);
  SetText(CurRound_Text, "Draw_Round", dragon.Round());
  UpdateRedHot(RedDotType::DragonActivity);
}

void UIDragonTreasure::FillFloor(int32_t floor) {
  const auto& dragon = Global<DragonTreasure>();
  const DragonTreasureFloor& layer = *Layers.at(size_t(floor - 1));
  const bool current = floor == dragon.Floor();
  const bool awaitsChoice = floor == kDragonTopFloor && dragon.ChosenPrize() < 1;
  layer.lock->SetActive(!current && !awaitsChoice);

  auto prizes = PrizesOf(floor);
  layer.slots->DestroyChildren();
  int32_t slot = 0;
  for (WeightedItem& prize : prizes) {
    Object& cell = ItemTemp.New(layer.slots.Get());
    const TreasureItemData data{prize.Item, prize.Count, dragon.IsLayerReawardReceived(floor, slot++), floor};
    if (current && data.IsReceived) prize.Weight = 0;  // it cannot be won again
    cell.Get<DragonTreasureItemPrefab>().SetData(data, current, FloorRow(floor).BigRewardID);
    if (current) CurChoose->cells.push_back(cell);
  }
  engine::LayOutNow(*layer.slots);
  DrawDetails().Items.push_back({Utils::Text::GetLanguageText("TrialTowerLevel", floor), Odds(prizes)});
}

Task<> UIDragonTreasure::OnClickTurnOne() {
  if (ClickLock::Held()) co_return;
  if (!RequireRunning(Global<DragonTreasure>().Activity().id > 0)) co_return;
  const DrawSteps steps{.stale = &stale_,
                        .reload = [] { return Global<DragonTreasure>().RpcDragonTreasureData(); },
                        .price = [this] { return PriceNow(); },
                        .ask = [this] { return RpcTurn(); },
                        .animate = [this] { return WheelTurn(); },
                        .won = [this] { return prize_; },
                        .onShort = {this, &UIDragonTreasure::OnClickDrawGift}};
  co_await PlayDraw(*this, steps);
}

std::optional<Price> UIDragonTreasure::PriceNow() {
  RefreshUI();
  const auto& dragon = Global<DragonTreasure>();
  if (dragon.ChosenPrize() > 0) return FloorRow(dragon.Floor()).DrawCost;
  Utils::UI::OpenUITips("Tips_WheelDrawNeedSelectReward", true);
  return {};
}

Task<bool> UIDragonTreasure::RpcTurn() {
  const auto prizes = PrizesOf(Global<DragonTreasure>().Floor());  // a turn may lead to the next floor
  const auto index = co_await Global<DragonTreasure>().RpcDragonTreasureTurn();
  TargetIndex = index.value_or(0);
  if (index) prize_ = PrizeAt(prizes, *index);
  co_return index.has_value();
}

Task<> UIDragonTreasure::WheelTurn() {
  {
    const BusyScope turning(IsStartTurn);
    if (SkipAniGameObj->IsOn()) {
      co_await CurChoose->SkipTo(TargetIndex);
    } else {
      co_await CurChoose->SpinTo(TargetIndex, kPaces);
      co_await RealDelay(kRestSeconds);
    }
  }
  RefreshUI();
}
