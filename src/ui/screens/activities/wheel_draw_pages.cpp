// The festival wheel's two pages: its rules with the chances of both pools, and its packs of draw items.
#include "activity.pb.h"
#include "data/activities/wheel_draw.h"
#include "data/offers/gift_packs.h"
#include "data/player/analytics_events.h"
#include "data/player/red_dots.h"
#include "platform/goods_events.h"
#include "tables/gift_pack_tables.h"
#include "tables/wheel_draw_tables.h"
#include "ui/screens/activities/activity_gift_bag.h"
#include "ui/screens/activities/draw_tips.h"
#include "ui/screens/activities/draw_widgets.h"
#include "user.pb.h"
#include "util/busy_scope.h"
#include "util/contains.h"
#include "util/text.h"

struct DataUIWheelDrawActivityTips {};
using ControllerUIWheelDrawActivityTips = EmptyController<DataUIWheelDrawActivityTips>;

class UIWheelDrawActivityTips : public UIDisplay<DataUIWheelDrawActivityTips> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<DrawTipsPages> pages;
  DESCRIBE(pages)
};
SCREEN(UIWheelDrawActivityTips);

struct DataUIWheelDrawGiftBag {};
using ControllerUIWheelDrawGiftBag = EmptyController<DataUIWheelDrawGiftBag>;

class UIWheelDrawGiftBag : public UIDisplay<DataUIWheelDrawGiftBag> {
 public:
  void OnInitDisplay() override;
  void OnRefreshView(const std::any&) override { UpdateItemList(); }
  void OnClickBackGround() override { CloseSelf(); }

  Ref<OSAGridAdapter> itemlist;
  DESCRIBE(itemlist)

 private:
  void UpdateItemList();
  Task<> PurchaseGiftBag(const DRGiftBag* pack);

  // Stays set while a purchase is under way, so PurchaseGiftBag drops further taps.
  bool busy_ = false;
};
SCREEN(UIWheelDrawGiftBag);

namespace {

// What was won already cannot be won again.
template <class Ids>
DrawProbabilityItem PoolOdds(const std::string& titleKey, int32_t pool, const Ids& won) {
  // A slot already won keeps its entry but goes in with weight 0: weights 10, 30 and 60 with the
  // second slot won reach Odds as 10, 0 and 60.
  std::vector<WeightedItem> prizes;
  for (const DRWheelDrawPool* slot : WheelSlots(pool)) {
    const ItemCount prize = Global<WheelDraw>().ShownPrize(*slot);
    prizes.push_back({prize.Item, prize.Count, Contains(won, slot->Id) ? 0 : slot->Weight});
  }
  return {Utils::Text::GetLanguageText(titleKey), Odds(prizes)};
}

}  // namespace

void UIWheelDrawActivityTips::OnRefreshView(const std::any&) {
  const auto wheel = Global<WheelDraw>().WheelOrReport();
  if (!wheel) return CloseSelf();
  const auto& player = Global<WheelDraw>().Player();
  pages->Show({.ActivityDescKey = "Activity_WheelDesc",
               .Items = {PoolOdds("Activity_WheelStars", wheel->LowPool, player.starpoolrewarded()),
                         PoolOdds("Activity_WheelMoons", wheel->HighPool, player.moonpoolrewarded())}});
  // Each refresh leads back to the description, even if the player was looking at the odds.
  pages->SetPage(DrawTipsPages::Desc);
}

void UIWheelDrawGiftBag::OnInitDisplay() {
  // PurchaseGiftBag does not rebuild the list itself; a change of the pack data does it through
  // this subscription.
  Global<GiftPacks>().GiftBagsInfo.Changed.Add(this, &UIWheelDrawGiftBag::UpdateItemList);
}

// Runs on a view refresh and on each change of the pack data, so either one closes the page once
// there is no wheel.
void UIWheelDrawGiftBag::UpdateItemList() {
  const auto wheel = Global<WheelDraw>().WheelOrReport();
  if (!wheel) return CloseSelf();
  itemlist->SetItems(ActivityGiftBags(wheel->GiftBagType, {this, &UIWheelDrawGiftBag::PurchaseGiftBag}));
  UpdateRedHot(RedDotType::HalloweenActivityGiftbag);
}

Task<> UIWheelDrawGiftBag::PurchaseGiftBag(const DRGiftBag* pack) {
  if (busy_) co_return;
  // Lives in the coroutine's frame, so the flag holds through the wait for the purchase and is
  // released on whichever way the coroutine ends.
  const BusyScope busy(busy_);
  if (!RequireRunning(Global<WheelDraw>().IsRunning())) co_return;
  // The click is reported before the purchase and counts even if nothing is bought. Packs paid
  // with a video and packs with none left are not reported.
  if (!IsVideoPack(*pack) && Global<GiftPacks>().Left(*pack) > 0)
    ChannelLogic::ReportPayClick(pack->Id, "DailyGift");
  const bool bought = co_await BuyGiftBag(pack);
  // Buying a pack counts as taking part in the wheel; a purchase that was not completed does not.
  if (bought) Participate(Participation::Wheel);
}
