// The vote page of a festival: the list of its rounds, which lead to the round page.
#include "activity.pb.h"
#include "tables/activity_tables.h"
#include "ui/screens/activities/festival_activity_base.h"
#include "ui/screens/activities/festival_helpers.h"
#include "ui/screens/activities/vote_round_page.h"

using Utils::TimeHelp::CurTime;

struct ActivityVoteItemModel {
  Row<DRActivityVote> vote{};
  Action<Row<DRActivityVote>> EntryVote;
};

class ActivityVoteItemPrefab : public OSAItem<ActivityVoteItemModel> {
 public:
  void UpdateViews() override;
  void OnClickEntryBtn() { data->EntryVote(data->vote); }

  Ref<Label> nameLabel, stateLabel, dateLabel;
  Ref<Image> icon, stateImg;
  Ref<Object> entryBtn, reddot;
  std::vector<Sprite> stateSprites;  // not begun, running, ended
  DESCRIBE(nameLabel, stateLabel, dateLabel, icon, stateImg, entryBtn, reddot, stateSprites)
  ACTIONS(OnClickEntryBtn)
};
CELL(ActivityVoteItemModel, ActivityVoteItemPrefab);

class ActivityVote : public FestivalActivityBase {
 public:
  void Show() override;
  void CloseSelectPage();

  Ref<OSAListAdapter> itemlist;
  Ref<ActivityVoteSelectPage> selectPage;
  Ref<Object> normalObj;  // holds the list of rounds
  DESCRIBE_MORE(FestivalActivityBase, itemlist, selectPage, normalObj)
  ACTIONS_MORE(FestivalActivityBase, CloseSelectPage)

 private:
  Task<> InitInfo(bool overlay);
  void UpdateItemlist();
  Task<> EntryVote(Row<DRActivityVote> vote);

  int64_t loaded_at_ = 0;
};
REGISTER(ActivityVote);

namespace {

constexpr const char* kStateKeys[] = {"Guild_NotBegin", "Guild_OnGoing", "Guild_Ended"};

VoteRound RoundOf(const DRActivityVote& vote) { return {vote, *Global<CardsAndVotes>().ActivityVoteInfo}; }

}  // namespace

void ActivityVoteItemPrefab::UpdateViews() {
  const VoteRound round = RoundOf(*data->vote);
  const int state = int(CurTime() >= round.begin) + int(CurTime() >= round.end);
  SetText(nameLabel, data->vote->Name);
  SetPicture(*icon, *data->vote, "Icon");
  SetText(stateLabel, kStateKeys[state]);
  SetPicture(*stateImg, stateSprites, state);
  SetTextEx(dateLabel, DateRangeText(round.begin, round.end));
  SetObjActive(entryBtn, CurTime() >= round.begin);
  SetObjActive(reddot, round.HasPrize(CurTime()));
}

// The host also shows the page on display anew, at midnight: then an open round stays open.
void ActivityVote::Show() {
  const bool entered = !object().Active();
  FestivalActivityBase::Show();
  Spawn(InitInfo(false));
  if (entered) CloseSelectPage();
}

void ActivityVote::CloseSelectPage() {
  selectPage->Hide();
  normalObj->SetActive(true);
  UpdateItemlist();
}

Task<> ActivityVote::InitInfo(bool overlay) {
  if (!activityTable) co_return;
  const int64_t asked = CurTime();
  const bool loaded = co_await Global<CardsAndVotes>().ReqActivityVoteInfo(activityTable->Id, overlay);
  if (!loaded) co_return;
  loaded_at_ = asked;
  UpdateItemlist();
}

void ActivityVote::UpdateItemlist() {
  if (!activityTable) return;
  std::vector<ActivityVoteItemModel> rounds;
  for (const DRActivityVote* vote : Utils::Table::Group(&DRActivityVote::Group, activityTable->RelatId))
    rounds.push_back({vote, {this, &ActivityVote::EntryVote}});
  itemlist->SetItems(std::move(rounds));
}

Task<> ActivityVote::EntryVote(Row<DRActivityVote> vote) {
  const VoteRound round = RoundOf(*vote);
  if (CurTime() < round.begin) co_return;
  if (loaded_at_ < round.end && round.end <= CurTime()) co_await InitInfo(true);  // for the final totals
  selectPage->SetData(vote, activityTable);
  normalObj->SetActive(false);
}
