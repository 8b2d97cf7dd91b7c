// The daily discount: two strips show the pool and the discount that the server has rolled for today. They
// run at the day's first opening; the player may roll again for diamonds.
#include "data/player/functions.h"
#include "data/player/local_save.h"
#include "data/player/price.h"
#include "data/shop/discount_draws.h"
#include "framework/constants.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "shop.pb.h"
#include "tables/shop_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/screens/shop/slot_strip.h"
#include "ui/widgets/cost_material.h"
#include "util/text.h"

using Utils::Table::Load;
using Utils::UI::OpenUITips;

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
  void OnRenewed() override { Spawn(ShowOffer(Running::Neither)); }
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
  void ShowRolls();
  enum class Running { Neither, Discount, Both };
  Task<> ShowOffer(Running strips);
  Task<> NextOffer();
};
SCREEN(UIDailyDiscounts);

namespace {

int32_t RerollsLeft(const DiscountDraws::Slot& slot) {
  return RerollsLeft(*Load<DRRandomGacha>(slot.id), *slot.gacha);
}

}  // namespace

void UIDailyDiscounts::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("13-16");
  Global<DiscountDraws>().DailyDiscountInfo.Changed.Add(this, &UIDailyDiscounts::ShowRolls);
  const bool firstToday = Utils::TimeHelp::AnotherDay(Global<LocalSave>()->DailyDiscountsTime);
  if (firstToday) Global<LocalSave>().Set(&SaveData::DailyDiscountsTime, Utils::TimeHelp::CurTime());
  Spawn(ShowOffer(firstToday ? Running::Both : Running::Neither));
}

// A draw uses them up, too.
void UIDailyDiscounts::ShowRolls() {
  const DiscountDraws::Slot slot = Global<DiscountDraws>().GetOpenRandomGacha();
  if (!slot.gacha) return;
  item->SetAmount(Const::DiamondID, Load<DRRandomGacha>(slot.id)->RefreshPrice);
  btnImg->grey = RerollsLeft(slot) == 0;
  SetText(remainTimes, "DiscountReset", RerollsLeft(slot));
}

Task<> UIDailyDiscounts::ShowOffer(Running strips) {
  const DiscountDraws::Slot slot = Global<DiscountDraws>().GetOpenRandomGacha();
  if (!slot.gacha) {
    Global<Functions>().RefreshFuncUnlock.Raise(Const::TableDefine::Function::DiscountsGacha, 1);
    co_return CloseSelf();
  }
  ShowRolls();
  countdown->SetCountDown(slot.gacha->unit().end_time(), {this, &UIDailyDiscounts::NextOffer});

  SetObjActive(maskObj, strips != Running::Neither);
  if (strips == Running::Both) {
    auto pools = poolScrollEff->SetData(true);
    co_await discountScrollEff->SetData(true);
    co_await pools;
  } else {
    co_await discountScrollEff->SetData(strips == Running::Discount);
    co_await poolScrollEff->SetData(false);
  }
  SetObjActive(maskObj, false);
}

Task<> UIDailyDiscounts::NextOffer() {
  co_await Global<DiscountDraws>().InitDailyDiscountInfo(false);
  co_await ShowOffer(Running::Both);
}

Task<> UIDailyDiscounts::OnClickRefreshBtn() {
  const DiscountDraws::Slot slot = Global<DiscountDraws>().GetOpenRandomGacha();
  if (!slot.gacha) co_return;
  const int32_t price = Load<DRRandomGacha>(slot.id)->RefreshPrice;
  if (!CanPayOrToast({{Const::DiamondID, price}}, "Tips_DiamondNotEnough")) co_return;
  if (RerollsLeft(slot) == 0) co_return OpenUITips("Tips_CountNotEnough", true);
  const bool rolled = co_await Global<DiscountDraws>().RandomDailyDiscountInfo(slot.id);
  if (rolled) co_await ShowOffer(Running::Discount);
}
