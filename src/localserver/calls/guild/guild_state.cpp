/*
 * Answers who belongs to the player's guild, what the members did and how they look, for the other
 * guild calls to build on. The player's guild is one stored record, while its other members come
 * from the neighbour table, so their visits are worked out and not stored. Access is layered:
 * OwnGuild() refuses a player without a guild, ChangeGuild() goes through it, and the lookup of a
 * member goes through that. Two kinds of counters remember the player's own leaving and the
 * removal of members, and IsNewcomer() and Visits() read them back.
 */
#include "localserver/calls/guild/guild_state.h"

#include "data/equipment/equip_rules.h"
#include "data/guild/guild_rules.h"
#include "data/player/server_storage.h"
#include "framework/constants.h"
#include "localserver/heroes.h"
#include "localserver/limits.h"
#include "localserver/mail.h"
#include "localserver/storage.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "tables/guild_banner_tables.h"
#include "tables/item_tables.h"
#include "util/collections.h"

namespace localserver {
namespace {

using namespace proto::guild;
using proto::inventory::InventoryEquip;
using Utils::Table::Load;

// Runs by the day, so a player is a newcomer only on the day on which he left a guild.
constexpr Counter kLeftGuild{"GuildLeft", 0, Period::day};
constexpr std::string_view kRemovals = "GuildRemoved";

Counter RemovalOf(const DRNeighbour& member) { return {kRemovals, member.Id, Period::week}; }

// The client writes this record itself, so it may hold anything.
ServerStorageData ClientProfile(CallContext& call) {
  ServerStorageData profile;
  try {
    engine::ReadRecord(ClientObject(call, "ServerStorageDataKey"), profile);
  } catch (const std::exception&) {
    // Returns a fresh profile, so that nothing half read from a broken record is used.
    return {};
  }
  return profile;
}

// Shows worn pieces only. Equipment is filed under the part in its table row, the other kinds
// under the slot number in use(). What is neither equipment nor accessory is taken for a chip.
void AddOwnGear(CallContext& call, int32_t gemSet, GuildMemberDetailInfo& detail) {
  for (const auto& [uid, piece] : call.player.Get<Pieces<InventoryEquip>>().all) {
    if (piece.use() == 0) continue;
    if (const auto row = Load<DREquipment>(piece.cid()))
      (*detail.mutable_equips())[row->Part] = piece;
    else if (Load<DRAccessory>(piece.cid()))
      (*detail.mutable_accessory())[piece.use()] = piece;
    else
      (*detail.mutable_chips())[piece.use()] = piece;
  }
  const auto& slots = call.player.Get<proto::inventory::ResEquipPartData>();
  *detail.mutable_parts() = slots.parts();
  // The number comes from the client's record, so it is checked against the stored plans. Outside
  // the range no gems are shown.
  if (gemSet >= 0 && gemSet < slots.gemsplans_size()) *detail.mutable_gemsplans() = slots.gemsplans(gemSet);
}

void DescribePlayer(CallContext& call, GuildMemberDetailInfo& detail) {
  const ServerStorageData profile = ClientProfile(call);
  detail.set_name(call.user_name);
  // Keeps the icon at 1 or above when the client's record is empty or holds a smaller number.
  detail.set_icon(std::max(profile.HeadIconId, 1));
  const auto& reported = call.player.Get<proto::inventory::BattleAttr>();
  // The client's own figure goes first, and the reported attributes fill in when it is 0 or less.
  detail.set_atk(profile.FightValue > 0 ? profile.FightValue : reported.atk());
  detail.set_hp(reported.hp());
  const auto& hero = LeadingHero(call);
  detail.set_role_id(hero.role_id());
  detail.set_role_skin(hero.skin());
  detail.set_role_level(hero.level());
  AddOwnGear(call, profile.GemSet, detail);
}

// Builds the profile from the table row alone. The gear is made up for display, with uids joined
// from the neighbour's user id and the table id.
void DescribeNeighbour(CallContext& call, const DRNeighbour& row, GuildMemberDetailInfo& detail) {
  detail.set_name(NameFor(call, row.Nick));
  detail.set_icon(row.HeadId);
  detail.set_atk(row.Atk);
  detail.set_hp(row.Hp);
  detail.set_role_id(std::to_string(row.RoleId));
  detail.set_role_level(row.Level);
  for (const int32_t id : row.Gear) {
    const auto& gear = RowOf<DREquipment>(id, errors::ConfigError);
    InventoryEquip& piece = (*detail.mutable_equips())[gear.Part];
    piece.set_uid(UserIdOf(row) + std::to_string(id));
    piece.set_cid(id);
    piece.set_part(gear.Part);
    // A neighbour of level 60 wearing a piece with a MaxLevel of 40 shows it at 40.
    piece.set_lvl(std::min(row.Level, gear.MaxLevel));
    piece.set_use(1);
  }
  // With six slots, type 0 fills from slot 1 and type 1 from slot 4. The type is used as an index,
  // so it has to be 0 or 1.
  int32_t slots[] = {1, 1 + kAccessorySlots / 2};  // the next free one, by type
  for (const int32_t id : row.Relics) {
    const int32_t slot = slots[RowOf<DRAccessory>(id, errors::ConfigError).Type]++;
    InventoryEquip& relic = (*detail.mutable_accessory())[slot];
    relic.set_uid(UserIdOf(row) + std::to_string(id));
    relic.set_cid(id);
    relic.set_use(slot);
  }
  for (const int32_t id : row.Gems) {
    const int32_t part = RowOf<DRItem>(id, errors::ConfigError).Part;
    (*detail.mutable_gemsplans()->mutable_slots())[part].add_gemidlist(std::to_string(id));
  }
}

}  // namespace

// An empty id stands for having no guild.
bool InGuild(CallContext& call) { return !call.player.Get<GuildInfo>().id().empty(); }

const GuildInfo& OwnGuild(CallContext& call) {
  Require(InGuild(call), errors::NoGuild);
  return call.player.Get<GuildInfo>();
}

GuildInfo& ChangeGuild(CallContext& call) {
  OwnGuild(call);
  return call.player.Change<GuildInfo>();
}

// The job is checked before the record is handed out for changes.
GuildInfo& LedGuild(CallContext& call) {
  Require(MemberOfGuild(call, call.user).job() == int32_t(Const::GuildJob::Leader), errors::NotAllowed);
  return ChangeGuild(call);
}

const DRAssociationLv& GuildLevelRow(CallContext& call) {
  return RowOf<DRAssociationLv>(OwnGuild(call).level(), errors::ConfigError);
}

// Returns a reference into the stored guild, so edits stick. It takes the changeable record even
// for callers that only read.
GuildMemberInfo& MemberOfGuild(CallContext& call, const std::string& id) {
  for (auto& member : *ChangeGuild(call).mutable_members())
    if (member.id() == id) return member;
  throw Refusal(errors::IsNotGuildMember);
}

bool IsNewcomer(CallContext& call) { return TimesUsed(call, kLeftGuild) > 0; }

void NoteLeaving(CallContext& call) {
  CountUse(call, kLeftGuild);
  // The removals belong to the guild that was left, and would otherwise add visits to the next
  // one.
  ResetCounters(call, kRemovals);
}

// Each use lets one more visit of the removed member count in Visits(), up to the time of the last
// use.
void NoteRemoval(CallContext& call, const DRNeighbour& member) { CountUse(call, RemovalOf(member)); }

// Credits the member and the guild with the same points, then raises the guild's level for as long
// as the points last. If levels 1 and 2 need 100 and 150, a guild with 280 points ends at level 3
// with 30 left.
void AddReputation(CallContext& call, const std::string& memberId, int32_t points) {
  GuildMemberInfo& member = MemberOfGuild(call, memberId);
  member.set_guild_exp(member.guild_exp() + points);
  member.set_guild_day_exp(member.guild_day_exp() + points);
  GuildInfo& guild = ChangeGuild(call);
  guild.set_exp(guild.exp() + points);
  while (MaxGuildMembers(guild.level() + 1) > 0) {  // else there is no such level
    const int32_t needed = GuildLevelRow(call).Reputation;
    // A requirement below 1 would never use up the points, so the climb stops there.
    if (needed < 1 || guild.exp() < needed) break;
    guild.set_exp(guild.exp() - needed);
    guild.set_level(guild.level() + 1);
  }
}

// Lists the visits of the period so far, from present members and from removed ones, in order of
// time.
std::vector<MemberVisit> Visits(CallContext& call, Period period) {
  using Utils::TimeHelp::day;
  const int64_t start = Utils::TimeHelp::PeriodStart(period, call.now);
  std::vector<MemberVisit> visits;
  struct Membership {
    int64_t since = 0, until = 0;
    int32_t visits = INT32_MAX;  // at most; the latest ones
    bool removed = false;
  };
  const auto add = [&](const DRNeighbour& who, Membership as) {
    // Walks from today's dawn back to the start of the period, so the limit on visits keeps the
    // latest ones. A limit of 0 adds nothing, which is how neighbours without a removal drop out.
    for (int64_t dawn = call.now / day * day; dawn >= start && as.visits > 0; dawn -= day)
      if (const auto time = VisitTime(who, dawn); time && *time >= as.since && *time <= as.until) {
        visits.push_back({&who, *time, as.removed});
        --as.visits;
      }
  };
  // Present members count from the moment they joined. An entry without a neighbour row adds no
  // visits.
  for (const auto& member : OwnGuild(call).members())
    if (const auto neighbour = FindNeighbour(member.id()))
      add(*neighbour, {.since = member.join_time(), .until = call.now});
  for (const auto& neighbour : Utils::Table::LoadAll<DRNeighbour>()) {
    const Counter removal = RemovalOf(neighbour);  // counts the visits that still belong to the guild
    add(neighbour, {.until = std::min(LastUsed(call, removal), call.now),
                    .visits = TimesUsed(call, removal),
                    .removed = true});
  }
  // The visits were gathered member by member, and callers such as Boosts() take the last entry as
  // the latest.
  Utils::Collections::StableSort(visits, &MemberVisit::time);
  return visits;
}

// A member who is neither the player nor a known neighbour keeps just the id and the flower count.
GuildMemberDetailInfo MemberDetail(CallContext& call, const GuildMemberInfo& member) {
  GuildMemberDetailInfo detail;
  detail.set_id(member.id());
  detail.set_recv_flower_num(member.recv_flower_num());
  if (member.id() == call.user)
    DescribePlayer(call, detail);
  else if (const auto neighbour = FindNeighbour(member.id()))
    DescribeNeighbour(call, *neighbour, detail);
  return detail;
}

}  // namespace localserver
