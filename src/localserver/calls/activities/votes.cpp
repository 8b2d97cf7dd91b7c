// The vote of a festival. The table gives the rounds' times in the activity's first run; later runs shift
// them along. The other players' votes follow from the round's time alone, and are so close together that
// the player's own can decide.
#include "activity.pb.h"
#include "data/activities/cards_and_votes.h"
#include "localserver/calls/activities/run_records.h"
#include "localserver/checks.h"
#include "localserver/mail.h"
#include "localserver/schedule.h"
#include "localserver/wallet.h"
#include "tables/activity_tables.h"
#include "util/contains.h"

namespace localserver {
namespace {

using namespace proto::activity;

constexpr auto kKind = Const::TableDefine::FestivalActivityType::Vote;
constexpr int32_t kFewestVotes = 300, kMostVotes = 320;  // of all others for one hero, at a round's end

// A round keeps its distance from the activity's begin. If the table opens on day 0 with a round
// from day 2 to 5, the run that begins on day 28 has that round from day 30 to 33.
Window RoundWindow(const ActivityRun& run, const DRActivityVote& round) {
  const int64_t shift = run.begin - run.row->OpenTime;
  return {round.VoteTime + shift, round.ClearTime + shift};
}

// The seed depends on the round's begin and id alone, so every call draws the same final numbers,
// and they merely grow with the time passed: a hero drawn at 310 shows 155 at half time. The draws
// follow the order of RoleId, so a new order in the table gives the heroes other numbers.
void AddOthersVotes(const DRActivityVote& round, Window window, int64_t now, GlobalVoteRoundData& totals) {
  const float passed = Between(0, float(window.end - window.begin), float(now - window.begin));
  engine::Random others{uint64_t(window.begin + round.Id)};
  for (const int32_t hero : round.RoleId)
    (*totals.mutable_vote_info())[hero] += int32_t(float(others.Range(kFewestVotes, kMostVotes)) * passed);
}

// Reads the player's record without creating one, so looking at a vote changes nothing.
ActivityVoteRes Describe(CallContext& call, const ActivityRun& run, int32_t roundId) {
  ActivityVoteRes answer;
  answer.set_act_id(run.row->Id);
  answer.set_id(roundId);
  if (const auto* own = Find(call.player.Get<ActivityVoteDatas>().data(), run.row->Id))
    *answer.mutable_data() = *own;
  for (const DRActivityVote* round : Utils::Table::Group(&DRActivityVote::Group, run.row->RelatId)) {
    const Window window = RoundWindow(run, *round);
    auto& time = (*answer.mutable_round_time())[round->Id];
    time.set_begin_time(window.begin);
    time.set_end_time(window.end);
    auto& totals = (*answer.mutable_global_data()->mutable_round_datas())[round->Id];
    // His own votes are assigned and the others' are added to them. The other way round, the
    // assignment would wipe out the others' votes.
    if (const auto* own = Find(answer.data().round_datas(), round->Id))
      *totals.mutable_vote_info() = own->vote_info();
    AddOthersVotes(*round, window, call.now, totals);
  }
  return answer;
}

// Keeps a request from naming a round that belongs to another activity's group.
const DRActivityVote& RoundOf(const ActivityRun& run, int32_t id) {
  const auto& round = RowOf<DRActivityVote>(id);
  Require(round.Group == run.row->RelatId);
  return round;
}

// Creates the entries of the activity and of the round when they are missing, so it is called
// after the checks have passed.
ActivityVoteRoundData& OwnRecord(CallContext& call, const ActivityRun& run, const DRActivityVote& round) {
  auto& rounds = EntryOfRun<ActivityVoteDatas>(call, run);
  return (*rounds.mutable_round_datas())[round.Id];
}

// The login asks without naming an activity.
std::string ShowVotes(CallContext& call) {
  const int32_t named = call.Read<ActivityVoteReq>().act_id();
  if (named > 0) return ToJson(Describe(call, RequireActivity(call, named, kKind), 0));
  const auto running = RunningActivities(call, kKind);
  return running.empty() ? "{}" : ToJson(Describe(call, running.front(), 0));
}

std::string Vote(CallContext& call) {
  const auto request = call.Read<ActivityVoteReq>();
  const ActivityRun run = RequireActivity(call, request.act_id(), kKind);
  const DRActivityVote& round = RoundOf(run, request.id());
  // The round is judged by its window in this run, as Describe reports it, not by the times in the
  // table.
  Require(VoteRound(round, Describe(call, run, round.Id)).Running(call.now), errors::OutDate);
  Require(Contains(round.RoleId, request.target_id()));

  // Price and prize both go by the number of votes: five votes cost five of the item and pay
  // VotePrize five times.
  Spend(call, Times({{round.VoteItem, 1}}, request.num()), "ActivityVote");
  (*OwnRecord(call, run, round).mutable_vote_info())[request.target_id()] += request.num();
  if (!round.VotePrize.empty()) GrantAward(call, Times(round.VotePrize, request.num()), "ActivityVote");
  return ToJson(Describe(call, run, round.Id));
}

std::string ClaimPrize(CallContext& call) {
  const auto request = call.Read<ActivityVoteReq>();
  const ActivityRun run = RequireActivity(call, request.act_id(), kKind);
  const DRActivityVote& round = RoundOf(run, request.id());
  // Taken before the claim is recorded. The checks and the payment below use this one result, so
  // the new status does not affect the prize.
  const VoteRound result(round, Describe(call, run, round.Id));
  Require(call.now >= result.end, errors::PreNotFinish);
  Require(!result.claimed, errors::AlreadyRecieved);
  Require(result.HasPrize(call.now), errors::NoRewardFind);

  OwnRecord(call, run, round).set_reward_status(Received);
  GrantAward(call, result.prize, "ActivityVoteReward");
  return ToJson(Describe(call, run, round.Id));
}

void Ends(CallContext& call) {
  for (const ActivityRun& run : EndedRuns(call, kKind)) {
    const auto& rounds = Utils::Table::Group(&DRActivityVote::Group, run.row->RelatId);
    // All rounds are listed, including those he took no part in. ClaimPrize refuses a round that
    // has no prize for him.
    MailInstead(call, run.end, {{ClaimPrize, IdsOf(rounds), "id", ActivityMember(run)}});
  }
}

// The old votes stay until the next run begins, so the prizes of an ended run can still be worked
// out from them.
void NewDay(CallContext& call) { DropEndedRuns<ActivityVoteDatas>(call, kKind); }

constexpr CallRow kCalls[] = {
    {"rpc_activity_vote_info", ShowVotes},
    {"rpc_activity_vote", Vote},
    {"rpc_activity_vote_reward", ClaimPrize},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .ends = Ends, .new_day = NewDay);

}  // namespace localserver
