#include "ui/screens/activities/vote_round_page.h"

#include "activity.pb.h"
#include "data/player/wallet.h"
#include "framework/enumerations/shop.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "tables/activity_tables.h"
#include "tables/hero_tables.h"
#include "ui/screens/activities/festival_helpers.h"
#include "ui/widgets/item_look.h"

using Utils::Table::Load;
using Utils::TimeHelp::CurTime;
using Utils::UI::OpenUITips;

struct VoteRoleItemModel {
  Row<DRRole> table{};
  int32_t votes = 0;  // the player's
  int32_t index = 0, selectIndex = 0;
  Action<int32_t> selectRole;
};

class VoteRoleItemPrefab : public OSAItem<VoteRoleItemModel> {
 public:
  void UpdateViews() override;
  void OnClickSelectBtn() { data->selectRole(data->index); }

  Ref<ItemCommonPrefab> item;
  Ref<Label> roleName, count;
  Ref<Object> selected;
  DESCRIBE(item, roleName, count, selected)
  ACTIONS(OnClickSelectBtn)
};
CELL(VoteRoleItemModel, VoteRoleItemPrefab);
REGISTER(ActivityVoteSelectPage);

void VoteRoleItemPrefab::UpdateViews() {
  item->RefreshData(data->table->Id);
  item->CustomCallback = {this, &VoteRoleItemPrefab::OnClickSelectBtn};
  SetText(roleName, data->table->Name);
  SetText(count, "Guild_FlowerCount", data->votes);
  SetObjActive(selected, data->index == data->selectIndex);
}

void ActivityVoteSelectPage::CpnAwake() {
  Global<CardsAndVotes>().ActivityVoteInfo.Changed.Add(Owner(*this), [this](auto&) {
    if (curtable) UpdatePage();
  });
}

void ActivityVoteSelectPage::SetData(Row<DRActivityVote> table, Row<DRActivityList> activity) {
  curtable = table;
  activityTable = activity;
  if (!table || !activity) return Hide();
  ChannelLogic::SendShuShuPageEvent("12-3");
  Show();
  SetObjActive(picker, false);
  SetObjActive(windom, false);
  const VoteRound round = Round();
  countdown->Stop();
  SetObjActive(countdown, round.Running(CurTime()));
  if (round.Running(CurTime()))
    countdown->SetCountDown(round.end, {this, &ActivityVoteSelectPage::OnRoundEnd});
  selectIndex = -1;
  SelectRole(0);
}

VoteRound ActivityVoteSelectPage::Round() const {
  return {*curtable, *Global<CardsAndVotes>().ActivityVoteInfo};
}

int32_t ActivityVoteSelectPage::SelectedHero() const {
  return selectIndex < std::ssize(curtable->RoleId) ? curtable->RoleId[size_t(selectIndex)] : 0;
}

void ActivityVoteSelectPage::SelectRole(int32_t index) {
  if (index == selectIndex) return;
  selectIndex = index;
  Spawn(portrait->LoadRolePortraitASync(Load<DRRole>(SelectedHero())));
  UpdatePage();
}

void ActivityVoteSelectPage::UpdatePage() {
  const VoteRound round = Round();
  SetText(title, curtable->Name);
  itemInfo->SetData(curtable->VoteItem);
  SetText(btnTxt, "Vote");
  SetObjActive(btnTxt, true);
  SetObjActive(awardObj, false);
  SetObjActive(voteBtn, true);
  SetObjActive(endObj, CurTime() >= round.end);
  if (CurTime() >= round.end) ShowResult(round);
  UpdateItemlist();
}

void ActivityVoteSelectPage::ShowResult(const VoteRound& round) {
  const int32_t place = round.PlaceOf(SelectedHero());
  SetObjActive(firstObj, place == 1);
  SetObjActive(rankTxt, place != 1);
  SetText(rankTxt, "Activity_VotePlace", place);
  SetText(totalTxt, "Vote_Statistic", place > 0 ? round.ranking[size_t(place) - 1].second : 0);

  const bool prize = round.HasPrize(CurTime());
  SetText(btnTxt, "Guild_Ended");
  SetObjActive(btnTxt, !prize);
  SetObjActive(awardObj, prize);
  SetObjActive(voteBtn, prize && place == 1);
  if (round.prize.empty()) return;
  SetItemIcon(awardIcon, round.prize.Last().first);
  SetTextEx(awardNum, std::to_string(round.prize.Last().second));
}

void ActivityVoteSelectPage::UpdateItemlist() {
  const VoteRound round = Round();
  std::vector<VoteRoleItemModel> heroes;
  for (const int32_t hero : curtable->RoleId)
    heroes.push_back({Load<DRRole>(hero),
                      round.own.Get(hero),
                      int32_t(heroes.size()),
                      selectIndex,
                      {this, &ActivityVoteSelectPage::SelectRole}});
  itemlist->SetItems(std::move(heroes));
}

// The totals that are held date from before the end.
Task<> ActivityVoteSelectPage::OnRoundEnd() {
  SetObjActive(countdown, false);
  SetObjActive(picker, false);
  co_await Global<CardsAndVotes>().ReqActivityVoteInfo(activityTable->Id, false);
  UpdatePage();
}

Task<> ActivityVoteSelectPage::OnClickVoteBtn() {
  if (!curtable) co_return;
  const VoteRound round = Round();
  if (round.Running(CurTime())) co_return OpenPicker();
  if (CurTime() >= round.end) co_await ClaimPrize(round);
}

void ActivityVoteSelectPage::OpenPicker() {
  using Const::TableDefine::CurrencyType;
  const Action<> leave{this, CloseFestival};
  if (!Global<Wallet>().IsEnoughCurrency(CurrencyType::Item, 1, curtable->VoteItem, leave))
    return OpenUITips("Tips_ItemCountNotEnough", true);
  if (SelectedHero() == 0) return;
  picker->SetVoteData(activityTable, SelectedHero(), curtable->Id,
                      {this, &ActivityVoteSelectPage::UpdateItemlist});
}

Task<> ActivityVoteSelectPage::ClaimPrize(VoteRound round) {
  if (!round.HasPrize(CurTime())) co_return OpenUITips("Tips_ActivityEnd", true);
  std::string award;
  for (const auto& [item, count] : round.prize) award = std::to_string(item) + "," + std::to_string(count);
  const bool paid = co_await Global<CardsAndVotes>().ReqVoteActivityReward(activityTable->Id, curtable->Id,
                                                                           round.Winner(), award);
  if (paid) UpdatePage();
}
