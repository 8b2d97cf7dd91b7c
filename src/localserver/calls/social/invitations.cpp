// Rewards for the players who were recruited this week.
#include "data/social/invitations.h"

#include "consts.pb.h"
#include "localserver/calls/social/recruits.h"
#include "localserver/checks.h"
#include "localserver/limits.h"
#include "localserver/mail.h"
#include "localserver/wallet.h"
#include "sdk.pb.h"
#include "tables/game_center_tables.h"
#include "util/time_help.h"

namespace localserver {
namespace {

Counter ClaimOf(const DRInvite& tier) { return {"WeeklyInvite", tier.Id, Period::week}; }

// The client expects a tier for each invitation, so those beyond the last tier do not count.
proto::sdk::Invite ThisWeek(CallContext& call) {
  const auto& tiers = Utils::Table::Group(&DRInvite::type, kWeeklyInvite);
  const auto recruited = std::ranges::count_if(RecruitsOf(call), [&](const Recruit& recruit) {
    return InThisPeriod(call, Period::week, recruit.info.create_time());
  });
  proto::sdk::Invite invite;
  invite.set_invite_count(int32_t(std::min(recruited, std::ssize(tiers))));
  for (const DRInvite* tier : tiers)
    if (TimesUsed(call, ClaimOf(*tier)) > 0) invite.add_week_received(std::to_string(tier->Id));
  return invite;
}

std::string Show(CallContext& call) { return ToJson(ThisWeek(call)); }

std::string ClaimTier(CallContext& call) {
  const auto& tier = RowOf<DRInvite>(PayloadNumber(call));
  Require(tier.type == kWeeklyInvite);
  Require(ThisWeek(call).invite_count() >= tier.count, errors::PreNotFinish);
  ClaimOnce(call, ClaimOf(tier));
  GrantAward(call, tier.Item, "Invite");
  return Show(call);
}

void Ends(CallContext& call) {
  const int64_t end = Utils::TimeHelp::PeriodEnd(Period::week, call.last_day_end - 1);
  MailInstead(call, end, {{ClaimTier, IdsOf(Utils::Table::Group(&DRInvite::type, kWeeklyInvite))}});
}

void NewDay(CallContext& call) {
  if (call.player.Get<RecruitState>().code_time > 0) call.Push(proto::consts::InviteData, Show(call));
}

constexpr CallRow kCalls[] = {
    {"rpc_invite_data", Show},
    {"rpc_invite_week_received", ClaimTier},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .ends = Ends, .new_day = NewDay);

}  // namespace localserver
