// The card board of a festival. A card is drawn from the row's pool when it is turned; once all are turned,
// the board may be reset. The number of cards turned counts on through all boards of a run.
#include "activity.pb.h"
#include "data/activities/cards_and_votes.h"
#include "data/shop/draw_pools.h"
#include "localserver/calls/activities/run_records.h"
#include "localserver/claims.h"
#include "localserver/records.h"
#include "localserver/schedule.h"
#include "tables/activity_shop_tables.h"
#include "tables/activity_tables.h"

namespace localserver {
namespace {

using namespace proto::activity;

constexpr auto kKind = Const::TableDefine::FestivalActivityType::TurnCard;

// The first cost that the player can pay.
void PayForCard(CallContext& call, const DRActivityGacha& draw) {
  for (const auto& [item, count] : draw.Cost)
    if (Owned(call, item) >= count) return Spend(call, {{item, count}}, "LuckyCard");
  throw Refusal(errors::CostNotEnough);
}

void Turn(CallContext& call, const DRActivityGacha& draw, ActivityCardData& board, int32_t position) {
  Require(position >= 0 && position < draw.DropTimes);
  Require(!board.round_rewards().contains(position), errors::AlreadyRecieved);
  PayForCard(call, draw);
  const auto prize = DrawFrom(draw.Content, call.random);
  Require(prize.has_value(), errors::ConfigError);

  auto& face = *(*board.mutable_round_rewards())[position].mutable_items();
  for (const auto& [item, count] : GrantAward(call, {{prize->Item, prize->Count}}, "LuckyCard"))
    face[std::to_string(item)] = count;
  board.set_times(board.times() + 1);
  board.set_total_times(board.total_times() + 1);
  board.set_isend(board.times() >= draw.DropTimes);
}

void ClaimStep(CallContext& call, const DRActivityGacha& draw, ActivityCardData& board, int32_t times) {
  PayMilestone(call, CardLadder(draw, &board), times, "LuckyCardTimes");
  (*board.mutable_times_rewards())[times] = Received;
}

void Reset(CallContext&, const DRActivityGacha&, ActivityCardData& board, int32_t) {
  Require(board.isend(), errors::PreNotFinish);
  board.clear_round_rewards();
  board.clear_times();
  board.clear_isend();
}

// All three calls name an activity and a number, and answer with the board.
template <void (*act)(CallContext&, const DRActivityGacha&, ActivityCardData&, int32_t)>
std::string OnBoard(CallContext& call) {
  const auto request = call.Read<ActivityCardReq>();
  const ActivityRun run = RequireActivity(call, request.act_id(), kKind);
  ActivityCardData& board = EntryOfRun<ActivityCardDatas>(call, run);
  act(call, RowOf<DRActivityGacha>(run.row->RelatId, errors::ConfigError), board, request.extra());
  return AnswerOfRun<ActivityCardRes>(run, board);
}

void Ends(CallContext& call) {
  for (const ActivityRun& run : EndedRuns(call, kKind)) {
    const auto draw = Utils::Table::Load<DRActivityGacha>(run.row->RelatId);
    IntList steps;
    if (draw)
      for (const Milestone& step : CardLadder(*draw, nullptr)) steps.push_back(step.id);
    MailInstead(call, run.end, {{OnBoard<ClaimStep>, steps, "extra", ActivityMember(run)}});
  }
}

void NewDay(CallContext& call) {
  for (const ActivityRun& run : NewRuns(call, kKind)) EntryOfRun<ActivityCardDatas>(call, run).Clear();
}

constexpr CallRow kCalls[] = {
    {"rpc_activity_card_info", Record<ActivityCardDatas>},
    {"rpc_activity_card_gacha", OnBoard<Turn>},
    {"rpc_activity_card_timesreward", OnBoard<ClaimStep>},
    {"rpc_activity_card_reset", OnBoard<Reset>},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .ends = Ends, .new_day = NewDay);

}  // namespace localserver
