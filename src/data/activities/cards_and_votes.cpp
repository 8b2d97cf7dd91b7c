/*
 * Runs the card board and the hero vote against the server and derives what their screens show.
 * Each card operation sends its request through AskBoard and stores the returned board in
 * ActivityCardInfo, from which Board serves it by activity id. Vote answers go into
 * ActivityVoteInfo, and a VoteRound is built from a table row and such an answer. The red dot is
 * refreshed after the data is stored, and vote analytics are sent only after a success.
 */
#include "data/activities/cards_and_votes.h"

#include "activity.pb.h"
#include "data/activities/activities.h"
#include "data/core/ask_into.h"
#include "data/core/loads.h"
#include "data/player/analytics_events.h"
#include "data/player/price.h"
#include "data/player/red_dots.h"
#include "protocol/int_map.h"
#include "tables/activity_shop_tables.h"
#include "tables/activity_tables.h"
#include "tables/parts.h"
#include "tables/saturate.h"
#include "util/collections.h"

using namespace proto::activity;

namespace {

// `extra` depends on the call: the card's position for a turn, the step's number of cards for a
// ladder reward, 0 for a reset.
Task<std::optional<ActivityCardRes>> AskBoard(const char* call, int32_t actId, int32_t extra) {
  ActivityCardReq request;
  request.set_act_id(actId);
  request.set_extra(extra);
  return Ask<ActivityCardRes>({call, request, true});
}

ActivityVoteReq VoteRequest(int32_t actId, int32_t id) {
  ActivityVoteReq request;
  request.set_act_id(actId);
  request.set_id(id);
  return request;
}

}  // namespace

std::vector<Milestone> CardLadder(const DRActivityGacha& draw, const ActivityCardData* board) {
  std::vector<Milestone> ladder;
  for (const auto& [times, award] : ReadParts<ItemCount>(draw, &DRActivityGacha::CardsPrize)) {
    // The number of cards serves as both the step's id and its goal, so times_rewards() is
    // searched by it. Without a board the progress is 0 and nothing is claimed.
    ladder.push_back({times, float(times), board ? float(board->total_times()) : 0,
                      board && board->times_rewards().contains(times), IntMap{{award.Item, award.Count}}});
  }
  return ladder;
}

bool CanPayForCard(const DRActivityGacha& draw) {
  return std::ranges::any_of(draw.Cost, [](auto& price) { return CanPay({{price.first, price.second}}); });
}

VoteRound::VoteRound(const DRActivityVote& row, const ActivityVoteRes& answer) {
  const auto* time = Find(answer.round_time(), row.Id);
  // The server's times for the round win over the table's, which serve only when the answer has
  // none.
  begin = time ? time->begin_time() : row.VoteTime;
  end = time ? time->end_time() : row.ClearTime;

  const auto* all = Find(answer.global_data().round_datas(), row.Id);
  const IntMap totals = all ? ToIntMap(all->vote_info()) : IntMap();
  // The table row decides who stands: votes for a hero outside RoleId are left out of the ranking.
  for (const int32_t hero : row.RoleId) ranking.emplace_back(hero, totals.Get(hero));
  // The negated count puts the most votes first. Totals of 5, 9 and 5 in table order rank the
  // second hero first, then the first, then the third.
  Utils::Collections::StableSort(ranking, [](const auto& entry) { return -entry.second; });

  if (const auto* record = Find(answer.data().round_datas(), row.Id)) {
    own = ToIntMap(record->vote_info());
    claimed = record->reward_status() != 0;
  }
  // Must come after the sort and after `own` is filled, since Winner() reads the front of the
  // ranking. At 10 of an item per vote, 3 votes for the winner make 30; the product is taken in 64
  // bits before Saturate narrows it. While the round runs this is the prize for the present
  // leader, so HasPrize also checks the end.
  for (const auto& [item, each] : row.WinningPrize)
    prize.Set(item, Saturate(int64_t(each) * own.Get(Winner())));
}

int32_t VoteRound::PlaceOf(int32_t hero) const {
  const auto found = std::ranges::find(ranking, hero, &std::pair<int32_t, int32_t>::first);
  return found == ranking.end() ? 0 : int32_t(found - ranking.begin()) + 1;
}

Shared<const ActivityCardData> CardsAndVotes::Board(int32_t actId) const {
  return ActivityCardInfo.Part(Find(ActivityCardInfo->data(), actId));
}

Task<bool> CardsAndVotes::RepTurnCardAward(int32_t actId, int32_t position) {
  const auto answer = co_await AskBoard("rpc_activity_card_gacha", actId, position);
  if (!answer) co_return false;
  const bool stored = StoreEntry(ActivityCardInfo, *answer);
  // The turned card is looked up in the answer itself, so it is reported whether or not the store
  // succeeded.
  if (const auto* card = Find(answer->data().round_rewards(), position))
    MDEvent_ActivityLuckyCardGacha(*card);
  UpdateRedHot(RedDotType::FestivalActivity);
  co_return stored;
}

Task<bool> CardsAndVotes::RepTurnCardTimesAward(int32_t actId, int32_t times) {
  const auto answer = co_await AskBoard("rpc_activity_card_timesreward", actId, times);
  if (!answer) co_return false;
  const bool stored = StoreEntry(ActivityCardInfo, *answer);
  UpdateRedHot(RedDotType::FestivalActivity);
  co_return stored;
}

Task<bool> CardsAndVotes::RepResetTurnCardData(int32_t actId) {
  const auto answer = co_await AskBoard("rpc_activity_card_reset", actId, 0);
  if (!answer) co_return false;
  co_return StoreEntry(ActivityCardInfo, *answer);
}

// The vote's red dot reads the last answer, and nothing else re-checks it while the festival is open.
Task<bool> CardsAndVotes::AskVotes(const char* call, ActivityVoteReq request) {
  const bool answered = co_await AskInto({call, request, true}, ActivityVoteInfo);
  if (answered) UpdateRedHot(RedDotType::FestivalActivity);
  co_return answered;
}

Task<bool> CardsAndVotes::ReqActivityVoteInfo(int32_t actId, bool overlay) {
  // The vote id is 0 because this asks about the activity and not about one round. Unlike AskVotes
  // it goes through LoadInto, and the caller chooses the overlay.
  const bool answered =
      co_await LoadInto({"rpc_activity_vote_info", VoteRequest(actId, 0), overlay}, ActivityVoteInfo);
  if (answered) UpdateRedHot(RedDotType::FestivalActivity);
  co_return answered;
}

Task<bool> CardsAndVotes::ReqVoteActivity(ActivityVoteReq request) {
  // The request is passed as a copy because the analytics event below still reads it.
  const bool voted = co_await AskVotes("rpc_activity_vote", request);
  if (voted) MDEvent_ActivityVote_start({request.id(), request.target_id(), request.num()});
  co_return voted;
}

Task<bool> CardsAndVotes::ReqVoteActivityReward(int32_t actId, int32_t id, int32_t roleId,
                                                std::string award) {
  const bool paid = co_await AskVotes("rpc_activity_vote_reward", VoteRequest(actId, id));
  if (paid) MDEvent_ActivityVote_Finish({id, roleId, award});
  co_return paid;
}
