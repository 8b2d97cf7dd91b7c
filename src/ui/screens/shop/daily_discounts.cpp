// The daily discount: two strips show the pool and the discount that the server has rolled for today. They
// run at the day's first opening; the player may roll again for diamonds.
#include <cmath>

#include "data/player/functions.h"
#include "data/player/local_save.h"
#include "data/player/price.h"
#include "data/shop/discount_draws.h"
#include "framework/constants.h"
#include "platform/analytics.h"
#include "shop.pb.h"
#include "tables/draw_tables.h"
#include "tables/shop_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/screens/common/tips.h"
#include "ui/screens/shop/box_level.h"
#include "ui/screens/shop/draw_pool.h"
#include "ui/screens/shop/slot_strip.h"
#include "ui/widgets/cost_material.h"
#include "ui/widgets/fill.h"
#include "util/text.h"

using Utils::Table::Load;
using Utils::UI::OpenUITips;

// A cell of the pool strip: a small page that sells the pool's ten-draw at the discount.
class DailyDiscountsPoolInfo : public DrawPool {
 public:
  void SetData(Row<DRGachaSchedule> schedule, int32_t slot);
  void InitInfo() override;

  Ref<ShopBoxInfo> boxInfo;
  DESCRIBE_MORE(DrawPool, boxInfo)

 private:
  int32_t slot_ = 0;
};
REGISTER(DailyDiscountsPoolInfo);

struct DataUIDailyDiscounts {};

class ControllerUIDailyDiscounts : public IUIDisplayDataController<DataUIDailyDiscounts> {
  Task<> OnInitDisplayData() override {
    const bool loaded = co_await Global<DiscountDraws>().InitDailyDiscountInfo();
    if (!loaded) CallOff();
  }
};

class UIDailyDiscounts : public UIDisplay<DataUIDailyDiscounts> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickRefreshBtn();

  Ref<CountdownCommon> countdown;
  Ref<Object> maskObj;  // covers the screen while a strip runs
  Ref<CostMaterialCommon> item;
  Ref<Label> remainTimes;
  Ref<DailyDiscountsScrollEff> discountScrollEff, poolScrollEff;
  Ref<Image> btnImg;
  DESCRIBE(countdown, maskObj, item, remainTimes, discountScrollEff, poolScrollEff, btnImg)
  ACTIONS(OnClickRefreshBtn)

 private:
  enum class Running { Neither, Discount, Both };
  Task<> ShowOffer(Running strips);
  Task<> NextOffer();
  int FillDiscounts(const DRRandomGacha& row, double rolled);
  int FillPools(const DRRandomGacha& row, int32_t rolled);
};
SCREEN(UIDailyDiscounts);

namespace {

int32_t RerollsLeft(const DiscountDraws::Slot& slot) {
  return std::max(0, Load<DRRandomGacha>(slot.id)->RefreshTimes - slot.gacha->refresh_times());
}

// The index of the result in a strip's list. A result that the list lacks is added to it.
template <class T>
int PlaceOf(std::vector<T>& shown, T result) {
  if (std::ranges::count(shown, result) == 0) shown.push_back(result);
  return int(std::ranges::find(shown, result) - shown.begin());
}

int32_t PercentOff(double share) { return int32_t(std::nearbyint((1 - share) * 100)); }

}  // namespace

void DailyDiscountsPoolInfo::SetData(Row<DRGachaSchedule> schedule, int32_t slot) {
  slot_ = slot;
  const auto row = Load<DRShop>(schedule ? schedule->ShopId : 0);
  if (!row) return;
  for (auto& button : costBtn) button->SetRandomPrice(slot);
  Bind(row);
  if (row->BoxExp > 0) boxInfo->InitInfo(int32_t(GroupOfStore(row->Type)));
  if (row->BoxExp < 1) boxInfo->Hide();
}

