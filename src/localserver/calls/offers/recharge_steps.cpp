// Rewards for the money paid on a day: the streak of three days, which begins when its function opens, and
// the newcomers' steps, which count the days on which a group's amount was paid.
#include <cmath>

#include "activity.pb.h"
#include "consts.pb.h"
#include "data/offers/recharge_rewards.h"
#include "localserver/checks.h"
#include "localserver/functions.h"
#include "localserver/limits.h"
#include "localserver/store.h"
#include "localserver/wallet.h"
#include "tables/activity_tables.h"
#include "tables/gift_pack_tables.h"
#include "util/time_help.h"

namespace localserver {
namespace {

using namespace proto::activity;
using Utils::Table::LoadAll;
using Utils::TimeHelp::day;

// Sums are kept in cents, so that they meet a condition such as 4.99 exactly.
struct DailyPayments {
  int32_t firstDay = 0;  // of the streak; 0: not begun. Days count from 1970
  IntMap cents;          // by day
  DESCRIBE(firstDay, cents)
};

int32_t Today(const CallContext& call) { return int32_t(call.now / day); }
int32_t Cents(float dollars) { return int32_t(std::lround(double(dollars) * 100)); }

Counter StreakClaim(int32_t id) { return {"CoiledRecharge", id}; }
Counter NewbieClaim(int32_t id) { return {"NewbieRecharge", id}; }

int32_t DateOf(const DRCoiledRecharge& step, const DailyPayments& payments) {
  return payments.firstDay + step.GroupSort - 1;
}

bool Reached(const DRCoiledRecharge& step, const DailyPayments& payments) {
  return payments.cents.Get(DateOf(step, payments)) >= Cents(step.Condition);
}

CoiledRechargeList Streak(CallContext& call) {
  const auto& payments = call.player.Get<DailyPayments>();
  CoiledRechargeList streak;
  if (payments.firstDay == 0) return streak;
  for (const DRCoiledRecharge& step : LoadAll<DRCoiledRecharge>()) {
    const int32_t date = DateOf(step, payments);
    auto& group = (*streak.mutable_list())[step.GroupSort];
    group.set_recharge(float(payments.cents.Get(date) / 100.0));
    auto& unit = (*group.mutable_coiled())[step.Id];
    unit.set_id(step.Id);
    unit.set_start_time(date * day);
    unit.set_end_time((date + 1) * day);
    if (TimesUsed(call, StreakClaim(step.Id)) > 0)
      unit.set_state(RechargeStep::kTaken);
    else if (Reached(step, payments))
      unit.set_state(RechargeStep::kReached);
  }
  return streak;
}

// A streak whose function closes begins anew when it opens again, unless the player has paid for a step.
void BeginWhenOpen(CallContext& call) {
  const bool open = HasOpened(call, Const::TableDefine::Function::CoiledRecharge);
  const auto& payments = call.player.Get<DailyPayments>();
  if (open == (payments.firstDay > 0)) return;
  const auto reached = [&](const DRCoiledRecharge& step) { return Reached(step, payments); };
  if (!open && std::ranges::any_of(LoadAll<DRCoiledRecharge>(), reached)) return;
  call.player.Change<DailyPayments>().firstDay = open ? Today(call) : 0;
  PushRecord(call, proto::consts::CoiledRecharge, Streak(call));
}

// A step that was reached can also be claimed after its day.
std::string StreakAction(CallContext& call) {
  BeginWhenOpen(call);
  const auto request = call.Read<ReqCoiledRecharge>();
  Require(request.action() == GET || request.action() == REWARD);
  if (request.action() == REWARD) {
    const auto& step = RowOf<DRCoiledRecharge>(request.extra());
    const CoiledRechargeList streak = Streak(call);
    const auto* group = Find(streak.list(), step.GroupSort);
    Require(group && group->coiled().at(step.Id).state() != RechargeStep::kOpen, errors::PreNotFinish);
    ClaimOnce(call, StreakClaim(step.Id));
    GrantAward(call, step.Reward, "CR_RechargeThreeDay");
  }
  RspCoiledRecharge answer;
  *answer.mutable_info() = Streak(call);
  return ToJson(answer);
}

// The step after the last one reached is open, unless today has counted already; the later ones are locked.
NewbieRechargeInfo NewbieSteps(CallContext& call) {
  const IntMap& cents = call.player.Get<DailyPayments>().cents;
  NewbieRechargeInfo info;
  info.set_amout(cents.Get(Today(call)) / 100);
  for (const DRNewbierecharge& step : LoadAll<DRNewbierecharge>()) {
    int32_t days = 0;
    for (auto& [date, paid] : cents) days += paid >= Cents(step.Condition);
    if (days >= step.Priority)
      (*info.mutable_data())[step.Id] =
          TimesUsed(call, NewbieClaim(step.Id)) > 0 ? RechargeStep::kTaken : RechargeStep::kReached;
    else if (days + 1 == step.Priority && cents.Get(Today(call)) < Cents(step.Condition))
      (*info.mutable_data())[step.Id] = RechargeStep::kOpen;
  }
  return info;
}

std::string ShowNewbieSteps(CallContext& call) { return ToJson(NewbieSteps(call)); }

std::string ClaimNewbieStep(CallContext& call) {
  const auto& step = RowOf<DRNewbierecharge>(PayloadNumber(call));
  const NewbieRechargeInfo info = NewbieSteps(call);
  const auto* state = Find(info.data(), step.Id);
  Require(state && *state != RechargeStep::kOpen, errors::PreNotFinish);
  ClaimOnce(call, NewbieClaim(step.Id));
  GrantAward(call, step.Reward, "NewbieRecharge");
  return ShowNewbieSteps(call);
}

// A first day that has not come yet was counted by a wrong clock. What was paid since then counts today.
void Begin(CallContext& call) {
  if (call.player.Get<DailyPayments>().firstDay <= Today(call)) return;
  auto& payments = call.player.Change<DailyPayments>();
  payments.firstDay = Today(call);
  for (const auto& [date, paid] : std::exchange(payments.cents, {}))
    payments.cents.Add(std::min(date, Today(call)), paid);
}

void Paid(CallContext& call, float dollars) {
  BeginWhenOpen(call);
  call.player.Change<DailyPayments>().cents.Add(int32_t(OrderTime(call) / day), Cents(dollars));
  PushRecord(call, proto::consts::CoiledRecharge, Streak(call));
}

void AfterProgress(CallContext& call, TaskProgressStep) { BeginWhenOpen(call); }

constexpr CallRow kCalls[] = {
    {"rpc_coiled_recharge", StreakAction},
    {"rpc_newbie_recharge", ShowNewbieSteps},
    {"rpc_newbie_recharge_award", ClaimNewbieStep},
};
constexpr CallRow kAfterPurchase[] = {{"NewbieRechargeInfo", ShowNewbieSteps}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .begin = Begin, .count = AfterProgress, .paid = Paid,
             .after_purchase = kAfterPurchase);

}  // namespace localserver
