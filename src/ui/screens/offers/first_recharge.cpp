// The first-purchase packs, one tab each. A pack is bought once; a three-day pack's later days are collected
// here.
#include "data/offers/award_offers.h"
#include "data/offers/purchases.h"
#include "data/offers/recharge_rewards.h"
#include "data/player/analytics_events.h"
#include "data/player/local_save.h"
#include "data/player/red_dots.h"
#include "engine/render/video.h"
#include "framework/enumerations/items.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "tables/pass_tables.h"
#include "tables/shop_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/framework/screen.h"
#include "ui/widgets/fill.h"
#include "ui/widgets/model_holder.h"
#include "ui/widgets/portraits.h"
#include "ui/widgets/reward_row.h"
#include "ui/widgets/tabs.h"
#include "user.pb.h"
#include "util/busy_scope.h"
#include "util/item_kind.h"
#include "util/setting.h"

using namespace Utils::Game;
using Utils::TimeHelp::CurTime;

// One day of a three-day pack.
class UIRefillSkipDayRewardItem : public Component {
 public:
  Ref<RewardRow> awardList;
  std::vector<Ref<Object>> flags;  // by DayState
  DESCRIBE(awardList, flags)
};
REGISTER(UIRefillSkipDayRewardItem);

struct DataUIRefillSkipBB {};
using ControllerUIRefillSkipBB = EmptyController<DataUIRefillSkipBB>;

class UIRefillSkipBB : public UIDisplay<DataUIRefillSkipBB> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnSkipBtn();  // buys
  Task<> OnGetReward();

  Ref<Tabs> tabs;
  Ref<Label> Title1, Title2, Desc1, Discount, Desc, newDesc, ItemName, btntxt;
  Ref<Object> discountObj, Rarity, day3AwardRoot, BtnDay3Buy, BtnDay3Get, BtnDay3Time;
  Ref<Image> Icon, Bg;
  Ref<ModelHolder> spineRoot;
  Ref<engine::Video> videoPlayer;
  Ref<RewardRow> Reward;
  std::vector<Ref<UIRefillSkipDayRewardItem>> day3Reward;
  Ref<CountdownCommon> nextDay;
  DESCRIBE(tabs, Title1, Title2, Desc1, Discount, Desc, newDesc, ItemName, btntxt, discountObj, Rarity,
           day3AwardRoot, BtnDay3Buy, BtnDay3Get, BtnDay3Time, Icon, Bg, spineRoot, videoPlayer, Reward,
           day3Reward, nextDay)
  ACTIONS(OnSkipBtn, OnGetReward)

 private:
  void Refresh();
  void OnClickMenu(int32_t awardId);
  void InitInfo();
  void ShowPictures();
  void UpdateAwardList();

  Row<DRAward> curtable;
  bool busy_ = false;
};
SCREEN(UIRefillSkipBB);

namespace {

enum class DayState { NotBought, Collectable, Collected, NotDue };

// `day` counts from 0.
DayState StateOfDay(int32_t pack, int32_t day) {
  const auto bought = GetRechargeServerData(pack);
  if (!bought || bought->buycount() < 1) return DayState::NotBought;
  if (day < bought->buycount()) return DayState::Collected;
  return day == bought->buycount() && HasDayToCollect(pack) ? DayState::Collectable : DayState::NotDue;
}

}  // namespace

void UIRefillSkipBB::OnInitDisplay() {
  Global<LocalSave>().Set(&SaveData::IsOpenFirstRechargeUI, true);
  Global<RechargeRewards>().isFirstShowRed = true;
  UpdateRedHot(RedDotType::FirstCharge);
  Utils::Setting::Set(Const::LocalSettingKey::UIRefillSkipTime, CurTime());
  Utils::Setting::Save();
  ChannelLogic::SendShuShuPageEvent("1-24");
  videoPlayer->Prepared.Add(Owner(*this), [this] {
    SetObjActive(videoPlayer, true);
    videoPlayer->Play();
  });
  Global<RechargeRewards>().BuyGoodInfo.Changed.Add(Owner(*this), [this](auto&) { Refresh(); });
  Refresh();
}

