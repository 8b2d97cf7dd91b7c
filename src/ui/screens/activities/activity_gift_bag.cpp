/*
 * Lists the gift packs of an activity and sells them. A tap on a cell goes through the model's
 * action to PurchaseGiftBag, which waits for BuyGiftBag to play a video or take a payment. The
 * cells are not changed by the purchase itself: a change of GiftBagsInfo makes the page build its
 * list again, and each cell then reads how many purchases are left.
 */
#include "ui/screens/activities/activity_gift_bag.h"

#include "data/offers/gift_packs.h"
#include "data/offers/purchases.h"
#include "data/player/analytics_events.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "platform/channel_logic.h"
#include "tables/activity_tables.h"
#include "tables/gift_pack_tables.h"
#include "tables/shop_tables.h"
#include "ui/screens/activities/festival_activity_base.h"
#include "user.pb.h"
#include "util/busy_scope.h"
#include "util/text.h"

using Utils::Table::Load;

CELL(ActivityGiftBagModel, ActivityGiftBagPrefab);

// The page of gift packs.
class ActivityGiftBagInfo : public FestivalActivityBase {
 public:
  void Show() override;

  Ref<OSAGridAdapter> itemlist;
  DESCRIBE_MORE(FestivalActivityBase, itemlist)

 private:
  void InitPage() override;
  void UpdateItemList();
  void RefreshPage();
  Task<> PurchaseGiftBag(const DRGiftBag* pack);

  // True while a purchase is under way on this page.
  bool busy_ = false;
};
REGISTER(ActivityGiftBagInfo);

void ActivityGiftBagPrefab::UpdateViews() {
  const DRGiftBag& pack = *data->table;
  const DRShop& shop = *Load<DRShop>(pack.Price);
  // A pack paid for with a video counts as free: it shows no price and no discount, and it alone
  // gets a red dot while any are left.
  const bool isFree = IsVideoPack(pack);
  const int32_t left = Global<GiftPacks>().Left(pack);
  SetText(packName, shop.Name);
  SetObjActive(discountObj, pack.Discount > 0 && !isFree);
  SetTextEx(discount, std::to_string(pack.Discount) + "%");
  SetObjActive(free, isFree);
  SetObjActive(price, !isFree);
  if (!isFree) SetText(price, "MonthCard_price", Utils::Game::GetGoodsPrice(shop));
  // Counts up what has been bought: with Num 3 and 1 left, the fraction is made from 2 and 3.
  SetTextEx(limitTimes, Utils::String::Fraction(pack.Num - left, pack.Num));
  SetObjActive(reddot, isFree && left > 0);
  button->SetButtonState(left > 0);
  // The frame is optional in the template; the other widgets must be there.
  if (Frame) SetPicture(*Frame, framelist, left > 0 ? 0 : 1);
  itemlist->Show(ShownAwards(pack), left < 1);
}

std::vector<ActivityGiftBagModel> ActivityGiftBags(int32_t type, Action<const DRGiftBag*> onClick) {
  std::vector<ActivityGiftBagModel> models;
  // The models point at the packs without owning them, and each holds its own copy of the action.
  for (const DRGiftBag* pack : Global<GiftPacks>().PacksOf(type)) models.push_back({pack, onClick});
  return models;
}

Task<bool> BuyGiftBag(const DRGiftBag* pack, std::string video) {
  // Checked before the video or the payment, so that the player spends neither on a pack that is
  // used up.
  if (Global<GiftPacks>().Left(*pack) < 1) {
    Utils::UI::OpenUITips("Tips_ReachMax", true);
    co_return false;
  }
  if (IsVideoPack(*pack)) {
    const bool watched = co_await ChannelLogic::PlayVedio(video);
    if (!watched) co_return false;
    // The server is asked only after the video was watched to the point of success; a broken-off
    // video costs no purchase.
    co_return co_await Global<GiftPacks>().PrcBuyGiftBag(pack->Id);
  }
  const auto shop = Load<DRShop>(pack->Price);
  ChannelLogic::GoogleEvent("DailyDeals_BuyClick", {{"name", shop->Name}});
  const bool bought = co_await Global<Purchases>().Buy(*shop);
  // The click is logged before the payment and the success only after it, so the two counts differ
  // by the purchases that failed or were given up.
  if (bought) ChannelLogic::GoogleEvent("DailyDeals_BuySuccess", {{"name", shop->Name}});
  co_return bought;
}

void ActivityGiftBagInfo::InitPage() {
  ChannelLogic::GoogleEvent("DailyDeals_show", {});
  Global<GiftPacks>().GiftBagsInfo.Changed.Add(this, &ActivityGiftBagInfo::RefreshPage);
}

// A pack's period may have turned since the page was last shown.
void ActivityGiftBagInfo::Show() {
  FestivalActivityBase::Show();
  UpdateItemList();
}

void ActivityGiftBagInfo::UpdateItemList() {
  const auto purchase = [this](const DRGiftBag* pack) { Spawn(PurchaseGiftBag(pack)); };
  itemlist->SetItems(ActivityGiftBags(activityTable->RelatId, {this, purchase}));
}

void ActivityGiftBagInfo::RefreshPage() {
  UpdateActivityRedDot(activityTable->ActivityType);
  UpdateItemList();
}

Task<> ActivityGiftBagInfo::PurchaseGiftBag(const DRGiftBag* pack) {
  if (busy_) co_return;
  // Holds busy_ across the wait below, so a second tap during a video or payment is ignored.
  const BusyScope busy(busy_);
  const bool bought = co_await BuyGiftBag(pack);
  if (bought) Participate(Participation::DailyDeals);
}
