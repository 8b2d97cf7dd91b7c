/*
 * Shows month cards and reports what players do with them: a privilege line, a purchase panel, a
 * banner and the analytics events. The panel runs from SetData to UpdatePaga, which repeats when
 * MonthCardsInfo changes and after a purchase. Its button reports the click and ends in Bought,
 * which reports, redraws and then tells the caller. The banner works out its visibility in
 * Refresh, when it is enabled, when InitInfo names its button and when the window it opened calls
 * back.
 */
#include "ui/widgets/month_card_widgets.h"

#include "data/main/main_screen.h"
#include "data/offers/month_cards.h"
#include "data/player/analytics_events.h"
#include "data/player/rewards.h"
#include "data/player/wallet.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "platform/goods_events.h"
#include "tables/gift_pack_tables.h"
#include "ui/framework/screen.h"
#include "ui/framework/visit.h"
#include "user.pb.h"
#include "util/time_help.h"

CELL(MonthBuffModel, MonthBuffPrefab);
REGISTER(MonthCardNoAds);
REGISTER(MonthCardTips);

using namespace Const::TableDefine;

namespace {

// Pairs a privilege with the text key that takes its amount. A new PrivilegeType needs an entry
// here; without one, UpdateViews logs an error and the label keeps its previous text.
constexpr std::pair<PrivilegeType, const char*> kPrivilegeTexts[] = {
    {PrivilegeType::PatrolIncome, "MonthCard_right1"},
    {PrivilegeType::FastPatro, "MonthCard_right2"},
    {PrivilegeType::TimeSpeed, "MonthCard_right5"},
    {PrivilegeType::ChallengeSweep, "MonthCard_ChallengeSweep"},
    {PrivilegeType::PhysicalLimit, "MonthCard_right3"},
    {PrivilegeType::SkillRefreshTimes, "MonthCard_right4"},
    {PrivilegeType::SweetNoLimit, "MonthCard_right11"},
    {PrivilegeType::GetAllSkill, "MonthCard_right12"},
    {PrivilegeType::GuildContribute, "MonthCard_right13"},
};

}  // namespace

void MonthBuffPrefab::UpdateViews() {
  for (auto& [type, key] : kPrivilegeTexts)
    if (int32_t(type) == data->type) return SetText(buff, key, data->value);
  LogError("月卡新加的key type 没处理 " + std::to_string(data->type));
}

// The change handler is added only on the step from no row to a row, so replacing one row with
// another does not subscribe again.
void MonthCardNoAds::SetData(Row<DRMonth> table, bool fromBanner, Action<> action) {
  // The card can also be bought in a window that opens over this one.
  if (table && !curTable) Global<MonthCards>().MonthCardsInfo.Changed.Add(this, &MonthCardNoAds::UpdatePaga);
  // Stored after the test above, which needs the old value, and before UpdatePaga, which reads the
  // new one.
  curTable = table;
  iscardTips = fromBanner;
  CallAction = std::move(action);
  table ? UpdatePaga() : Hide();
}

void MonthCardNoAds::UpdatePaga() {
  // The handler stays subscribed when SetData gets a null row, so a change can arrive while there
  // is no card.
  if (!curTable) return;
  const auto& cards = Global<MonthCards>();
  // A card that is not running also counts as active when GivesNothingNew says so for the cards at
  // hand, and then cannot be bought here.
  const bool active = cards.Running(curTable->Id) || GivesNothingNew(*curTable, *cards.MonthCardsInfo);
  // Of a reward with several entries, only the last has a place in this panel.
  if (!curTable->PurchaseReward.empty()) {
    const auto& [id, count] = curTable->PurchaseReward.Last();
    rewardItem->RefreshData(id, count, 0, active);
  }
  // A duration of 0 or less picks the text for a permanent card.
  SetText(title, curTable->Duration < 1 ? "MonthCard_ForeverNoAds" : "MonthCard_NoAds", curTable->Duration);
  SetText(EffectTxt, active ? "MonthCard_lock" : "MonthCard_Unlock");
  SetObjActive(costBtn, !active);
  if (active) return;
  const auto clicked = [this] { ReportCardClicked(*curTable); };
  costBtn->Set({.card = curTable, .clicked = {this, clicked}, .done = {this, &MonthCardNoAds::Bought}});
}

void ReportCardClicked(const DRMonth& row) { ChannelLogic::ReportPayClick(row.Id, "MonthCard"); }

// The days run from the purchase to now. Without a running card the MonthlyPass event is left out,
// but the participation is still counted.
void ReportCardUsed(const DRMonth& row) {
  const std::string id = std::to_string(row.Id);
  if (const auto card = Global<MonthCards>().Running(row.Id)) {
    const int64_t days = Utils::TimeHelp::GetDayBetweenStamp(card->buy_time(), Utils::TimeHelp::CurTime());
    ChannelLogic::SendShuShuEvent("MonthlyPass",
                                  {{"MonthlyPassType", id}, {"MonthlyPassDays", std::to_string(days)}});
  }
  Participate(Participation::MonthCard);
}

// A purchase counts as a use too, so it sends the events of ReportCardUsed before its own.
void ReportCardBought(const DRMonth& row) {
  ReportCardUsed(row);
  ChannelLogic::GoogleEvent("GrowthFund_BuySuccess", {{"name", std::to_string(row.Id)}});
}

void MonthCardNoAds::Bought() {
  ReportCardBought(*curTable);
  UpdatePaga();
  CallAction();
}

void MonthCardNoAds::ReceiveAward() {
  Global<Rewards>().ShowUIAward(curTable->PurchaseReward, {this, &MonthCardNoAds::AfterAward});
}

// Only a panel filled with fromBanner goes on from here, first to the Battle page and then to
// UIMonthlyPass.
void MonthCardNoAds::AfterAward() {
  if (!iscardTips) return;
  Global<MainScreen>().Skip.Raise({PageType::Battle});
  Utils::UI::Visit("UIMonthlyPass");
}

void MonthCardTips::InitInfo(MonthCardBannerType type, const AdSituation& situation) {
  curtype = type;
  situation_ = situation;
  Refresh();
}

void MonthCardTips::Refresh() {
  const bool offered = curtype == MonthCardBannerType::None || HasAdBtn(curtype, situation_);
  // A level equal to the constant is already enough.
  const bool experienced = Global<Wallet>()->level >= Const::GetTableConst(ConstType::MonthCardAndAdLevel);
  SetObjActive(monthcard, offered && experienced && !Global<MonthCards>().HasPurchaseHighMonthCard());
}

void MonthCardTips::OnClickMonthCardBtn() {
  // Refresh goes along as a callback, through which the banner can hide once the player has the
  // card.
  Utils::UI::OpenUI("UIMonthCardTips",
                    Utils::UIParameter::UIMonthCardTips{true, {this, &MonthCardTips::Refresh}});
}
