// The three passes that climb with the main levels, and those of activities, which climb by the day.
#include "activity.pb.h"
#include "localserver/calls/offers/pass_claim.h"
#include "localserver/claims.h"
#include "localserver/schedule.h"
#include "localserver/store.h"
#include "localserver/wallet.h"
#include "tables/activity_tables.h"
#include "tables/pass_tables.h"
#include "tables/shop_tables.h"
#include "user.pb.h"
#include "util/event_days.h"

namespace localserver {
namespace {

using namespace proto::activity;

// Runs passes whose steps are paid per gear, the free one or one of two that are bought. Level
// passes are open at all times, the others during a run of their activity. Act and the mail after
// a run both claim through Claim, so they share its checks. Sell adds a gear to a pass, Ends
// offers unclaimed steps for mail, and NewDay drops the old entry when a new run begins.
constexpr auto kActivityPass = Const::TableDefine::FestivalActivityType::BattlePass;
// Indexed by gear, so the order must stay free, T1, T2.
constexpr const char* kReasons[kPassGears] = {"FreeBattlePass", "T1BattlePass", "T2BattlePass"};

// Has an entry for every pass that is open.
BattlePassList Shown(CallContext& call) {
  // Works on a copy: looking up a missing type adds an empty entry to the answer and leaves the
  // player's record alone.
  BattlePassList passes = call.player.Get<BattlePassList>();
  for (int32_t type = 1; type <= kLevelPasses; ++type) (*passes.mutable_list())[type];
  for (const ActivityRun& run : RunningActivities(call, kActivityPass))
    (*passes.mutable_list())[run.row->RelatId];
  return passes;
}

PassUint& OpenPass(CallContext& call, int32_t type) {
  Require(IsLevelPass(type) || ActivityWindow(call, kActivityPass, type), errors::OutDate);
  return (*call.player.Change<BattlePassList>().mutable_list())[type];
}

bool Reached(CallContext& call, const DRBattlePass& step) {
  if (IsLevelPass(step.Type))
    return LevelReaches(call.player.Get<proto::user::LevelInfo>().level_now(), step);
  // value() relies on the activity having a window; Claim ensures this by calling OpenPass first
  // and by refusing steps of another type.
  const int64_t begin = ActivityWindow(call, kActivityPass, step.Type).value().begin;
  return Utils::TimeHelp::DayNumber(begin, call.now) >= step.UnlockDays;
}

void Claim(CallContext& call, const TextMap& extra) {
  const PassClaim claim(extra);
  const int32_t type = ParseNumber(extra.Get("type"));
  PassUint& pass = OpenPass(call, type);
  IntMap due;
  // Each step is marked before the next is checked, so a list such as 3,3 is refused at the second
  // 3. The reward is granted after the loop, so one refused step leaves the whole request without
  // any.
  for (const int32_t id : claim.steps) {
    const auto& step = RowOf<DRBattlePass>(id);
    Require(step.Type == type);
    RequireClaimable(pass, id, claim.gear, Reached(call, step));
    MarkClaimed(pass, id, claim.gear);
    AddGoods(due, PresentsOf(step, claim.gear));
  }
  GrantAward(call, due, kReasons[claim.gear]);
}

std::string Act(CallContext& call) {
  const auto request = call.Read<ReqBattlePass>();
  // A claim is answered with the passes as they stand afterwards, just like GET; other actions are
  // refused.
  if (request.action() == ONECLICK)
    Claim(call, ParseTexts(request.extra()));
  else
    Require(request.action() == GET);
  RspBattlePass answer;
  *answer.mutable_list() = Shown(call);
  return ToJson(answer);
}

// What a player has reached on an activity's pass and not claimed comes by mail once the run has ended.
void MailSteps(CallContext& call, const ActivityRun& run) {
  const auto claim = [](CallContext& in_time) {
    Claim(in_time, PayloadTexts(in_time));
    return std::string();
  };
  const int32_t type = run.row->RelatId;
  // All steps of the pass are listed, reached or not; sorting them out is left to the checks in
  // Claim.
  const IntList steps = IdsOf(Utils::Table::Group(&DRBattlePass::Type, type));
  // A claim names a single gear, so each gear needs its own.
  for (int32_t gear = 0; gear < kPassGears; ++gear)
    MailInstead(call, run.end,
                {{claim, steps, "id", {{"type", std::to_string(type)}, {"gear", std::to_string(gear)}}}});
}

bool Sell(CallContext& call, const DRShop& row) {
  const auto step = Utils::Table::FindItem<DRBattlePass>(
      [&](const DRBattlePass& each) { return each.T1ShopId == row.Id || each.T2ShopId == row.Id; });
  if (!step) return false;
  // Looked up by OrderTime and not by call.now, so what counts is the run to which the order
  // belongs.
  const auto runs = RunsAt(kActivityPass, OrderTime(call));
  const auto run =
      std::ranges::find(runs, step->Type, [](const ActivityRun& each) { return each.row->RelatId; });
  Require(IsLevelPass(step->Type) || run != runs.end(), errors::OutDate);
  // The product matched one of the step's two shop ids, so if it is not T1 it must be T2.
  const int32_t gear = step->T1ShopId == row.Id ? Gear::T1 : Gear::T2;
  PassUint& pass = (*call.player.Change<BattlePassList>().mutable_list())[step->Type];
  Require(!OwnsGear(pass, gear), errors::AlreadyBought);
  MarkBought(pass, gear);
  // Ends may have dealt with this run before the gear was owned. Asking again here covers a
  // purchase that is handled after the run's end.
  if (run != runs.end()) MailSteps(call, *run);
  return true;
}

void Ends(CallContext& call) {
  for (const ActivityRun& run : EndedRuns(call, kActivityPass))
    if (CanEnter(call, *run.row)) MailSteps(call, run);  // else he has climbed it without knowing
}

// Each run of an activity has a fresh pass.
void NewDay(CallContext& call) {
  // Claims and bought gears are in the same entry and go together. No empty entry has to be put
  // back, as Shown and OpenPass make one when needed.
  for (const ActivityRun& run : NewRuns(call, kActivityPass))
    call.player.Change<BattlePassList>().mutable_list()->erase(run.row->RelatId);
}

constexpr CallRow kCalls[] = {{"rpc_battle_pass", Act}};
constexpr CallRow kAfterPurchase[] = {
    {"BattlePassList", [](CallContext& call) { return ToJson(Shown(call)); }}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .ends = Ends, .new_day = NewDay, .sell = Sell,
             .after_purchase = kAfterPurchase);

}  // namespace localserver
