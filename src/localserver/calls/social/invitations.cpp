// Rewards for the players who were recruited this week.
#include "data/social/invitations.h"

#include "consts.pb.h"
#include "localserver/calls/social/recruits.h"
#include "localserver/claims.h"
#include "localserver/limits.h"
#include "sdk.pb.h"
#include "tables/game_center_tables.h"
#include "util/time_help.h"

namespace localserver {
namespace {

// Shows how many recruits joined this week and pays the tiers of the weekly ladder. ThisWeek works
// out both the count and the claimed tiers on every call, so no stored summary can go stale.
// ClaimTier pays against that state and then counts the claim. After the week, Ends has the same
// ClaimTier run for every tier, so that unclaimed rewards go out by mail.
Counter ClaimOf(const DRInvite& tier) { return {"WeeklyInvite", tier.Id, Period::week}; }

proto::sdk::Invite ThisWeek(CallContext& call) {
  proto::sdk::Invite invite;
  for (const auto& recruit : RecruitsOf(call))
    if (InThisPeriod(call, Period::week, recruit.create_time()))
      invite.set_invite_count(invite.invite_count() + 1);
  for (const DRInvite* tier : Utils::Table::Group(&DRInvite::type, kWeeklyInvite))
    if (TimesUsed(call, ClaimOf(*tier)) > 0) invite.add_week_received(std::to_string(tier->Id));
  return invite;
}

std::string Show(CallContext& call) { return ToJson(ThisWeek(call)); }

std::string ClaimTier(CallContext& call) {
  const auto& tier = RowOf<DRInvite>(PayloadNumber(call));
  PayMilestone(call, InviteLadder(ThisWeek(call)), tier.Id, "Invite");
  CountUse(call, ClaimOf(tier));
  return Show(call);
}

void Ends(CallContext& call) {
  // Stepping back by one finds a week that ends exactly at last_day_end; from that moment itself
  // the end of the following week would be found.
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
