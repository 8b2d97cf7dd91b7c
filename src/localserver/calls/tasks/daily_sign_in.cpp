// The daily sign-in: a reward for each day of a cycle, and boxes for the total of days. The client shows the
// rewards itself.
#include "data/tasks/sign_ins.h"
#include "localserver/checks.h"
#include "localserver/limits.h"
#include "localserver/records.h"
#include "localserver/wallet.h"
#include "tables/seven_day_tables.h"
#include "user.pb.h"

namespace localserver {
namespace {

using proto::user::SignInAward;

std::string SignIn(CallContext& call) {
  auto& record = call.player.Change<SignInAward>();
  Require(!InThisPeriod(call, Period::day, record.sign_time()), errors::AlreadySign);
  // seven_day holds the last day signed in the current cycle, 0 before the first. It advances per
  // sign-in, so a missed date does not skip a reward.
  const auto today = NextSignInDay(record.seven_day());
  Require(bool(today), errors::ConfigError);
  // If the day after today's is not a greater one, the cycle has wrapped. In a cycle of days 1 to
  // 7, day 7 is followed by 1, so 0 is stored and the next sign-in starts over.
  const bool last = NextSignInDay(today->Days)->Days <= today->Days;
  record.set_seven_day(last ? 0 : today->Days);
  record.set_count_day(record.count_day() + 1);
  record.set_sign_time(call.now);
  Grant(call, today->Reward, "SignIn");
  return ToJson(record);
}

std::string OpenBox(CallContext& call) {
  auto& record = call.player.Change<SignInAward>();
  // award_day is the total up to which boxes were opened. It moves on by one box at a time, so a
  // player who is two boxes behind opens them in two calls.
  Require(record.count_day() >= record.award_day() + kSignInBoxDays, errors::PreNotFinish);
  const auto box = NextSignInBox(record.award_day());
  Require(bool(box), errors::ConfigError);
  record.set_award_day(record.award_day() + kSignInBoxDays);
  Grant(call, box->Reward, "SignInTotal");
  return ToJson(record);
}

constexpr CallRow kCalls[] = {{"rpc_sign_in_seven", SignIn}, {"rpc_sign_in_award", OpenBox}};
constexpr StorageRow kStorage[] = {{"user", ListRecord<SignInAward>}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .storage = kStorage);

}  // namespace localserver
