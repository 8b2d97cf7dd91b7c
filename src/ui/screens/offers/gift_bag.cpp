// The daily, weekly and monthly gift packs, above the ladder of packs bought.
#include <set>

#include "data/offers/gift_packs.h"
#include "data/player/analytics_events.h"
#include "framework/enumerations/items.h"
#include "platform/goods_events.h"
#include "tables/gift_pack_tables.h"
#include "tables/item_tables.h"
#include "tables/shop_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/item_info.h"
#include "ui/framework/screen.h"
#include "ui/screens/activities/activity_gift_bag.h"
#include "ui/screens/common/check_content.h"
#include "ui/widgets/reward_row.h"
#include "ui/widgets/tabs.h"
#include "user.pb.h"
#include "util/busy_scope.h"
#include "util/table.h"
#include "util/time_help.h"

struct GiftBagPrefabModel {
  const DRGiftBag* table = nullptr;
  Action<const DRGiftBag*> OnClickEevent;
};

class GiftBagPrefabItem : public OSAItem<GiftBagPrefabModel> {
 public:
  void UpdateViews() override;
  void OnClickPurchaseBtn() { data->OnClickEevent(data->table); }
  void OnClickCheckBtn();

  Ref<RewardRow> itemlist;
  Ref<Label> discount, price, left;
  Ref<Object> discountObj, free, redhot, finished, checkbtn;
  Ref<Image> Frame;
  std::vector<Sprite> framelist;  // by quality - 1
  DESCRIBE(itemlist, discount, price, left, discountObj, free, redhot, finished, checkbtn, Frame, framelist)
  ACTIONS(OnClickPurchaseBtn, OnClickCheckBtn)

 private:
  void ShowRewards(const DRGiftBag& pack);
  Row<DRItem> checktable;  // a box of random equipment among the rewards
};
CELL(GiftBagPrefabModel, GiftBagPrefabItem);

struct AccumulateDayPrefabModel {
  Milestone step;
  float from = 0;  // where its part of the bar begins
  Action<int32_t> ReceiveTopUpAward;
};

class AccumulateDayPrefabItem : public OSAItem<AccumulateDayPrefabModel> {
 public:
  void UpdateViews() override;
  void OnClickBtn();

  Ref<Label> Num;
  Ref<Image> img;  // the bar
  Ref<ItemCommonPrefab> item;
  Ref<Object> receiveObj, reddot;
  DESCRIBE(Num, img, item, receiveObj, reddot)
  ACTIONS(OnClickBtn)
};
CELL(AccumulateDayPrefabModel, AccumulateDayPrefabItem);

struct DataUIGiftBag {};
using ControllerUIGiftBag = EmptyController<DataUIGiftBag>;

class UIGiftBag : public UIDisplay<DataUIGiftBag> {
 public:
  void OnInitDisplay() override;
  void OnRenewed() override { UpdatePage(); }
  void OnClickBackGround() override { CloseSelf(); }

  Ref<Tabs> tabs;
  Ref<OSAGridAdapter> itemlist, daylist;
  Ref<Label> titile, AccumulateNum;
  Ref<Image> bg;
  std::vector<Sprite> bglist;  // by tab - 1
  Ref<CountdownCommon> countdown;
  DESCRIBE(tabs, itemlist, daylist, titile, AccumulateNum, bg, bglist, countdown)

 private:
  void OnClickToggle(int32_t type);
  void UpdatePage();
  void UpdateItemList();
  void UpdateDayList();
  Task<> PurchaseGiftBag(const DRGiftBag* pack);
  Task<> ReceiveTopUpAward(int32_t step);

  int32_t curtype = 1;           // GiftBagType
  std::set<int32_t> SendMDType;  // the tabs whose offers analytics has heard of
  bool busy_ = false;
};
SCREEN(UIGiftBag);

namespace {

using Utils::Table::Load;
using Utils::TimeHelp::Period;

// By GiftBagType, from 1.
constexpr struct {
  const char *name, *title, *video;
  Period period;
} kTabs[] = {{"Offer_Day", "GiftPackTitle_Day", "AdType_DayGift", Period::day},
             {"Offer_Week", "GiftPackTitle_Week", "AdType_WeekGift", Period::week},
             {"Offer_Month", "GiftPackTitle_Month", "AdType_MonthGift", Period::month}};

}  // namespace

void GiftBagPrefabItem::UpdateViews() {
  const DRGiftBag& pack = *data->table;
  const bool video = IsVideoPack(pack);
  const int32_t remaining = Global<GiftPacks>().Left(pack);
  SetObjActive(discountObj, pack.Discount > 0 && !video);
  SetTextEx(discount, std::to_string(pack.Discount) + "%");
  SetObjActive(free, video && remaining > 0);
  SetObjActive(redhot, video && remaining > 0);
  price->object().parent()->SetActive(!video && remaining > 0);
  SetObjActive(finished, remaining < 1);
  SetObjActive(left, remaining > 0);
  SetText(left, "Common_Left", remaining);
  if (video)
    ChannelLogic::SendShuShuEvent("adReward_show", {{"ad_name", kTabs[pack.Type - 1].video}});
  else
    SetText(price, "MonthCard_price", Utils::Game::GetGoodsPrice(*Load<DRShop>(pack.Price)));
  const auto best = int32_t(framelist.size());
  SetPicture(*Frame, framelist, (pack.Quality < 1 ? best : std::min(pack.Quality, best)) - 1);
  ShowRewards(pack);
}

