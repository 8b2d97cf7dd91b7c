// The season pass: the player's level and the time left, the season's steps, and its two paid tiers.
#include "activity.pb.h"
#include "data/offers/pass_rules.h"
#include "data/offers/passes.h"
#include "data/offers/purchases.h"
#include "data/offers/season_rewards.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "tables/season_tables.h"
#include "tables/shop_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/screens/offers/battle_pass_item.h"
#include "ui/screens/offers/purchase_battlepass.h"
#include "util/short_text.h"
#include "util/text.h"

struct DataUISeason {};
using ControllerUISeason = EmptyController<DataUISeason>;

// Each redraw reads the stored season afresh through Pass(), so a purchase or a claim shows up
// here as soon as SeasonInfo changes. There are two ways to buy a tier: its own button calls
// OnClickGear at once, while a list item goes through SeasonRewardCallBack and the purchase panel
// first.
class UISeason : public UIDisplay<DataUISeason> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickGear(int32_t gear);
  void OnOneReceiveBtn();
  void OnOpenWindom() { SetObjActive(helpWindow, true); }
  void OnCloseWindom() { SetObjActive(helpWindow, false); }

  Ref<OSAGridAdapter> itemlist;
  Ref<Label> level, progress, seasonName, seasonTimes, Gear1BtnTxt, Gear2BtnTxt;
  Ref<Slider> slider;
  Ref<CountdownCommon> countdown;
  Ref<Object> gear1Bought, gear2Bought, helpWindow;
  Ref<Image> claimAll;
  Ref<PurchaseBattlepass> purchaseBattlePass;
  DESCRIBE(itemlist, level, progress, seasonName, seasonTimes, Gear1BtnTxt, Gear2BtnTxt, slider, countdown,
           gear1Bought, gear2Bought, helpWindow, claimAll, purchaseBattlePass)
  ACTIONS(OnClickGear, OnOneReceiveBtn, OnOpenWindom, OnCloseWindom)

 private:
  void UpdatePage();
  void ShowHeader();
  void ShowGear(int32_t gear, const Ref<Label>& price, Object& bought);
  void SeasonRewardCallBack(int32_t gear);

  bool mdSend = false;  // analytics has heard of the offers
};
SCREEN(UISeason);

namespace {

const proto::activity::SeasonPassList& Pass() { return *Global<Passes>().SeasonInfo; }

// Null when the tier is bought, or nothing sells it.
Row<DRShop> ForSale(int32_t gear) {
  if (OwnsGear(Pass().list(), gear)) return {};
  // Gears count from one and ShopID from zero, so gear 2 reads ShopID.at(1). The season must have
  // a schedule, which UpdatePage checks before it draws.
  return Utils::Table::Load<DRShop>(ScheduleOf(Pass().season().season())->ShopID.at(size_t(gear - 1)));
}

}  // namespace

void UISeason::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("8-4");
  Global<Passes>().SeasonInfo.Changed.Add(this, &UISeason::UpdatePage);
  UpdatePage();
  // Comes after UpdatePage, because the steps must be in the list before one that can be claimed
  // is looked for. It stands here so that a redraw after a claim does not ask for another scroll.
  if (itemlist) itemlist->ScrollToFirst(CanClaim);  // null when there is no season
}

void UISeason::UpdatePage() {
  // Has to come first: the header takes the season's name from the schedule, and ForSale its shop
  // ids.
  if (!ScheduleOf(Pass().season().season())) return CloseSelf();
  ShowHeader();
  ShowGear(proto::activity::T1, Gear1BtnTxt, *gear1Bought);
  ShowGear(proto::activity::T2, Gear2BtnTxt, *gear2Bought);
  // Set only after both tiers are drawn, so the first drawing passes false for both of them and
  // later ones pass true.
  mdSend = true;
  claimAll->grey = GetSeasonReceiveList().empty();
  itemlist->SetItems(PassModels(SeasonSteps(Pass()), {.OpenGear = {this, &UISeason::SeasonRewardCallBack}}));
}

void UISeason::ShowHeader() {
  const auto& pass = Pass();
  // Any change of the season closes the purchase panel, so it does not go on offering a tier that
  // has just been bought.
  purchaseBattlePass->Hide();
  SetTextEx(level, Utils::Text::LevelText(pass.level()));
  slider->SetValue(Between(0, float(SeasonLevelExp(pass)), float(pass.exp())));
  SetTextEx(progress, Utils::String::Fraction(pass.exp(), SeasonLevelExp(pass)));
  SetText(seasonName, ScheduleOf(pass.season().season())->Name);
  SetText(seasonTimes, "Season_Times", pass.season().season());
  countdown->SetCountDown(pass.season().end_time(), {this, &UISeason::CloseSelf});
}

void UISeason::ShowGear(int32_t gear, const Ref<Label>& price, Object& bought) {
  bought.SetActive(OwnsGear(Pass().list(), gear));
  // A bought tier passes a null row here, so the bought mark and the price follow from the same
  // ownership check.
  ShowTierPrice(price, ForSale(gear), mdSend);
}

void UISeason::OnClickGear(int32_t gear) {
  // Looked up again at the tap. A tier that is bought and one that nothing sells end in the same
  // toast.
  const auto pack = ForSale(gear);
  if (!pack) return Utils::UI::OpenUITips("Tips_DailyStoreBought", true);
  Spawn(Global<Purchases>().Buy(*pack));
}

void UISeason::SeasonRewardCallBack(int32_t gear) {
  const auto pack = ForSale(gear);
  if (!pack) return Utils::UI::OpenUITips("Tips_DailyStoreBought", true);
  // The gear is copied, because the panel runs this after the method has returned. OnClickGear
  // then checks once more that the tier is for sale.
  const auto buy = [this, gear] { OnClickGear(gear); };
  purchaseBattlePass->SetData(0, gear, {*this, buy}, Utils::Game::GetGoodsPrice(*pack), true);
}

void UISeason::OnOneReceiveBtn() {
  if (GetSeasonReceiveList().empty()) return Utils::UI::OpenUITips("Tips_NoReward", true);
  Spawn(Global<Passes>().ReqSeasonOneReceive());
}