// Shows the first unfinished pack; when all are finished, the one shown stays.
void UIRefillSkipBB::Refresh() {
  const auto packs = FirstPurchaseAwards();
  std::vector<TabInfo> unfinished;
  for (const auto& pack : packs)
    if (GetTotalRechargeState(pack->Id) != eRechargeState::BuyAndFinal)
      unfinished.push_back({pack->Id, pack->RechargeNum});
  if (unfinished.empty()) OnClickMenu(curtable ? curtable->Id : packs.at(0)->Id);
  tabs->SetTabs(std::move(unfinished), {this, &UIRefillSkipBB::OnClickMenu});
}

void UIRefillSkipBB::OnClickMenu(int32_t awardId) {
  curtable = Utils::Table::Load<DRAward>(awardId);
  InitInfo();
  ShowPictures();
  UpdateAwardList();
}

void UIRefillSkipBB::InitInfo() {
  const DRAward& pack = *curtable;
  const auto product = GetShopForArward(pack.Id);
  const std::string price = GetGoodsPrice(*product);
  SetText(Title1, pack.Title_1);
  SetText(Title2, pack.Title_2);
  SetText(Desc1, pack.Desc_1);
  SetObjActive(discountObj, !pack.Discount.empty());
  SetText(Discount, pack.Discount);
  SetText(Desc, pack.Desc);
  SetText(ItemName, pack.Slogan);
  SetText(newDesc, "UIRefillSkipBB_Tips", price);
  if (GetTotalRechargeState(pack.Id) == eRechargeState::NoBuy)
    SetText(btntxt, "MonthCard_price", price);
  else
    SetText(btntxt, "Season_Purchased");
  const int32_t first = pack.Content.empty() ? 0 : pack.Content.begin()->first;
  SetObjActive(Rarity, GetItemType(first) == Const::TableDefine::TableType::Role);
  MDEvent_PurchasesShow(ChannelLogic::ProductOf(*product));
}

void UIRefillSkipBB::ShowPictures() {
  SetPicture(*Icon, *curtable, "Banner");
  SetPicture(*Bg, *curtable, "Floor");
  Spawn(spineRoot->Show(curtable->Animation));
  SetObjActive(videoPlayer, false);  // until it is prepared
  videoPlayer->Release();
  if (!curtable->Video.empty()) videoPlayer->Prepare(Utils::Actor::GetVideoUrl(curtable->Video));
}

void UIRefillSkipBB::UpdateAwardList() {
  const std::vector<IntMap> days = RewardsByDay(*curtable);
  const auto bought = GetRechargeServerData(curtable->Id);
  const bool single = days.size() == 1;
  SetObjActive(Reward, single);
  SetObjActive(day3AwardRoot, !single);
  if (single) Reward->Show(days[0], bought != nullptr);
  for (size_t day = 0; !single && day < std::min(days.size(), day3Reward.size()); ++day) {
    const DayState state = StateOfDay(curtable->Id, int32_t(day));
    day3Reward[day]->awardList->Show(days[day], state == DayState::Collected);
    ShowOnly(day3Reward[day]->flags, int(state));
  }

  const bool collecting = GetTotalRechargeState(curtable->Id) == eRechargeState::BuyNoFinal;
  const bool waiting = collecting && !HasDayToCollect(curtable->Id);
  SetObjActive(BtnDay3Buy, !collecting);
  SetObjActive(BtnDay3Get, collecting && !waiting);
  SetObjActive(BtnDay3Time, waiting);
  nextDay->Stop();
  if (waiting) nextDay->SetCountDown(bought->time(), {this, &UIRefillSkipBB::UpdateAwardList});
}

Task<> UIRefillSkipBB::OnSkipBtn() {
  if (GetTotalRechargeState(curtable->Id) != eRechargeState::NoBuy)
    co_return Utils::UI::OpenUITips("Season_Purchased", true);
  if (busy_) co_return;
  const BusyScope busy(busy_);
  co_await Global<Purchases>().Buy(*GetShopForArward(curtable->Id));
}

Task<> UIRefillSkipBB::OnGetReward() {
  if (busy_ || !HasDayToCollect(curtable->Id)) co_return;
  const BusyScope busy(busy_);
  const int32_t day = GetRechargeServerData(curtable->Id)->buycount() + 1;
  co_await Global<RechargeRewards>().rpc_first_pay_day_reward(curtable->Id, day);
}