void GiftBagPrefabItem::ShowRewards(const DRGiftBag& pack) {
  const IntMap awards = ShownAwards(pack);
  itemlist->Show(awards);
  checktable = {};
  for (const auto& [id, count] : awards)
    if (const auto item = Load<DRItem>(id);
        item && item->Type == int32_t(Const::TableDefine::ItemType::RandomEquip))
      checktable = item;
  SetObjActive(checkbtn, bool(checktable));
}

void GiftBagPrefabItem::OnClickCheckBtn() {
  if (checktable) OpenDrawContents(checktable->DropId);
}

void AccumulateDayPrefabItem::UpdateViews() {
  const Milestone& step = data->step;
  SetTextEx(Num, std::to_string(int32_t(step.target)));
  for (const auto& [id, count] : step.rewards) item->RefreshData(id, count);
  item->IsReceive(false, step.claimed);
  item->CustomCallback = {*this, [this] { OnClickBtn(); }};
  SetObjActive(receiveObj, step.State() == ClaimState::Claimable);
  SetObjActive(reddot, step.State() == ClaimState::Claimable);
  img->fill = Between(data->from, step.target, step.progress);
}

void AccumulateDayPrefabItem::OnClickBtn() {
  const Milestone& step = data->step;
  if (step.State() == ClaimState::Claimable) data->ReceiveTopUpAward(step.id);
  if (step.State() == ClaimState::Open && !step.rewards.empty())
    Utils::UI::OpenItemInfo(step.rewards.Last().first, item->object());
}

void UIGiftBag::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("1-20");
  ChannelLogic::GoogleEvent("DailyDeals_show", {});
  Global<GiftPacks>().GiftBagsInfo.Changed.Add(this, &UIGiftBag::UpdatePage);
  std::vector<TabInfo> all;
  for (const auto& tab : kTabs) all.push_back({int32_t(all.size()) + 1, tab.name, {RedDotType::GiftBag}});
  tabs->SetTabs(all, {this, &UIGiftBag::OnClickToggle});
}

void UIGiftBag::OnClickToggle(int32_t type) {
  curtype = type;
  SetPicture(*bg, bglist, type - 1);
  SetText(titile, kTabs[type - 1].title);
  UpdatePage();
}

void UIGiftBag::UpdatePage() {
  UpdateItemList();
  UpdateDayList();
  countdown->SetCountDown(Utils::TimeHelp::PeriodEnd(kTabs[curtype - 1].period, Utils::TimeHelp::CurTime()));
  UpdateRedHot(RedDotType::GiftBag);
}

void UIGiftBag::UpdateItemList() {
  const bool firstTime = SendMDType.insert(curtype).second;
  std::vector<GiftBagPrefabModel> models;
  for (const DRGiftBag* pack : Global<GiftPacks>().PacksOf(curtype)) {
    models.push_back({pack, {this, &UIGiftBag::PurchaseGiftBag}});
    if (firstTime && !IsVideoPack(*pack) && Global<GiftPacks>().Left(*pack) > 0)
      MDEvent_PurchasesShow(ChannelLogic::ProductOf(*Load<DRShop>(pack->Price)));
  }
  itemlist->SetItems(models);
}

void UIGiftBag::UpdateDayList() {
  const auto& bags = *Global<GiftPacks>().GiftBagsInfo;
  SetText(AccumulateNum, "Offer_PacksBought", bags.top_up_accumulate());
  std::vector<AccumulateDayPrefabModel> models;
  auto from = float(RefillCycleStart(bags));
  for (const Milestone& step : RefillLadder(bags))
    models.push_back({step, std::exchange(from, step.target), {this, &UIGiftBag::ReceiveTopUpAward}});
  daylist->SetItems(models);
}

Task<> UIGiftBag::PurchaseGiftBag(const DRGiftBag* pack) {
  if (busy_) co_return;
  const BusyScope busy(busy_);
  if (!IsVideoPack(*pack)) ChannelLogic::ReportPayClick(pack->Id, "DailyGift");
  const bool obtained = co_await BuyGiftBag(pack, kTabs[pack->Type - 1].video);
  if (obtained) Participate(Participation::DailyDeals);
}

Task<> UIGiftBag::ReceiveTopUpAward(int32_t step) {
  if (busy_) co_return;
  const BusyScope busy(busy_);
  const bool claimed = co_await Global<GiftPacks>().PrcReceiveAccRefill(step);
  if (claimed) Participate(Participation::DailyDeals);
}
