#pragma once
// What the guild handlers share: the player's guild, his rights in it, and its members. The server keeps only
// the guild that the player is in; all others are rows of the table NeighbourGuild.
#include "guild.pb.h"
#include "localserver/calls/guild/neighbours.h"
#include "localserver/checks.h"
#include "localserver/limits.h"

struct DRAssociationLv;

namespace localserver {

bool InGuild(CallContext& call);
// These refuse a player without a guild with NoGuild.
const proto::guild::GuildInfo& OwnGuild(CallContext& call);
proto::guild::GuildInfo& ChangeGuild(CallContext& call);
proto::guild::GuildInfo& LedGuild(CallContext& call);  // and other members than the leader with NotAllowed
const DRAssociationLv& GuildLevelRow(CallContext& call);
// Refuses an id that is no member's with IsNotGuildMember.
proto::guild::GuildMemberInfo& MemberOfGuild(CallContext& call, const std::string& id);

// A player who has left a guild today waits until tomorrow for the auction and the boss of the next.
bool IsNewcomer(CallContext& call);
void NoteLeaving(CallContext& call);

void AddReputation(CallContext& call, const std::string& memberId, int32_t points);  // the guild levels up

struct MemberVisit {
  const DRNeighbour* who;
  int64_t time;
  bool removed = false;  // from the guild, after this visit
};
// Of the other members in this day or week up to now, earliest first; what a member did before he joined is
// not the guild's. A visit still counts after the member has been removed, so that the guild's damage never
// falls and the auction's price never rises.
std::vector<MemberVisit> Visits(CallContext& call, Period period);
inline std::vector<MemberVisit> VisitsToday(CallContext& call) { return Visits(call, Period::day); }
void NoteRemoval(CallContext& call, const DRNeighbour& member);  // once for each of his visits this week

// A member's name, hero and gear: the player's from his records, a neighbour's from the table.
proto::guild::GuildMemberDetailInfo MemberDetail(CallContext& call,
                                                 const proto::guild::GuildMemberInfo& member);

// The messages that list members share these fields.
template <class Entry>
void SetMemberHero(Entry& entry, const proto::guild::GuildMemberDetailInfo& member) {
  entry.set_id(member.id());
  entry.set_name(member.name());
  entry.set_role_id(member.role_id());
  entry.set_role_skin(member.role_skin());
}

// The other files' parts in reading and leaving the guild.
void AddHallCounters(CallContext& call, proto::guild::GuildInfo& to);  // contributions and chests
void LetNeighboursTrade(CallContext& call);
void WithdrawOffer(CallContext& call);  // returns the shards of a standing offer
void PushOffers(CallContext& call);     // the other members', posted or withdrawn
void PushAuction(CallContext& call);
void PushBossDamage(CallContext& call);

}  // namespace localserver
