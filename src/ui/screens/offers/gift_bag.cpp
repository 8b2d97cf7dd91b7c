// The daily, weekly and monthly gift packs, above the ladder of days with a purchase.
#include "data/offers/gift_packs.h"
#include "data/player/analytics_events.h"
#include "platform/analytics.h"
#include "tables/gift_pack_tables.h"
#include "tables/shop_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/framework/screen.h"
#include "ui/widgets/buy_button.h"
#include "ui/widgets/milestone_bar.h"
#include "ui/widgets/reward_row.h"
#include "ui/widgets/tabs.h"
#include "user.pb.h"
#include "util/time_help.h"

struct GiftBagPrefabModel {
  const DRGiftBag* table = nullptr;
};

class GiftBagPrefabItem : public OSAItem<GiftBagPrefabModel> {
 public:
  void UpdateViews() override;

  Ref<RewardRow> itemlist;
  Ref<BuyButton> price;
  Ref<Label> discount;
  DESCRIBE(itemlist, price, discount)
};
CELL(GiftBagPrefabModel, GiftBagPrefabItem);

struct DataUIGiftBag {};
using ControllerUIGiftBag = EmptyController<DataUIGiftBag>;

class UIGiftBag : public UIDisplay<DataUIGiftBag> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<Tabs> tabs;
  Ref<OSAGridAdapter> itemlist;
  Ref<MilestoneBar> daylist;
  Ref<Label> AccumulateNum;
  Ref<CountdownCommon> countdown;
  DESCRIBE(tabs, itemlist, daylist, AccumulateNum, countdown)

 private:
  void ShowTab(int32_t type);
  void UpdatePage();
  int32_t curtype = 1;  // GiftBagType
};
SCREEN(UIGiftBag);

namespace {

using Utils::TimeHelp::Period;

// By GiftBagType, from 1.
constexpr struct {
  const char *title, *video;
  Period period;
} kTabs[] = {{"Offer_Day", "AdType_DayGift", Period::day},
             {"Offer_Week", "AdType_WeekGift", Period::week},
             {"Offer_Month", "AdType_MonthGift", Period::month}};

void ReportParticipation() { Participate(2, "每日特惠"); }

Task<> ClaimStep(int32_t id) {
  const bool claimed = co_await Global<GiftPacks>().PrcReceiveAccRefill(id);
  if (claimed) ReportParticipation();
}

}  // namespace

void GiftBagPrefabItem::UpdateViews() {
  const DRGiftBag& pack = *data->table;
  itemlist->Show(pack.Award);
  SetObjActive(discount, pack.Discount > 0 && !IsVideoPack(pack));
  SetTextEx(discount, std::to_string(pack.Discount) + "%");
  Offer offer{.left = Global<GiftPacks>().Left(pack), .done = {this, [] { ReportParticipation(); }}};
  if (IsVideoPack(pack)) {
    offer.video = kTabs[pack.Type - 1].video;
    offer.claim = [id = pack.Id] { return Global<GiftPacks>().PrcBuyGiftBag(id); };
  } else {
    offer.shop = Utils::Table::Load<DRShop>(pack.Price);
  }
  price->Set(offer);
}

void UIGiftBag::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("1-20");
  ChannelLogic::GoogleEvent("DailyDeals_show", {});
  Global<GiftPacks>().GiftBagsInfo.Changed.Add(this, &UIGiftBag::UpdatePage);
  std::vector<TabInfo> all;
  for (const auto& tab : kTabs) all.push_back({int32_t(all.size()) + 1, tab.title, {RedDotType::GiftBag}});
  tabs->SetTabs(all, {this, &UIGiftBag::ShowTab});
}

void UIGiftBag::ShowTab(int32_t type) {
  curtype = type;
  UpdatePage();
}

void UIGiftBag::UpdatePage() {
  const auto& packs = Global<GiftPacks>();
  std::vector<GiftBagPrefabModel> models;
  for (const DRGiftBag* pack : packs.GetGiftBag())
    if (pack->Type == curtype) models.push_back({pack});
  std::ranges::sort(models, {}, [](auto& m) { return Utils::Table::Load<DRShop>(m.table->Price)->Sort; });
  itemlist->SetItems(models);
  SetText(AccumulateNum, "Offer_RefillDays", packs.GiftBagsInfo->top_up_accumulate());
  daylist->Show(RefillLadder(*packs.GiftBagsInfo), {this, [](int32_t id) { Spawn(ClaimStep(id)); }});
  countdown->SetCountDown(Utils::TimeHelp::PeriodEnd(kTabs[curtype - 1].period, Utils::TimeHelp::CurTime()),
                          {this, &UIGiftBag::UpdatePage});
  UpdateRedHot(RedDotType::GiftBag);
}
