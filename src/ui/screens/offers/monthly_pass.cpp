// The month cards: two for money and a free one, each with a daily reward, and the cards that skip videos.
#include "data/main/main_screen.h"
#include "data/offers/month_cards.h"
#include "data/offers/privileges.h"
#include "data/offers/purchases.h"
#include "data/player/analytics_events.h"
#include "data/player/red_dots.h"
#include "data/player/rewards.h"
#include "platform/analytics.h"
#include "tables/gift_pack_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/framework/screen.h"
#include "ui/widgets/fill.h"
#include "ui/widgets/month_card_widgets.h"
#include "ui/widgets/reward_row.h"
#include "user.pb.h"
#include "util/busy_scope.h"
#include "util/time_help.h"

using namespace Const::TableDefine;

// The panel of a card with a daily reward. The free card's template leaves out what only paid cards have.
class UIMonthInfo : public ComponentBase {
 public:
  // With `iscardTips` and without `isSkipMC`, closing a reward's pop-up leads on to the month cards' screen.
  void InitInfo(Row<DRMonth> table, bool iscardTips, bool isSkipMC);
  void UpdateBuffList();  // the privileges as a list, for a template with `bufflist`
  Task<> OnClickCostBtn();
  Task<> OnClickRenewBtn() { return PurchaseCard(); }
  bool IsEnableUpdate1S() override { return true; }
  void OnUpdate1S(float) override;

  Ref<Label> title, tips, price, receive, NoAds;
  Ref<Image> icon;
  Ref<RewardRow> award1, award2;  // on purchase, and daily
  Ref<Object> root, receiveBtn, takenTips, renewbtn, reddot;
  Ref<OSAGridAdapter> bufflist;
  Prefab prefab;  // a privilege's line
  DESCRIBE(title, tips, price, receive, NoAds, icon, award1, award2, root, receiveBtn, takenTips, renewbtn,
           reddot, bufflist, prefab)
  ACTIONS(OnClickCostBtn, OnClickRenewBtn)

 private:
  enum class State { ForSale, Claimable, Claimed };
  State StateNow() const;
  void Refresh();
  void UpdateRemainingTime();
  void BuildPrefab();
  std::vector<MonthBuffModel> PrivilegeLines() const;
  Task<> PurchaseCard();
  void ReceiveAward(const IntMap& rewards);

  Row<DRMonth> curtable;
  State shown_ = State::ForSale;
  bool leads_on_ = false, busy_ = false;
};
REGISTER(UIMonthInfo);

struct DataUIMonthlyPass {};
using ControllerUIMonthlyPass = EmptyController<DataUIMonthlyPass>;

class UIMonthlyPass : public UIDisplay<DataUIMonthlyPass> {
 public:
  void OnInitDisplay() override;
  void OnDestoryDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<Object> TopPrefab;
  std::vector<Ref<UIMonthInfo>> info;      // first card, second card, free card
  std::vector<Ref<MonthCardNoAds>> noAds;  // for some days, for ever
  DESCRIBE(TopPrefab, info, noAds)

 private:
  void ShowCard(Row<DRMonth> row);
};
SCREEN(UIMonthlyPass);

namespace {

constexpr size_t kFirstCard = 0, kFreeCard = 2;  // in `info`
constexpr int32_t kFirstNoAdsGear = int32_t(MonthCardGear::ThreeNoAds);
constexpr int64_t kRenewWithin = 5 * Utils::TimeHelp::day;

}  // namespace

void UIMonthInfo::InitInfo(Row<DRMonth> table, bool iscardTips, bool isSkipMC) {
  if (!curtable) Global<MonthCards>().MonthCardsInfo.Changed.Add(this, &UIMonthInfo::Refresh);
  curtable = table;
  leads_on_ = iscardTips && !isSkipMC;
  SetText(title, table->Desc.at(0));
  SetPicture(*icon, *table, "Icon");
  if (!IsFreeCard(*table)) SetText(price, "MonthCard_price", Utils::Game::GetGoodsPrice(*table));
  BuildPrefab();
  Refresh();
}

UIMonthInfo::State UIMonthInfo::StateNow() const {
  const auto& cards = Global<MonthCards>();
  if (cards.CanClaimToday(curtable->Id)) return State::Claimable;
  return cards.Running(curtable->Id) ? State::Claimed : State::ForSale;
}

void UIMonthInfo::Refresh() {
  shown_ = StateNow();
  if (award1) award1->Show(curtable->PurchaseReward, shown_ != State::ForSale);
  award2->Show(curtable->DailyReward, shown_ == State::Claimed);
  SetObjActive(receiveBtn, shown_ != State::Claimed);
  SetObjActive(takenTips, shown_ == State::Claimed);
  SetObjActive(price, shown_ == State::ForSale);
  SetObjActive(receive, shown_ == State::Claimable);
  SetObjActive(reddot, shown_ == State::Claimable);
  UpdateRemainingTime();
  UpdateRedHot(RedDotType::MonthCard);
}

