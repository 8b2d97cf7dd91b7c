/*
 * Keeps the guild boss's record in step with fights, boosts and claims, and works out from the
 * damage totals which tasks are finished. RpcGuildBossInfo brings the whole record; later answers
 * and pushes change parts of it. Damage from a load or a push passes through UpdateGuildBossTasks,
 * so that HasClaimableReward can find newly finished tasks. A start hands the run record to Levels
 * before it returns the boss's id. The fight group and the battle attributes live beside the
 * record, per login.
 */
#include "data/guild/guild_raid.h"

#include "data/guild/guild_call.h"
#include "data/levels/levels.h"
#include "data/player/red_dots.h"
#include "framework/tips.h"
#include "gameserver/client.h"
#include "guild.pb.h"
#include "tables/guild_tables.h"
#include "user.pb.h"
#include "util/time_help.h"

namespace pb = proto::guild;
using Utils::Table::Load;

namespace {

// Compares the damage with the targets, which a server need not have done.
void UpdateGuildBossTasks(pb::GuildBossDetailInfo& boss) {
  for (auto& [id, task] : *boss.mutable_task()) {
    const auto row = Load<DRGuildBossReward>(id);
    // Tasks in another state are skipped, so one whose reward was taken cannot fall back to
    // completed. A task without a table row has no target to compare with.
    if (!row || task.state() != pb::un_complete) continue;
    const bool own = row->Type == int32_t(BossRewardType::Self);
    const int64_t damage = own ? boss.total_dmg() : boss.guild_total_dmg();
    // The value stops at the target: with a target of 1000, damage of 1500 gives the value 1000
    // and completes the task, while 400 gives 400 and leaves it open.
    task.set_value(std::min(damage, row->Target));
    if (damage >= row->Target) task.set_state(pb::completed);
  }
}

}  // namespace

Row<DRGuildBossData> GuildRaid::Boss() const { return Load<DRGuildBossData>(GuildBossData_New->boss_id()); }

// The test for a boss comes first because Boss() is null without a record or a matching row.
bool GuildRaid::HasUnusedRun() const { return Boss() && Global<Levels>().UnusedRun() == Boss()->LevelID; }

int32_t GuildRaid::FightsLeft() const {
  // With 3 challenges and 1 battle the result is 2. If the count exceeds the allowance, the result
  // stays at 0 and does not turn negative.
  return Boss() ? std::max(0, Boss()->ChallengeTimes - GuildBossData_New->battle_cnt()) : 0;
}

bool GuildRaid::HasEnded() const {
  return !StillRuns(GuildBossData_New->end_time(), Utils::TimeHelp::CurTime());
}

// Without a type, a completed task of either kind is enough. With one, the task's row must also
// have that type.
bool GuildRaid::HasClaimableReward(std::optional<BossRewardType> type) const {
  for (const auto& [id, task] : GuildBossData_New->task()) {
    const auto row = Load<DRGuildBossReward>(id);
    if (row && task.state() == pb::completed && (!type || row->Type == int32_t(*type))) return true;
  }
  return false;
}

Task<bool> GuildRaid::RpcGuildBossInfo(bool overlay) {
  return Load(GuildCall("rpc_guild_boss", {}, overlay), [this](const std::string& json) {
    auto boss = FromJson<pb::GuildBossDetailInfo>(json);
    // The tasks are brought up to date before Store, so the stored record already shows them as
    // finished.
    UpdateGuildBossTasks(boss);
    GuildBossData_New.Store(boss);
  });
}

Task<std::optional<int32_t>> GuildRaid::RpcGuildBossStart() {
  // The fight was already used up by an earlier start, so its run is taken up again without
  // another call to the server.
  if (HasUnusedRun()) co_return GuildBossData_New->boss_id();
  const auto answer = co_await Ask<proto::user::GuildBossStartRes>(GuildCall("rpc_guild_boss_start"));
  // A fight without its run record could not be settled.
  if (!answer || !Global<Levels>().LevelRevive.Store(*answer)) co_return std::nullopt;
  co_return answer->boss_id();
}

Task<bool> GuildRaid::RpcGuildBossSweep() { return AskDone(GuildCall("rpc_guild_boss_sweep")); }

