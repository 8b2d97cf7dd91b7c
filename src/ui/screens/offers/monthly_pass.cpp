// The month cards: two for money and a free one, each with a daily reward, and the cards that skip videos.
#include "data/offers/month_cards.h"
#include "data/player/analytics_events.h"
#include "data/player/rewards.h"
#include "platform/analytics.h"
#include "tables/gift_pack_tables.h"
#include "ui/framework/screen.h"
#include "ui/widgets/fill.h"
#include "ui/widgets/month_card_widgets.h"
#include "ui/widgets/reward_row.h"
#include "ui/widgets/tabs.h"
#include "user.pb.h"
#include "util/busy_scope.h"
#include "util/time_help.h"

using namespace Const::TableDefine;

// The panel of a card with a daily reward.
class UIMonthInfo : public ComponentBase {
 public:
  void InitInfo(Row<DRMonth> table);
  void UpdateBtn();
  Task<> OnClickCostBtn();

  Ref<Label> title, tips;
  Ref<RewardRow> award1, award2;  // on purchase, and daily
  Ref<Object> root, receiveBtn, takenTips, atOnce;
  Ref<BuyButton> buy;  // also renews
  engine::Prefab prefab;
  DESCRIBE(title, tips, award1, award2, root, receiveBtn, takenTips, atOnce, buy, prefab)
  ACTIONS(OnClickCostBtn)

 private:
  void Refresh();
  bool IsFree() const { return curtable->Type == int32_t(MonthCardType::Free); }
  bool ClaimedToday() const;
  Row<DRMonth> curtable;
  bool claiming_ = false;
};
REGISTER(UIMonthInfo);

struct DataUIMonthlyPass {};
using ControllerUIMonthlyPass = EmptyController<DataUIMonthlyPass>;

class UIMonthlyPass : public UIDisplay<DataUIMonthlyPass> {
 public:
  void OnInitDisplay() override;
  bool IsEnableUpdate1S() override { return true; }
  void OnUpdate1S(float) override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<Tabs> tabs;
  Ref<UIMonthInfo> info;
  Ref<MonthCardNoAds> noAds;
  DESCRIBE(tabs, info, noAds)

 private:
  void ShowCard(int32_t id);
};
SCREEN(UIMonthlyPass);

void UIMonthInfo::InitInfo(Row<DRMonth> table) {
  curtable = table;
  SetText(title, table->Desc.at(0));
  SetObjActive(atOnce, !table->PurchaseReward.empty());
  FillFrom<MonthBuffPrefab>(*root, prefab, PrivilegesOf(*table),
                            [](MonthBuffPrefab& line, const auto& privilege) {
                              const auto& [type, amount] = privilege;
                              line.UpdateData(type, amount);
                            });
  const auto clicked = [table] {
    ChannelLogic::GoogleEvent("In-appPurchases_BuyClick",
                              {{"GamePpropsID", std::to_string(table->Id)}, {"GamePpropsName", "MonthCard"}});
  };
  const auto bought = [this, table] {
    ReportCardBought(*table);
    Refresh();
  };
  if (!IsFree()) buy->Set({.card = table, .clicked = {this, clicked}, .done = {this, bought}});
  Refresh();
}

bool UIMonthInfo::ClaimedToday() const {
  return Global<MonthCards>().Running(curtable->Id) && !Global<MonthCards>().CanClaimToday(curtable->Id);
}

void UIMonthInfo::Refresh() {
  award1->Show(curtable->PurchaseReward, bool(Global<MonthCards>().Running(curtable->Id)));
  award2->Show(curtable->DailyReward, ClaimedToday());
  UpdateBtn();
  UpdateRedHot(RedDotType::MonthCard);
}

void UIMonthInfo::UpdateBtn() {
  using namespace Utils::TimeHelp;
  constexpr int64_t kRenewWithin = 5 * day;
  if (!curtable) return;
  const auto card = Global<MonthCards>().Running(curtable->Id);
  const int64_t left = card ? card->end_time() - CurTime() : 0;
  if (left > 0)
    SetText(tips, "Time_D_H", left / day, left % day / hour);
  else
    SetText(tips, card || IsFree() ? "MonthCard_lock" : "MonthCard_Unlock");
  SetObjActive(buy, !IsFree() && (!card || (left > 0 && left <= kRenewWithin)));
  SetObjActive(receiveBtn, (card || IsFree()) && !ClaimedToday());
  SetObjActive(takenTips, ClaimedToday());
}

Task<> UIMonthInfo::OnClickCostBtn() {
  if (claiming_) co_return;
  const BusyScope busy(claiming_);
  const auto table = curtable;
  const bool claimed = co_await Global<MonthCards>().RpcReceiveMonthAward(table->Id);
  if (!claimed) co_return;
  ReportCardUsed(*table);
  Refresh();
  Global<Rewards>().ShowUIAward(table->DailyReward);
}

void UIMonthlyPass::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("1-18");
  std::vector<TabInfo> cards;
  for (const DRMonth& row : Utils::Table::LoadAll<DRMonth>())
    if (row.Type == int32_t(MonthCardType::Diamond) || row.Type == int32_t(MonthCardType::Free))
      cards.push_back({row.Id, "Offer_Card" + std::to_string(row.Id)});
  tabs->SetTabs(cards, {this, &UIMonthlyPass::ShowCard});
}

void UIMonthlyPass::OnUpdate1S(float) { info->UpdateBtn(); }

void UIMonthlyPass::ShowCard(int32_t id) {
  const auto row = Utils::Table::Load<DRMonth>(id);
  const bool daily = !row->DailyReward.empty();
  SetObjActive(info, daily);
  SetObjActive(noAds, !daily);
  if (daily)
    info->InitInfo(row);
  else
    noAds->SetData(row, false, {});
}