// A day may begin, or the card run out, while the panel is shown.
void UIMonthInfo::OnUpdate1S(float) {
  if (!curtable) return;
  if (StateNow() != shown_) Refresh();
  UpdateRemainingTime();
}

void UIMonthInfo::UpdateRemainingTime() {
  const auto card = Global<MonthCards>().Running(curtable->Id);
  const int64_t left = card ? card->end_time() - Utils::TimeHelp::CurTime() : 0;
  if (left > 0)
    SetTextEx(tips, DurationText(left));
  else
    SetText(tips, card ? "MonthCard_lock" : "MonthCard_Unlock");
  SetObjActive(renewbtn, left > 0 && left <= kRenewWithin);
}

// Skipping videos has a label of its own.
std::vector<MonthBuffModel> UIMonthInfo::PrivilegeLines() const {
  std::vector<MonthBuffModel> lines;
  for (const auto& [type, amount] : PrivilegesOf(*curtable))
    if (PrivilegeType(type) != PrivilegeType::NoAds) lines.push_back({type, amount});
  return lines;
}

void UIMonthInfo::BuildPrefab() {
  const int32_t daysWithoutVideos = curtable->SpecialPrivilege.Get(int32_t(PrivilegeType::NoAds));
  SetObjActive(NoAds, daysWithoutVideos > 0);
  SetText(NoAds, "MonthCard_NoAds", daysWithoutVideos);
  if (!root) return;
  FillFrom<MonthBuffPrefab>(*root, prefab, PrivilegeLines(),
                            [](MonthBuffPrefab& line, const MonthBuffModel& model) { line.SetModel(model); });
}

void UIMonthInfo::UpdateBuffList() {
  if (bufflist && curtable) bufflist->SetItems(PrivilegeLines());
}

Task<> UIMonthInfo::OnClickCostBtn() {
  if (StateNow() == State::ForSale) co_return co_await PurchaseCard();
  if (busy_ || StateNow() == State::Claimed) co_return;
  const BusyScope busy(busy_);
  const bool claimed = co_await Global<MonthCards>().RpcReceiveMonthAward(curtable->Id);
  if (!claimed) co_return;
  ReportCardUsed(*curtable);
  ReceiveAward(curtable->DailyReward);
}

Task<> UIMonthInfo::PurchaseCard() {
  if (busy_) co_return;
  const BusyScope busy(busy_);
  ReportCardClicked(*curtable);
  auto rewards = Global<Rewards>().Hold();
  const bool bought = co_await Global<Purchases>().Buy(*curtable);
  if (!bought) co_return;
  ReportCardBought(*curtable);
  ReceiveAward(rewards.Take(curtable->PurchaseReward));
}

void UIMonthInfo::ReceiveAward(const IntMap& rewards) {
  if (rewards.empty()) return;
  const auto leadOn = [this] {
    if (!leads_on_) return;
    Global<MainScreen>().Skip.Raise({PageType::Battle});
    Utils::UI::OpenUI("UIMonthlyPass");
  };
  Global<Rewards>().ShowUIAward(rewards, {this, leadOn});
}

void UIMonthlyPass::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("1-18");
  for (const auto& panel : info) SetObjActive(panel, false);
  for (const auto& panel : noAds) SetObjActive(panel, false);
  for (const DRMonth& row : Utils::Table::LoadAll<DRMonth>()) ShowCard(Utils::Table::Load<DRMonth>(row.Id));
  if (!Global<MonthCards>().BattleMonthCardPayEvent) return;
  // A battle offers the card that takes all skills.
  SetObjActive(info.at(kFirstCard), false);
  for (const auto& panel : noAds) SetObjActive(panel, false);
  SetObjActive(TopPrefab, false);
}

void UIMonthlyPass::ShowCard(Row<DRMonth> row) {
  const auto open = [](const auto& panel) -> auto& {
    SetObjActive(panel, true);
    return *panel;
  };
  if (IsFreeCard(*row)) return open(info.at(kFreeCard)).InitInfo(row, false, false);
  if (MonthCardType(row->Type) != MonthCardType::Diamond) return;
  if (row->Card >= kFirstNoAdsGear)  // its button reports the offer
    return open(noAds.at(size_t(row->Card - kFirstNoAdsGear))).SetData(row, false, {});
  open(info.at(size_t(row->Card - 1))).InitInfo(row, false, false);
  MDEvent_PurchasesShow(ChannelLogic::ProductOf(*row));
}

void UIMonthlyPass::OnDestoryDisplay() {
  auto& cards = Global<MonthCards>();
  const Action<> inBattle = std::exchange(cards.BattleMonthCardPayEvent, {});
  const Action<> forEnergy = std::exchange(cards.PowerMonthCardPayEvent, {});
  inBattle();
  if (Global<Privileges>().GetPrivilege(PrivilegeType::PhysicalLimit) > 0) forEnergy();
}
