// Finding, founding, joining, running and leaving a guild, and what the other members have done meanwhile.
#include "consts.pb.h"
#include "data/guild/guild_rules.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "localserver/calls/guild/guild_state.h"
#include "localserver/growth.h"
#include "localserver/limits.h"
#include "localserver/mail.h"
#include "localserver/wallet.h"
#include "tables/guild_banner_tables.h"
#include "util/collections.h"
#include "util/contains.h"
#include "util/random.h"
#include "util/text.h"
#include "util/time_help.h"

namespace localserver {
namespace {

using namespace proto::guild;
using Const::GetTableConst;
using Const::GuildApplyType;
using Const::GuildJob;
using Const::TableDefine::ConstType;
using Utils::String::Folded;
using Utils::TimeHelp::day;
namespace consts = proto::consts;

constexpr int32_t kApplicantsPerDay = 2;
constexpr int32_t kReputationPerVisit = 30;
constexpr int32_t kMostFlowersPerVisit = 2;
constexpr int kKeptNotes = 30;
constexpr int64_t kLongestCatchUp = 30 * day;
// Must stay below kLongestCatchUp, or CountVisits would cut the history short.
constexpr int64_t kInventedHistory = 7 * day;  // of a guild that the player joins
constexpr int64_t kOffended = 7 * day;         // so long a removed member stays away
// GuildAnswer takes a guild whose id is in DRNeighbourGuild for a neighbours' guild and shows that
// row's texts, so the table must have no ids in this range.
constexpr int32_t kFirstFoundedId = 500'000, kLastFoundedId = 999'999;

// Stored with the player. JoinNeighbours and Create replace it as a whole, which also drops the
// applications to other guilds.
struct GuildCalendar {
  IntList applied;            // guilds that answer the player overnight
  int64_t counted_until = 0;  // the members' visits up to here are in the guild's record
  DESCRIBE(applied, counted_until)
};

// Leave writes the level and LevelOf reads it, so a guild that grew while the player was in it
// does not shrink to its table level when he comes back.
struct LeftGuilds {
  engine::OrderedMap<int32_t, int32_t> levels;  // by guild, as the player knew it
  DESCRIBE(levels)
};

int32_t LevelOf(CallContext& call, const DRNeighbourGuild& row) {
  const int32_t known = call.player.Get<LeftGuilds>().levels.Get(row.Id);
  // A remembered level counts just while the level table still gives it places. Remembered 6 with
  // 4 in the row gives 6; if level 6 has been dropped from the table, it gives 4.
  return MaxGuildMembers(known) > 0 ? known : row.Level;
}

// Group 0 holds the neighbours without a guild, from whom AttractApplicants draws.
const std::vector<const DRNeighbour*>& MembersOf(int32_t guildId) {  // the leader first
  return Utils::Table::Group(&DRNeighbour::GuildId, guildId);
}

// A full guild has no room: 30 members with 30 places gives false. So does a level for which the
// maximum is 0.
bool HasRoom(const GuildInfo& guild) { return guild.members_size() < MaxGuildMembers(guild.level()); }

template <class List>
auto FindById(List& list, const std::string& id) {
  // Gives the list's end if the id is missing; callers compare with it before they use or erase
  // the entry.
  return std::ranges::find_if(list, [&](const auto& entry) { return entry.id() == id; });
}

// ---- The guild's record

void AddNote(CallContext& call, GuildNoteType type, const std::string& id) {
  const auto neighbour = FindNeighbour(id);
  auto& notes = *ChangeGuild(call).mutable_notesinfo();
  GuildNotesInfo& note = *notes.Add();
  note.set_time(call.now);
  note.set_notetype(type);
  // FindNeighbour is null for the player, who then goes by his own name. A neighbour's Nick is
  // stored as the table has it, and GuildAnswer puts it into the player's language.
  note.set_member_name(neighbour ? neighbour->Nick : call.user_name);
  // Moves the appended note to the front: a, b, c, new becomes new, a, b, c. The last one is then
  // the oldest, and since a call adds one note, removing one is enough to keep the limit.
  std::rotate(notes.begin(), notes.end() - 1, notes.end());  // newest first
  if (notes.size() > kKeptNotes) notes.RemoveLast();
}

// The first member is the leader.
GuildMemberInfo& AddMember(GuildInfo& guild, const std::string& id, int64_t time) {
  // This makes the order of adding matter. JoinNeighbours adds the table's leader first and the
  // player last; Create admits the founder before any applicant.
  const GuildJob job = guild.members().empty() ? GuildJob::Leader : GuildJob::Member;
  GuildMemberInfo& member = *guild.add_members();
  member.set_id(id);
  member.set_job(int32_t(job));
  member.set_join_time(time);
  // Stands until CountVisit finds a later visit.
  member.set_last_login_time(time);
  return member;
}

// Checks neither for room nor for a member who is already there; callers that need this do so
// first.
void Admit(CallContext& call, const std::string& id) {
  AddMember(ChangeGuild(call), id, call.now);
  AddNote(call, join, id);
}

// AttractApplicants reads when this was last used, to keep a removed member away for kOffended.
Counter KicksOf(const DRNeighbour& member) { return {"GuildKicked", member.Id, Period::day}; }

void CountVisit(CallContext& call, const DRNeighbour& visitor, int64_t time) {
  const std::string id = UserIdOf(visitor);
  AddReputation(call, id, kReputationPerVisit);
  GuildMemberInfo& member = MemberOfGuild(call, id);
  member.set_last_login_time(time);
  // The figure is for today alone, so it goes back to zero after a visit of an earlier day. This
  // works because CountVisits goes from the oldest day to the newest: today's visits come last.
  if (!InThisPeriod(call, Period::day, time)) member.set_guild_day_exp(0);

  // The draws depend on the visitor and the day of the visit, not on when the player looks. The
  // topic of their own keeps them apart from the draw that decided the visit.
  engine::Random random = DailyRandom(Topic::Flowers, visitor.Id, time);
  auto& members = *ChangeGuild(call).mutable_members();
  for (int32_t flowers = random.Range(0, kMostFlowersPerVisit); flowers > 0; --flowers) {
    GuildMemberInfo& receiver = members[random.Below(members.size())];
    // A flower that falls to the giver himself is dropped, so he may give fewer than were drawn.
    // The player is among the possible receivers.
    if (receiver.id() != id) receiver.set_recv_flower_num(receiver.recv_flower_num() + 1);
  }
}

void CountVisits(CallContext& call) {
  int64_t& counted = call.player.Change<GuildCalendar>().counted_until;
  // After a long absence the oldest days are left out, which bounds the work to about a month of
  // visits.
  const int64_t since = std::max(counted, call.now - kLongestCatchUp);
  // Starts at the beginning of the day, so that visits later on a half-counted day are found. If
  // counting stopped at noon of day 10 and it is now the morning of day 12, days 10, 11 and 12 are
  // walked; the tests below drop the morning of day 10 and what is still to come on day 12.
  // CountVisit must not add or remove members, as it runs inside this loop over them.
  for (int64_t dawn = since / day * day; dawn <= call.now; dawn += day)
    for (const auto& member : OwnGuild(call).members()) {
      // Null for the player, whose own doings are not visits.
      const auto neighbour = FindNeighbour(member.id());
      const auto time = neighbour ? VisitTime(*neighbour, dawn) : std::nullopt;
      // Later than since, but up to and including now: a visit at the very moment of one count is
      // taken then and not again by the next. What a member did before he joined earns the guild
      // nothing.
      if (time && *time > std::max(since, member.join_time()) && *time <= call.now)
        CountVisit(call, *neighbour, *time);
    }
  // If the clock was set back, the mark stays where it is; lowering it would count the same visits
  // again.
  counted = std::max(counted, call.now);
}

// Names, levels, counters and the neighbours' words are not stored with the guild, so that they are always
// current, and in the player's language.
std::string GuildAnswer(CallContext& call) {
  // A copy, so that the names, texts and counters filled in below do not get into the stored
  // guild.
  GuildInfo guild = OwnGuild(call);
  for (auto& member : *guild.mutable_members()) {
    const GuildMemberDetailInfo detail = MemberDetail(call, member);
    const bool self = member.id() == call.user;
    member.set_name(detail.name());
    member.set_icon(detail.icon());
    member.set_fight(detail.atk());
    // The player's level and login time are taken as of now and not from the stored member entry.
    member.set_level(self ? PlayerLevel(call) : detail.role_level());
    if (self) member.set_last_login_time(call.now);
    if (member.job() == int32_t(GuildJob::Leader)) guild.set_leader_name(detail.name());
  }
  // A guild that the player founded has no row here and keeps the name and texts he gave it.
  if (const auto row = Utils::Table::Load<DRNeighbourGuild>(ParseNumber(guild.id()))) {
    guild.set_name(NameFor(call, row->Nick));
    guild.set_desc(TextFor(call, row->Motto));
    guild.set_notice(TextFor(call, row->Board));
  }
  for (auto& note : *guild.mutable_notesinfo())
    if (note.member_name() != call.user_name) note.set_member_name(NameFor(call, note.member_name()));
  AddHallCounters(call, guild);
  return ToJson(guild);
}

void TellOfVisits(CallContext& call) {
  // Comes first, so that what is pushed agrees with the guild's record. It also moves
  // counted_until to now, which keeps Meanwhile from telling of the same visits again.
  CountVisits(call);
  PushOffers(call);
  PushAuction(call);
  PushBossDamage(call);
}

std::string ReadGuild(CallContext& call) {
  // A player without a guild gets an empty answer here instead of the refusal that OwnGuild would
  // give.
  if (!InGuild(call)) return "{}";
  LetNeighboursTrade(call);
  TellOfVisits(call);
  return GuildAnswer(call);
}

void Meanwhile(CallContext& call) {
  if (!InGuild(call)) return;
  LetNeighboursTrade(call);
  const auto visits = VisitsToday(call);
  const int64_t told = call.player.Get<GuildCalendar>().counted_until;
  // The visits are sorted by time, so the last one decides. Told up to 500, visits at 300 and 450
  // bring nothing new, and one at 520 does.
  if (!visits.empty() && visits.back().time > told) TellOfVisits(call);
}

std::string ReadMember(CallContext& call) {
  return ToJson(MemberDetail(call, MemberOfGuild(call, call.payload)));
}

std::string UpdateBattleAttr(CallContext& call) {
  const auto reported = call.Read<proto::inventory::BattleAttr>();
  // Figures without attack or health are refused before they can replace the stored ones.
  Require(reported.atk() > 0 && reported.hp() > 0);
  call.player.Change<proto::inventory::BattleAttr>() = reported;
  return "{}";
}

// ---- Searching and joining

GuildSimpleInfo Summary(CallContext& call, const DRNeighbourGuild& row) {
  GuildSimpleInfo summary;
  summary.set_id(std::to_string(row.Id));
  summary.set_name(NameFor(call, row.Nick));
  summary.set_desc(TextFor(call, row.Motto));
  summary.set_icon(row.Emblem);
  summary.set_level(LevelOf(call, row));
  summary.set_level_require(row.LevelRequire);
  summary.set_apply_type(row.ApplyType);
  summary.set_applied(Contains(call.player.Get<GuildCalendar>().applied, row.Id));
  const auto& members = MembersOf(row.Id);
  // Counted from the table, so the figure is the one before the player joins.
  summary.set_member_num(int32_t(members.size()));
  if (!members.empty()) summary.set_leader_name(NameFor(call, members.front()->Nick));
  const auto playedYesterday = [&](const DRNeighbour* member) {
    return VisitTime(*member, call.now - day).has_value();
  };
  // The same visits and points that CountVisits would credit: 12 members who played yesterday make
  // 360. It stays the same all day, since VisitTime depends just on the member and the date.
  summary.set_prev_day_exp(int32_t(std::ranges::count_if(members, playedYesterday)) * kReputationPerVisit);
  return summary;
}

// By a part of the name, or by the id. Guilds that are open to all come first.
std::string Search(CallContext& call) {
  const auto request = call.Read<SearchGuildReq>();
  auto found = Utils::Table::FindItems<DRNeighbourGuild>([&](const DRNeighbourGuild& row) {
    if (request.filter_level_require() && row.LevelRequire > PlayerLevel(call)) return false;
    // The name is compared as the player sees it, in his language, and an empty request matches
    // each name. An id has to match in full.
    return Folded(NameFor(call, row.Nick)).find(Folded(request.name())) != std::string::npos ||
           request.name() == std::to_string(row.Id);
  });
  // Sorted before the list is cut to its longest size, so that the open guilds are the ones that
  // stay. Within one apply type the table's order remains.
  Utils::Collections::StableSort(found, [](const DRNeighbourGuild* row) { return row->ApplyType; });
  SearchGuildRes answer;
  for (const auto* row : found)
    if (answer.list_size() < GetTableConst(consts::GuildMaxGuildListNum))
      *answer.add_list() = Summary(call, *row);
  return ToJson(answer);
}

void JoinNeighbours(CallContext& call, const DRNeighbourGuild& row) {
  // Fills the record field by field, which relies on Leave having cleared what an earlier guild
  // left in it.
  GuildInfo& guild = call.player.Change<GuildInfo>();
  guild.set_id(std::to_string(row.Id));
  guild.set_name(row.Nick);
  guild.set_icon(row.Emblem);
  guild.set_level(LevelOf(call, row));
  guild.set_level_require(row.LevelRequire);
  guild.set_apply_type(row.ApplyType);
  // Joined a week back, so that CountVisits finds a week of visits to credit.
  for (const auto* member : MembersOf(row.Id))
    AddMember(guild, UserIdOf(*member), call.now - kInventedHistory);
  // Besides dropping the applications, this sets counted_until to 0. Otherwise a mark from an
  // earlier guild could hide part of the invented week.
  call.player.Change<GuildCalendar>() = {};
  CountVisits(call);
  // The history is for the members' figures: the guild itself is as the search showed it.
  guild.set_level(LevelOf(call, row));
  // Half of what the level asks for. GuildLevelRow goes by the guild's level, so the level has to
  // be set back first.
  guild.set_exp(GuildLevelRow(call).Reputation / 2);
  // The player comes last: the table's leader has taken the lead already, and the invented week
  // gives the player nothing.
  Admit(call, call.user);
}

std::string ApplyToJoin(CallContext& call) {
  Require(!InGuild(call), errors::AlreadyHasGuild);
  const auto& row = RowOf<DRNeighbourGuild>(PayloadNumber(call), errors::GuildNotExist);
  Require(PlayerLevel(call) >= row.LevelRequire, errors::LevelNotEnough);
  // Strictly fewer, since the player needs a place himself.
  Require(std::ssize(MembersOf(row.Id)) < MaxGuildMembers(LevelOf(call, row)), errors::GuildFull);
  const bool free = GuildApplyType(row.ApplyType) == GuildApplyType::Free;
  // An open guild takes the player at once. Any other is put on his list, where a second
  // application to the same guild is refused, and NewDay brings the answer. He may have several
  // applications out.
  if (free)
    JoinNeighbours(call, row);
  else
    Require(Utils::Collections::ListAdd(call.player.Change<GuildCalendar>().applied, row.Id),
            errors::AlreadyApplied);
  JoinGuildRes answer;
  answer.set_guild_id(std::to_string(row.Id));
  answer.set_result(int32_t(free ? Const::JoinGuildResult::Joined : Const::JoinGuildResult::AppliedFor));
  return ToJson(answer);
}

// What the player has earned today and not claimed follows him.
void MailRewards(CallContext& call) {
  const auto tasks = [](CallContext& claim) { return Answer("rpc_guild_task_all_receive", claim); };
  const auto chests = [](CallContext& claim) { return Answer("rpc_guild_chest_all_receive", claim); };
  const auto boss = [](CallContext& claim) { return Answer("rpc_guild_boss_task_receive", claim); };
  // Boss rewards are claimed one at a time by task_id, so that claim is given the id of each row;
  // the other two take all they can in one call.
  const IntList targets = IdsOf(Utils::Table::LoadAll<DRGuildBossReward>());
  MailInstead(call, call.now, {{tasks}, {chests}, {boss, targets, "task_id"}});
}

std::string Leave(CallContext& call) {
  // A leader can leave just when nobody else is left, so a guild with other members is not left
  // without one.
  if (MemberOfGuild(call, call.user).job() == int32_t(GuildJob::Leader))
    Require(OwnGuild(call).members_size() == 1, errors::NotAllowed);  // he hands over first, or leaves last
  // The steps down to the clearing still need the guild: the claims and NoteLeaving are made while
  // the player is in it.
  WithdrawOffer(call);
  MailRewards(call);
  NoteLeaving(call);
  const GuildInfo& guild = OwnGuild(call);
  // The guild is a reference into the record that the next line clears, so its id and level must
  // be read before.
  call.player.Change<LeftGuilds>().levels.Set(ParseNumber(guild.id()), guild.level());
  call.player.Change<GuildInfo>().Clear();
  call.player.Change<GuildApplyListRes>().Clear();
  return "{}";
}

// ---- Founding and leading

// Neighbours without a guild join an open one at once, and apply to any other.
void AttractApplicants(CallContext& call) {
  GuildInfo& guild = ChangeGuild(call);
  auto& waiting = *call.player.Change<GuildApplyListRes>().mutable_list();
  // A copy of the table's group, because the next step erases from it.
  auto candidates = MembersOf(0);
  std::erase_if(candidates, [&](const DRNeighbour* neighbour) {
    const std::string id = UserIdOf(*neighbour);
    // Neighbours who joined still have guild 0 in the table, so present members must be sorted out
    // here, as must those who wait already. One removed at noon of day 3 can come again from noon
    // of day 10.
    return FindById(guild.members(), id) != guild.members().end() || FindById(waiting, id) != waiting.end() ||
           call.now < LastUsed(call, KicksOf(*neighbour)) + kOffended;
  });
  for (const auto* neighbour : Utils::NoRepeatRandom(kApplicantsPerDay, candidates, call.random)) {
    if (GuildApplyType(guild.apply_type()) == GuildApplyType::Free) {
      // Asked for each one anew, as the one before may have taken the last place.
      if (HasRoom(guild)) Admit(call, UserIdOf(*neighbour));
    } else if (waiting.size() < GetTableConst(consts::GuildMaxApplyNum)) {
      GuildApplyInfo& application = *waiting.Add();
      application.set_id(UserIdOf(*neighbour));
      // Stored as the table has it; ListApplications translates the name when it is read.
      application.set_name(neighbour->Nick);
      application.set_icon(neighbour->HeadId);
      application.set_level(neighbour->Level);
      application.set_fight(neighbour->Atk);
      application.set_apply_time(call.now);
    }
  }
}

void SetName(CallContext& call, GuildInfo& guild, const std::string& name) {
  Require(!GuildNameFault(name), errors::InvalidName);
  const auto taken = [&](const DRNeighbourGuild& row) {
    // Compared in the player's language and without regard to the forms that Folded evens out, so
    // a name that merely looks different from a neighbours' guild is still taken.
    return Folded(NameFor(call, row.Nick)) == Folded(name);
  };
  // The guild's own name is compared exactly, so the leader may change its capitals but not rename
  // it to what it is.
  Require(name != guild.name() && !Utils::Table::FindItem<DRNeighbourGuild>(taken), errors::DuplicateName);
  guild.set_name(name);
}

template <class Request>
void SetSettings(GuildInfo& guild, const Request& request) {
  // All checks come before the first change, so a refused request leaves the settings as they
  // were.
  Require(!GuildNoticeFault(request.desc()) && !GuildNoticeFault(request.notice()), errors::InvalidName);
  const auto rule = GuildApplyType(request.apply_type());
  Require((rule == GuildApplyType::Free || rule == GuildApplyType::ApplyFor) && request.level_require() >= 0);
  guild.set_desc(request.desc());
  guild.set_notice(request.notice());
  guild.set_apply_type(request.apply_type());
  guild.set_level_require(request.level_require());
}

std::string Create(CallContext& call) {
  Require(!InGuild(call), errors::AlreadyHasGuild);
  const auto request = call.Read<CreateGuildReq>();
  const GuildEmblem emblem = GetGuildIconInfo(request.icon());
  // The one icon number yields two parts. Each must be a row of its own kind, so a banner cannot
  // stand in for an icon or the other way round.
  Require(RowOf<DRAssociationIcon>(emblem.banner).Type == int32_t(Const::GuildFlagType::Banner));
  Require(RowOf<DRAssociationIcon>(emblem.icon).Type == int32_t(Const::GuildFlagType::Icon));
  GuildInfo& guild = call.player.Change<GuildInfo>();
  SetName(call, guild, request.guild_name());
  SetSettings(guild, request);
  Spend(call, {{GetTableConst(consts::GuildCreateNeedItemId), GetTableConst(ConstType::GuildCreateItemNum)}},
        "GuildCreate");
  guild.set_id(std::to_string(call.random.Range(kFirstFoundedId, kLastFoundedId)));
  guild.set_icon(request.icon());
  guild.set_level(1);
  // Counting starts at the founding, with no invented history as in JoinNeighbours.
  call.player.Change<GuildCalendar>() = {.applied = {}, .counted_until = call.now};
  // The guild is empty, so the founder becomes its leader. If the applicants came first, an open
  // guild would be led by a neighbour.
  Admit(call, call.user);
  AttractApplicants(call);
  return GuildAnswer(call);
}

std::string ModifySettings(CallContext& call) {
  GuildInfo& guild = LedGuild(call);
  SetSettings(guild, call.Read<GuildSettingReq>());
  return GuildAnswer(call);
}

std::string Rename(CallContext& call) {
  GuildInfo& guild = LedGuild(call);
  Require(guild.last_rename_time() + GetTableConst(ConstType::GuildRenameCD) <= call.now,
          errors::IsCoolingDown);
  // Comes before the payment, so a name that is refused costs nothing.
  SetName(call, guild, call.payload);
  Spend(call, {{Const::DiamondID, GetTableConst(ConstType::GuildRenameCost)}}, "GuildRename");
  guild.set_last_rename_time(call.now);
  // The bare name, not JSON.
  return guild.name();
}

std::string ListApplications(CallContext& call) {
  LedGuild(call);
  // A copy, so that the translated names stay out of the store.
  GuildApplyListRes waiting = call.player.Get<GuildApplyListRes>();
  for (auto& one : *waiting.mutable_list()) one.set_name(NameFor(call, one.name()));
  return ToJson(waiting);
}

std::string DecideApplications(CallContext& call) {
  const GuildInfo& guild = LedGuild(call);
  const auto request = call.Read<AcceptGuildApplyReq>();
  auto& waiting = *call.player.Change<GuildApplyListRes>().mutable_list();
  AcceptGuildApplyRes answer;
  for (const std::string& id : request.user_ids()) {
    const auto application = FindById(waiting, id);
    // The guild is the live record, so HasRoom counts those whom this loop has just admitted. With
    // one place and two accepted ids, the first gets in, and the second fails and stays on the
    // list. An id that is given twice fails the second time. Refusing an applicant needs no room.
    if (application == waiting.end() || (request.accept() && !HasRoom(guild))) {
      answer.add_fail_ids(id);
      continue;
    }
    waiting.erase(application);
    if (request.accept()) Admit(call, id);
    answer.add_succ_ids(id);
  }
  return ToJson(answer);
}

std::string Kick(CallContext& call) {
  auto& members = *LedGuild(call).mutable_members();
  Require(call.payload != call.user);
  // MemberOfGuild refuses an id that is no member's before the day's limit is touched.
  AddNote(call, kick, MemberOfGuild(call, call.payload).id());
  UseLimit(call, {"GuildKick", 0, Period::day}, GetTableConst(consts::GuildMaxDailyKickNum));
  // Notes his visits of this week while he is still in the guild, so that they go on counting for
  // it afterwards.
  for (const MemberVisit& visit : Visits(call, Period::week))
    if (UserIdOf(*visit.who) == call.payload) NoteRemoval(call, *visit.who);
  if (const auto neighbour = FindNeighbour(call.payload)) CountUse(call, KicksOf(*neighbour));
  // Comes last, because the steps above look him up among the members.
  members.erase(FindById(members, call.payload));
  return "{}";
}

std::string ChangeLeader(CallContext& call) {
  LedGuild(call);
  // If the leader named himself, the two changes below would leave him a plain member and the
  // guild without a leader.
  Require(call.payload != call.user);
  MemberOfGuild(call, call.payload).set_job(int32_t(GuildJob::Leader));
  MemberOfGuild(call, call.user).set_job(int32_t(GuildJob::Member));
  return "{}";
}

// An update may have removed the guild's level, or players who are in it or want to be.
void ForgetRemoved(CallContext& call) {
  if (!InGuild(call)) return;
  // The level falls to the next lower one that still has places, but not below 1: a guild at 8
  // goes to 6 if 7 and 8 are gone.
  GuildInfo& guild = ChangeGuild(call);
  while (guild.level() > 1 && !MaxGuildMembers(guild.level())) guild.set_level(guild.level() - 1);
  const auto clean = [&](auto& players) {
    // The player has no row among the neighbours, so he must be exempt or he would be removed as
    // well.
    const auto gone = [&](const auto& one) { return one.id() != call.user && !FindNeighbour(one.id()); };
    players.erase(std::remove_if(players.begin(), players.end(), gone), players.end());
  };
  auto& members = *guild.mutable_members();
  clean(members);
  clean(*call.player.Change<GuildApplyListRes>().mutable_list());
  // If the leader was among those removed, the first member who is left takes over, which may be
  // the player.
  if (!members.empty() && !Contains(members, int32_t(GuildJob::Leader), &GuildMemberInfo::job))
    members[0].set_job(int32_t(GuildJob::Leader));
}

void NewDay(CallContext& call) {
  if (!InGuild(call)) {
    // Of the guilds applied to, the first that still exists takes the player. The other
    // applications lapse, as JoinNeighbours empties the list.
    const IntList applied = call.player.Get<GuildCalendar>().applied;
    const auto exists = [](int32_t id) { return bool(Utils::Table::Load<DRNeighbourGuild>(id)); };
    const auto guild = std::ranges::find_if(applied, exists);
    if (guild != applied.end()) JoinNeighbours(call, *Utils::Table::Load<DRNeighbourGuild>(*guild));
    return;
  }
  for (auto& member : *ChangeGuild(call).mutable_members()) member.set_guild_day_exp(0);
  // Applicants come to a guild that the player leads; in any other he could not decide on them.
  if (MemberOfGuild(call, call.user).job() == int32_t(GuildJob::Leader)) AttractApplicants(call);
}

constexpr CallRow kCalls[] = {
    {"rpc_guild_info", ReadGuild},
    {"rpc_guild_user_detail", ReadMember},
    {"rpc_update_battle_attr", UpdateBattleAttr},
    {"rpc_guild_search", Search},
    {"rpc_guild_apply_join_guild", ApplyToJoin},
    {"rpc_guild_leave", Leave},
    {"rpc_guild_create", Create},
    {"rpc_guild_modify_settings", ModifySettings},
    {"rpc_guild_rename", Rename},
    {"rpc_guild_apply_list", ListApplications},
    {"rpc_guild_accept_apply", DecideApplications},
    {"rpc_guild_kick_member", Kick},
    {"rpc_guild_change_leader", ChangeLeader},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .begin = ForgetRemoved, .new_day = NewDay, .meanwhile = Meanwhile);

}  // namespace localserver