void DailyDiscountsPoolInfo::InitInfo() {
  if (!curTable) return;
  DrawPool::InitInfo();
  SetText(remainTimes, "MainUI_Shop_DailyRemainTimes",
          DrawsLeft({.row = curTable, .discountSlot = slot_}) / kTenDraw,
          Load<DRRandomGacha>(slot_)->GachaTimes);
}

void UIDailyDiscounts::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("13-16");
  const bool firstToday = Utils::TimeHelp::AnotherDay(Global<LocalSave>()->DailyDiscountsTime);
  if (firstToday) Global<LocalSave>().Set(&SaveData::DailyDiscountsTime, Utils::TimeHelp::CurTime());
  Spawn(ShowOffer(firstToday ? Running::Both : Running::Neither));
}

int UIDailyDiscounts::FillDiscounts(const DRRandomGacha& row, double rolled) {
  IntList percents;
  for (float share : row.ShowDiscount) percents.push_back(PercentOff(share));
  const int result = PlaceOf(percents, PercentOff(rolled));
  FillFrom<Label>(
      *discountScrollEff->cells, discountScrollEff->cell, percents,
      [](Label& label, int32_t percent) { SetText(label, "ShopUI_DailyStoreDiscount", percent); });
  return result;
}

int UIDailyDiscounts::FillPools(const DRRandomGacha& row, int32_t rolled) {
  IntList schedules = row.ShowGachaId;
  const int result = PlaceOf(schedules, rolled);
  FillFrom<DailyDiscountsPoolInfo>(
      *poolScrollEff->cells, poolScrollEff->cell, schedules,
      [&](auto& page, int32_t id) { page.SetData(Load<DRGachaSchedule>(id), row.Id); });
  return result;
}

Task<> UIDailyDiscounts::ShowOffer(Running strips) {
  const DiscountDraws::Slot slot = Global<DiscountDraws>().GetOpenRandomGacha();
  if (!slot.gacha) {
    Global<Functions>().RefreshFuncUnlock.Raise(Const::TableDefine::Function::DiscountsGacha, 1);
    co_return CloseSelf();
  }
  const DRRandomGacha& row = *Load<DRRandomGacha>(slot.id);
  item->SetAmount(Const::DiamondID, row.RefreshPrice, "X");
  btnImg->grey = RerollsLeft(slot) == 0;
  SetTextEx(remainTimes,
            Utils::Text::GetLanguageText("DiscountReset") + "(" + std::to_string(RerollsLeft(slot)) + ")");
  countdown->SetCountDown(slot.gacha->unit().end_time(), {this, &UIDailyDiscounts::NextOffer});

  const int discount = FillDiscounts(row, slot.gacha->discount());
  SetObjActive(maskObj, strips != Running::Neither);
  if (strips == Running::Both) Spawn(poolScrollEff->RunTo(FillPools(row, slot.gacha->unit().id())));
  if (strips != Running::Neither) co_await discountScrollEff->RunTo(discount);
  discountScrollEff->RestAt(discount);
  poolScrollEff->RestAt(FillPools(row, slot.gacha->unit().id()));
  SetObjActive(maskObj, false);
}

Task<> UIDailyDiscounts::NextOffer() {
  co_await Global<DiscountDraws>().InitDailyDiscountInfo();
  co_await ShowOffer(Running::Both);
}

Task<> UIDailyDiscounts::OnClickRefreshBtn() {
  const DiscountDraws::Slot slot = Global<DiscountDraws>().GetOpenRandomGacha();
  if (!slot.gacha) co_return;
  if (!CanPay({{Const::DiamondID, Load<DRRandomGacha>(slot.id)->RefreshPrice}}))
    co_return OpenUITips("Tips_DiamondNotEnough", true);
  if (RerollsLeft(slot) == 0) co_return OpenUITips("Tips_CountNotEnough", true);
  const bool rolled = co_await Global<DiscountDraws>().RandomDailyDiscountInfo(slot.id);
  if (rolled) co_await ShowOffer(Running::Discount);
}
