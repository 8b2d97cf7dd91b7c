// The guild boss: another one each day. The members' damage adds up all week, and targets on the player's own
// and on the guild's damage pay rewards.
#include "consts.pb.h"
#include "data/guild/guild_rules.h"
#include "localserver/calls/guild/guild_state.h"
#include "localserver/limits.h"
#include "localserver/mail.h"
#include "localserver/runs.h"
#include "localserver/wallet.h"
#include "tables/level_tables.h"
#include "user.pb.h"
#include "util/random.h"
#include "util/time_help.h"

namespace localserver {
namespace {

using namespace proto::guild;

constexpr int32_t kLeastDamagePerAtk = 2000, kMostDamagePerAtk = 5000;  // of a member's day
// About 9,200 fights at this limit fit into an int64_t.
constexpr int64_t kMostDamagePerFight = 1'000'000'000'000'000;          // keeps the sums from overflowing
constexpr int64_t kDamagePerScore = 10'000;

// The player's own part. All but the damage begins anew each day.
struct BossFights {
  static constexpr auto kStoredAs = "GuildBossDay";
  int32_t fights = 0;
  int64_t damage = 0;      // of the week
  int64_t best = 0;        // damage of one fight
  int64_t boost_time = 0;  // 0: the player has not boosted
  DESCRIBE(fights, damage, best, boost_time)
};

// Counts by reward row and week, so that ClaimOnce() can hold each target to one claim a week.
Counter Claims(const DRGuildBossReward& row) { return {"GuildBossReward", row.Id, Period::week}; }

const DRGuildBossData& TodaysBoss(CallContext& call) {
  const auto all = Utils::Table::LoadAll<DRGuildBossData>();
  Require(!all.empty(), errors::ConfigError);
  // The number of the day picks the row: with 7 bosses, day 20,000 leaves a remainder of 1 and
  // picks the second. Adding or removing a row shifts the whole rotation.
  return all[size_t(call.now / Utils::TimeHelp::day) % all.size()];
}

void RequireBoss(CallContext& call) {
  OwnGuild(call);
  Require(!IsNewcomer(call), errors::NotOpen);
}

// Every member boosts when he plays, and each boost renews the time of all.
GuildBossAdditionData Boosts(CallContext& call) {
  const auto visits = VisitsToday(call);
  const int64_t own = call.player.Get<BossFights>().boost_time;
  GuildBossAdditionData boosts;
  boosts.set_is_add(own > 0);
  // Four visits and the player's own boost make 5, but with a MaxTimes of 3 the count stays at 3.
  boosts.set_cnt(std::min(int32_t(visits.size()) + (own > 0 ? 1 : 0), TodaysBoss(call).MaxTimes));
  // Despite the field's name this is the moment when the boost ends. An own boost at 100, a last
  // visit at 250 and a Duration of 60 give 310. It relies on the visits being sorted by time.
  if (boosts.cnt() > 0)
    boosts.set_duration(std::max(own, visits.empty() ? 0 : visits.back().time) + TodaysBoss(call).Duration);
  return boosts;
}

// Adds the player's stored damage of the week to an estimate for each visit of the other members,
// which is their attack times a random factor. Nothing of the others' damage is stored.
GuildBossDetailInfo Totals(CallContext& call) {
  const auto& own = call.player.Get<BossFights>();
  int64_t guildDamage = own.damage;
  for (const MemberVisit& visit : Visits(call, Period::week))
    guildDamage +=
        int64_t(visit.who->Atk) *
        DailyRandom(Topic::Damage, visit.who->Id, visit.time).Range(kLeastDamagePerAtk, kMostDamagePerAtk);
  GuildBossDetailInfo totals;
  totals.set_battle_cnt(own.fights);
  totals.set_total_dmg(own.damage);
  totals.set_guild_total_dmg(guildDamage);
  *totals.mutable_add_data() = Boosts(call);
  return totals;
}

// Measures one target against the player's damage if its type is Self, and against the guild's
// otherwise. The shown value stops at the target: 700 of 500 appears as 500.
GuildBossDmgTaskData RewardState(CallContext& call, const DRGuildBossReward& row,
                                 const GuildBossDetailInfo& totals) {
  const int64_t damage =
      BossRewardType(row.Type) == BossRewardType::Self ? totals.total_dmg() : totals.guild_total_dmg();
  GuildBossDmgTaskData task;
  task.set_id(row.Id);
  task.set_value(std::min(damage, row.Target));
  task.set_state(damage >= row.Target ? completed : un_complete);
  // Comes last, so that a claimed target shows as received whatever the damage says.
  if (TimesUsed(call, Claims(row)) > 0) task.set_state(received);
  return task;
}

// A newcomer may look at the boss, as only RequireBoss() turns him away. A player without a guild
// is refused inside Totals().
std::string ReadBoss(CallContext& call) {
  GuildBossDetailInfo info = Totals(call);
  const DRGuildBossData& boss = TodaysBoss(call);
  info.set_boss_id(boss.Id);
  info.set_start_time(Utils::TimeHelp::PeriodStart(Period::day, call.now));
  info.set_end_time(Utils::TimeHelp::PeriodEnd(Period::day, call.now));
  for (const auto& row : Utils::Table::LoadAll<DRGuildBossReward>())
    (*info.mutable_task())[row.Id] = RewardState(call, row, info);
  // Drawn by boss and day, without anything of the player's own.
  engine::Random random = DailyRandom(Topic::BossEffects, boss.Id, call.now);
  for (const int32_t effect : Utils::NoRepeatRandom(boss.BuffNumber, boss.EnemyBuffPool, random))
    info.add_buffs(effect);
  return ToJson(info);
}

// Counts one of the day's fights for a real fight and a sweep alike. With a ChallengeTimes of 3,
// the fourth is refused. The caller gets the changeable record back, and RequireBoss() has already
// run.
BossFights& UseFight(CallContext& call) {
  RequireBoss(call);
  auto& own = call.player.Change<BossFights>();
  Require(own.fights < TodaysBoss(call).ChallengeTimes, errors::TimesMaxLimit);
  ++own.fights;
  return own;
}

std::string StartFight(CallContext& call) {
  const auto& level = RowOf<DRLevel>(TodaysBoss(call).LevelID, errors::ConfigError);
  Run run{.level = level.Id};
  // Makes the checks, uses up the fight and fills in run.standing, so it has to come before the
  // run is moved into BeginRun().
  AdmitToGuildBoss(call, level, run);
  proto::user::GuildBossStartRes answer;
  answer.set_boss_id(TodaysBoss(call).Id);
  *answer.mutable_revive_info() = BeginRun(call, std::move(run));
  return ToJson(answer);
}

// Repeats the day's best fight.
std::string Sweep(CallContext& call) {
  RequireBoss(call);
  // At least one fight must have been counted today, since NewDay() clears the best damage. The
  // sweep then uses up a fight of its own.
  Require(call.player.Get<BossFights>().fights > 0, errors::PreNotFinish);
  BossFights& own = UseFight(call);
  own.damage += own.best;
  PaySweep(call, TodaysBoss(call).Reward, "GuildBossSweep");
  PushBossDamage(call);
  return "{}";
}

// Allowed once a day: boost_time stays set until NewDay() clears the record.
std::string Boost(CallContext& call) {
  RequireBoss(call);
  auto& own = call.player.Change<BossFights>();
  Require(own.boost_time == 0, errors::TimesMaxLimit);
  own.boost_time = call.now;
  return ToJson(Boosts(call));
}

std::string ClaimDamageReward(CallContext& call) {
  RequireBoss(call);
  auto answer = call.Read<RpcGuildBossTaskReceive>();
  const auto& row = RowOf<DRGuildBossReward>(answer.task_id());
  const GuildBossDetailInfo totals = Totals(call);
  // Lets a target through that was already received, and leaves the refusal of a second claim to
  // ClaimOnce().
  Require(RewardState(call, row, totals).state() != un_complete, errors::PreNotFinish);
  ClaimOnce(call, Claims(row));
  GrantAward(call, row.Reward, "GuildBossReward");
  // The request message serves as the answer, so whatever the client put into this field has to go
  // first. The state is then worked out again after ClaimOnce(), so that it shows the claim.
  answer.clear_task_data();
  (*answer.mutable_task_data())[row.Id] = RewardState(call, row, totals);
  return ToJson(answer);
}

std::string ClaimScoreReward(CallContext& call) {
  RequireBoss(call);
  const auto& row = RowOf<DRGuildLevelPoints>(PayloadNumber(call));
  Require(MemberLongEnough(row, MemberOfGuild(call, call.user).join_time(), call.now),
          errors::UnableReceiveReward);
  // Whole points only: 1,259,999 damage makes 125 points.
  Require(Totals(call).guild_total_dmg() / kDamagePerScore >= row.Criteria, errors::PreNotFinish);
  ClaimOnce(call, {"GuildScoreReward", row.Id, Period::week});
  GrantAward(call, row.Reward, "GuildScoreReward");
  return "{}";
}

// Lists the player too, as he is one of the guild's members.
std::string ListInvitees(CallContext& call) {
  GuildBossInviteListRes answer;
  for (const auto& member : OwnGuild(call).members()) {
    const GuildMemberDetailInfo detail = MemberDetail(call, member);
    GuildBossInviteInfo& entry = *answer.add_list();
    SetMemberHero(entry, detail);
    entry.set_role_level(detail.role_level());
    entry.set_atk(detail.atk());
    entry.set_hp(detail.hp());
  }
  return ToJson(answer);
}

// The week is given by any moment in it, and the mail is tied to that week's end.
void MailTargets(CallContext& call, int64_t week) {
  const int64_t end = Utils::TimeHelp::PeriodEnd(Period::week, week);
  const IntList targets = IdsOf(Utils::Table::LoadAll<DRGuildBossReward>());
  MailInstead(call, end, {{ClaimDamageReward, targets, "task_id"}});
}

// The members go on until the end of the week, when the player may be asleep.
void Ends(CallContext& call) { MailTargets(call, call.last_day_end - 1); }

// In a new week, a fight's damage still counts for the targets of the week in which it began.
void AddLateDamage(CallContext& call, const Run& run, int64_t damage) {
  auto& own = call.player.Change<BossFights>();
  // MailTargets() reads the damage from the stored record, so the old week's total stands there
  // for the length of that call. With 300 at the start of the fight, 50 from it and 20 in the new
  // week, the record shows 350 and then 20 again.
  const BossFights this_week = std::exchange(own, {.damage = run.standing + damage});
  MailTargets(call, run.begun);
  own = this_week;
}

void NewDay(CallContext& call) {
  if (!call.player.Has<BossFights>()) return;
  auto& own = call.player.Change<BossFights>();
  // The moment before last_day_end still belongs to the day that ended. If that day lies in the
  // current week, the damage stays; otherwise it starts from 0. Fights, best damage and boost are
  // cleared either way.
  own = {.damage = InThisPeriod(call, Period::week, call.last_day_end - 1) ? own.damage : 0};
}

constexpr CallRow kCalls[] = {
    {"rpc_guild_boss", ReadBoss},
    {"rpc_guild_boss_start", StartFight},
    {"rpc_guild_boss_sweep", Sweep},
    {"rpc_guild_boss_addition", Boost},
    {"rpc_guild_boss_task_receive", ClaimDamageReward},
    {"rpc_guild_boss_score_reward", ClaimScoreReward},
    {"rpc_guild_boss_invite_list", ListInvitees},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .ends = Ends, .new_day = NewDay);

void PushBossDamage(CallContext& call) { PushRecord(call, proto::consts::GuildBoss, Totals(call)); }

// Entry check for a run on the boss level. It notes the week's damage before the fight, which
// AddLateDamage() needs if the fight ends in the next week.
void AdmitToGuildBoss(CallContext& call, const DRLevel& level, Run& run) {
  Require(level.Id == TodaysBoss(call).LevelID, errors::NotOpen);
  run.standing = UseFight(call).damage;
  PushBossDamage(call);
}

IntMap SettleGuildBoss(CallContext& call, const DRLevel& level, const Run& run,
                       const proto::user::ArgLevelSettle& result) {
  Require(result.damage() <= kMostDamagePerFight);
  // A player who left his guild during the fight gets no damage counted, but the reward below is
  // still returned.
  if (InGuild(call) && !InThisPeriod(call, Period::week, run.begun)) {
    AddLateDamage(call, run, result.damage());
  } else if (InGuild(call)) {
    auto& own = call.player.Change<BossFights>();
    own.damage += result.damage();
    own.best = std::max(own.best, result.damage());
    PushBossDamage(call);
  }
  // Looked up by the level of the run and not through TodaysBoss(), because the day may have
  // changed during the fight.
  const auto boss = Utils::Table::First(&DRGuildBossData::LevelID, level.Id);
  return boss ? boss->Reward : IntMap();
}

}  // namespace localserver
