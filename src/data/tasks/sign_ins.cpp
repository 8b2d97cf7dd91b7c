/*
 * Works out which day and which box a returning player may claim, and runs the claim of a day. The
 * rules are read from the tables and the SignInAward record: sign_time and seven_day decide the
 * day, count_day and award_day the box. The two requests replace that record, so what is due has
 * to be asked again after a claim.
 */
#include "data/tasks/sign_ins.h"

#include "data/core/ask_into.h"
#include "data/player/analytics_events.h"
#include "data/player/red_dots.h"
#include "data/player/rewards.h"
#include "platform/analytics.h"
#include "tables/seven_day_tables.h"
#include "user.pb.h"
#include "util/time_help.h"

using Utils::Table::Load;

namespace {

// Days that the track of boxes lasts before it repeats.
int32_t CycleLength() {
  // Relies on the last row having the largest Require.
  const auto& boxes = Utils::Table::LoadAll<DRSignInCumulative>();
  return boxes.empty() ? 0 : boxes.back().Require;
}

}  // namespace

// An update may have shortened the cycle, or left a day out.
Row<DRSignInAward> NextSignInDay(int32_t claimed) {
  // Takes the first day above the count, so the group must be sorted by day. With days 1 to 7, a
  // count of 3 gives day 4, and 7 finds none and wraps to day 1.
  const auto& days = Utils::Table::Group(&DRSignInAward::Group, kSignInGroup);
  for (const DRSignInAward* day : days)
    if (day->Days > claimed) return day;
  return days.empty() ? nullptr : days.front();
}

// A box's id is its day within the cycle.
Row<DRSignInCumulative> NextSignInBox(int32_t awardDay) {
  const int32_t cycle = CycleLength();
  if (cycle < 1) return {};
  // In a cycle of 10, award day 4 leads to box 6, and 10 leads to 12 % 10 = 2. Award day 8 gives
  // 10 % 10 = 0, which stands for the last box.
  const int32_t day = (awardDay + kSignInBoxDays) % cycle;
  return Load<DRSignInCumulative>(day == 0 ? Utils::Table::LoadAll<DRSignInCumulative>().back().Id : day);
}

Task<bool> SignIns::PrcSignInSeven() { return AskInto({"rpc_sign_in_seven", "", true}, SignInAward); }

Task<bool> SignIns::PrcSignInAward() { return AskInto({"rpc_sign_in_award", "", true}, SignInAward); }

Task<bool> SignIns::ClaimSignIn(Row<DRSignInAward> day) {
  const auto due = DueDay();
  // Checked before the call, because the request names no day: the server would claim the due one
  // whichever cell was tapped.
  if (!day || !due || day->Id != due->Id) co_return false;
  const bool claimed = co_await PrcSignInSeven();
  if (!claimed) co_return false;
  ChannelLogic::SendShuShuEvent("signin",
                                {{"signin_type", "七日签到"}, {"signin_day", std::to_string(day->Days)}});
  Participate(Participation::SignIn);
  // The reward comes from the row passed in; DueDay already gives another answer here.
  Global<Rewards>().ShowUIAward(day->Reward);
  UpdateRedHot(RedDotType::SignIn);
  co_return true;
}

std::vector<Row<DRSignInAward>> SignIns::Days() {
  std::vector<Row<DRSignInAward>> days;
  for (const DRSignInAward* day : Utils::Table::Group(&DRSignInAward::Group, kSignInGroup))
    days.push_back(Load<DRSignInAward>(day->Id));
  return days;
}

Row<DRSignInAward> SignIns::DueDay() const {
  // One claim a day: a sign_time of today leaves nothing due.
  if (!Utils::TimeHelp::AnotherDay(SignInAward->sign_time())) return {};
  return NextSignInDay(SignInAward->seven_day());
}

// A cycle that was completed today starts anew only tomorrow.
bool SignIns::IsReceived(const DRSignInAward& day) const {
  // With 3 claimed, day 4 is due and days 1 to 3 are received. After a full cycle day 1 is due, so
  // none are.
  if (const auto due = DueDay()) return day.Days < due->Days;
  // Nothing is due, so today's claim is included. A count of 0 at this point means that the cycle
  // has just been completed, and each day shows as received.
  return SignInAward->seven_day() < 1 || day.Days <= SignInAward->seven_day();
}

bool SignIns::IsSignIn() const {
  // After the box of day 4 the next one needs a count of 6.
  return Utils::TimeHelp::AnotherDay(SignInAward->sign_time()) ||
         SignInAward->count_day() >= SignInAward->award_day() + kSignInBoxDays;
}

std::vector<const DRSignInCumulative*> SignIns::GetCumulativeGroup() const {
  const auto next = NextSignInBox(SignInAward->award_day());
  // Without a next box the default group is shown.
  const auto& group = Utils::Table::Group(&DRSignInCumulative::Group, next ? next->Group : kSignInGroup);
  return {group.begin(), group.end()};
}

std::vector<Milestone> SignIns::CumulativeLadder() const {
  const int32_t cycle = CycleLength(), claimed = SignInAward->award_day();
  // The integer division finds the start of the round: with a cycle of 10 and 14 claimed it is 10,
  // so the box for day 6 lies at 16. At exactly 10 the new round is already shown, with its boxes
  // unclaimed.
  const int32_t cycleStart = cycle > 0 ? claimed / cycle * cycle : 0;
  std::vector<Milestone> ladder;
  for (const DRSignInCumulative* box : GetCumulativeGroup()) {
    const int32_t day = cycleStart + box->Require;
    ladder.push_back({box->Id, float(day), float(SignInAward->count_day()), claimed >= day, box->Reward});
  }
  return ladder;
}