Task<bool> GuildRaid::RpcGuildBossAddition() {
  const auto answer = co_await Ask<pb::GuildBossAdditionData>(GuildCall("rpc_guild_boss_addition"));
  if (!answer) co_return false;
  GuildBossData_New.Change([&](auto& boss) { *boss.mutable_add_data() = *answer; });
  Utils::UI::OpenUITips("UIEquipUpgradeTips_1", true);
  co_return true;
}

Task<bool> GuildRaid::RpcGuildBossDamageReward(int32_t id) {
  pb::RpcGuildBossTaskReceive request;
  request.set_task_id(id);
  const auto answer =
      co_await Ask<pb::RpcGuildBossTaskReceive>(GuildCall("rpc_guild_boss_task_receive", request));
  if (!answer) co_return false;
  GuildBossData_New.Change([&](auto& boss) {
    // Overwrites the tasks named in the answer and leaves the others, since the answer need not
    // list them all.
    for (const auto& [key, task] : answer->task_data()) (*boss.mutable_task())[key] = task;
  });
  co_return true;
}

Task<bool> GuildRaid::RpcGuildBossScoreReward(int32_t id) {
  const bool done = co_await AskDone(GuildCall("rpc_guild_boss_score_reward", id));
  if (!done) co_return false;
  // The answer says only that the claim succeeded, so the box is marked here by the id that was
  // sent. The red dot is refreshed afterwards to take the mark into account.
  GuildBossInfoData.Change([id](auto& info) { (*info.mutable_score_rewards())[id] = true; });
  UpdateRedHot(RedDotType::Guild);
  co_return true;
}

// A push carries only what has grown; zeros leave the held values alone.
void GuildRaid::UpdateGuildBossData(const pb::GuildBossDetailInfo& pushed) {
  if (!GuildBossData_New.Loaded()) return;
  GuildBossData_New.Change([&](auto& boss) {
    if (pushed.battle_cnt() > 0) boss.set_battle_cnt(pushed.battle_cnt());
    if (pushed.total_dmg() > 0) boss.set_total_dmg(pushed.total_dmg());
    if (pushed.guild_total_dmg() > 0) boss.set_guild_total_dmg(pushed.guild_total_dmg());
    if (pushed.has_add_data()) boss.mutable_add_data()->MergeFrom(pushed.add_data());
    // Must follow the new totals, because the tasks are measured against them.
    UpdateGuildBossTasks(boss);
  });
}

// ---- The fight group

bool GuildRaid::InFightGroup(const pb::GuildBossInviteInfo& member) const {
  // Compares ids, not pointers: a freshly loaded invite list holds new objects for the same
  // members.
  return std::ranges::any_of(*GuildFightMembers,
                             [&](const Invitee& chosen) { return chosen->id() == member.id(); });
}

bool GuildRaid::SelectGuildFightData(Invitee member) {
  // Removal is tried before the size check, so a chosen member can be dropped from a full group.
  // With five chosen, a sixth is refused.
  if (std::erase_if(*GuildFightMembers, [&](const Invitee& chosen) { return chosen->id() == member->id(); }))
    return true;
  if (GuildFightMembers->size() >= MaxGuildFightMemberCount) return false;
  GuildFightMembers->push_back(std::move(member));
  return true;
}

Task<Shared<const pb::GuildBossInviteListRes>> GuildRaid::RpcGuildBossInviteList() {
  return AskShared<pb::GuildBossInviteListRes>(GuildCall("rpc_guild_boss_invite_list"));
}

// Only keeps the values; RpcUpdateBattleAttr sends them.
void GuildRaid::UpdateAttriToSer(int32_t atk, int32_t hp) {
  *updateAtk = atk;
  *updateHp = hp;
}

Task<> GuildRaid::RpcUpdateBattleAttr() {
  // A value below 1 means that there is nothing to send. A successful send sets both to 0, so a
  // repeated call ends here.
  if (*updateAtk < 1 || *updateHp < 1) co_return;
  proto::inventory::BattleAttr request;
  request.set_atk(*updateAtk);
  request.set_hp(*updateHp);
  try {
    co_await AskTextOrThrow({"rpc_update_battle_attr", request});
    UpdateAttriToSer(0, 0);
  } catch (const gameserver::Failure&) {
    // The values stay for the next attempt.
  }
}
