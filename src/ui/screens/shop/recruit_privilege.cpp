#include "ui/screens/shop/recruit_privilege.h"

#include "data/offers/month_cards.h"
#include "data/player/red_dots.h"
#include "data/player/rewards.h"
#include "platform/analytics.h"
#include "tables/gift_pack_tables.h"
#include "ui/screens/shop/ad_resource_info.h"
#include "ui/widgets/buy_button.h"
#include "ui/widgets/month_card_widgets.h"
#include "ui/widgets/reward_row.h"
#include "user.pb.h"

using Parameter = Utils::UIParameter::UIRecruitPrivilege;

// One card: for sale, with a reward to collect, or collected for today.
class RecruitPrivilegeInfo : public GameComponent {
 public:
  void SetData(Row<DRMonth> row);  // hides the offer while the card that it builds on does not run
  Task<> OnClickTakeBtn();

  std::vector<Ref<Label>> desc;
  Ref<Label> discount;
  Ref<Image> Icon;
  Ref<RewardRow> costAward, dailyAward;
  Ref<BuyButton> costBtn;
  Ref<Object> takeBtn, takenTips;
  DESCRIBE(desc, discount, Icon, costAward, dailyAward, costBtn, takeBtn, takenTips)
  ACTIONS(OnClickTakeBtn)

 private:
  void OnBought();

  Row<DRMonth> curTable{};
};
REGISTER(RecruitPrivilegeInfo);

struct DataUIRecruitPrivilege : Parameter {};
using ControllerUIRecruitPrivilege = CopyController<DataUIRecruitPrivilege, Parameter>;

class UIRecruitPrivilege : public UIDisplay<DataUIRecruitPrivilege> {
 public:
  void OnInitDisplay() override;
  void OnRefreshView(const std::any&) override { FillOffers(); }
  void OnRenewed() override { RefreshView(); }
  void OnClickBackGround() override { CloseSelf(); }

  std::vector<Ref<RecruitPrivilegeInfo>> infoList;
  Ref<AdResourceInfo> adInfo;
  DESCRIBE(infoList, adInfo)

 private:
  void FillOffers();
};
SCREEN(UIRecruitPrivilege, [] { return Parameter{}; });

void RecruitPrivilegeInfo::SetData(Row<DRMonth> row) {
  const auto& cards = Global<MonthCards>();
  curTable = row;
  const bool active = row && cards.Running(row->Id);
  if (!row || (!active && row->FrontID > 0 && !cards.Running(row->FrontID))) return Hide();
  Show();
  SetPicture(*Icon, *row, "Icon");
  SetTextEx(discount, row->Discount);
  for (size_t i = 0; i < std::min(desc.size(), row->Desc.size()); ++i) SetText(desc[i], row->Desc[i]);
  const bool waiting = cards.CanClaimToday(row->Id);
  costAward->Show(row->PurchaseReward, active);
  dailyAward->Show(row->DailyReward, active && !waiting);
  SetObjActive(costBtn, !active);
  SetObjActive(takeBtn, waiting);
  SetObjActive(takenTips, active && !waiting);
  if (!active) costBtn->Set({.card = row, .done = {this, &RecruitPrivilegeInfo::OnBought}});
}

void RecruitPrivilegeInfo::OnBought() {
  ReportCardBought(*curTable);
  UpdateRedHot(RedDotType::RecruitPrivilege);
}

Task<> RecruitPrivilegeInfo::OnClickTakeBtn() {
  const Row<DRMonth> card = curTable;
  HeldRewards held = Global<Rewards>().Hold();
  const bool taken = co_await Global<MonthCards>().RpcReceiveMonthAward(card->Id);
  if (!taken) co_return;
  Global<Rewards>().ShowUIAward(held.Take(card->DailyReward));
  UpdateRedHot(RedDotType::RecruitPrivilege);
}

void UIRecruitPrivilege::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("8-10");
  Global<MonthCards>().MonthCardsInfo.Changed.Add(this, &UIRecruitPrivilege::FillOffers);
  if (adInfo) adInfo->InitInfo(true, DisplayData->UpdatePage);
}

void UIRecruitPrivilege::FillOffers() {
  const auto& rows = Utils::Table::Group(&DRMonth::Type, int32_t(DisplayData->type));
  for (size_t i = 0; i < infoList.size(); ++i) infoList[i]->SetData(i < rows.size() ? rows[i] : nullptr);
}
