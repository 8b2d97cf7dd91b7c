/*
 * Turns the level's pass condition into a state and acts on it. Init takes the condition from the
 * level's row. CheckPassState then evaluates it, sends a tower run to its next floor or passes the
 * level, and remembers since when a win has been pending. Passed evaluates the same condition
 * without changing anything.
 */
#include "battle/scene/pass_rule.h"

#include "battle/modes/guild_fight.h"
#include "battle/modes/tower_run.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/kills.h"
#include "battle/scene/targets.h"
#include "battle/waves/enemies_spawn.h"
#include "tables/level_tables.h"

namespace {
constexpr double kPassWaitTime = 3;  // real seconds for a boss that has been ordered to appear
}  // namespace

void PassRule::Init(const DRLevel& level) {
  passType = PassType(level.PassType);
  PassTypeParam = level.PassTypeParam;
  waiting_since_.reset();
  // Cleared so that a boss killed in an earlier level cannot win this one.
  InBattle<Kills>().IsKillBossPassTheLevel = false;
}

PassRule::PassState PassRule::Evaluate() const {
  const Battle& battle = TheBattle();
  const auto when = [](bool met) { return met ? PassState::Pass : PassState::NoPass; };
  if (battle.IsGuildMode()) return when(InBattle<GuildFight>().IsGuildBattleEnd);
  switch (passType) {
    case PassType::Clear: {
      const EnemiesSpawn& spawner = *battle.enemiesSpawn;
      const Targets& targets = InBattle<Targets>();
      const bool boss_lives = std::ranges::any_of(targets.BossEnemys, [](auto& boss) { return bool(boss); });
      if (!spawner.AllCreateOver() || spawner.EnemyCount > 0 || boss_lives) return PassState::NoPass;
      // A boss that is ordered but not there yet makes the empty field only a provisional win.
      return targets.CreateBossId.empty() ? PassState::Pass : PassState::WillPass;
    }
    case PassType::KillAmount:
      return when(InBattle<Kills>().KillAmount >= PassTypeParam);
    case PassType::KillBoss:
      return when(InBattle<Kills>().IsKillBossPassTheLevel);
    case PassType::Survival:
      return when(battle.FightTime() >= PassTypeParam);
  }
  // Reached when the table holds a number that is none of the cases above; such a level is not
  // passed here.
  return PassState::NoPass;
}

bool PassRule::Passed() const {
  if (InBattle<FightSave>().Restoring()) return false;  // the saved enemies are not back yet
  const bool more_floors = TheBattle().IsTowerMode() && InBattle<TowerRun>().HasNextFloor();
  return !more_floors && Evaluate() == PassState::Pass;
}

bool PassRule::CheckPassState() {
  Battle& battle = TheBattle();
  if (battle.GameOver) return battle.IsVictory;
  if (InBattle<FightSave>().Restoring()) return false;  // the saved enemies are not back yet
  const PassState state = Evaluate();
  if (state == PassState::NoPass) {
    // If the boss appears during the wait, a later wait starts from zero.
    waiting_since_.reset();
    return false;
  }
  if (battle.IsTowerMode() && InBattle<TowerRun>().HasNextFloor()) {
    InBattle<TowerRun>().UpdateNextFloorData();
    return false;
  }
  if (state == PassState::WillPass) {
    if (!waiting_since_) waiting_since_ = Now().real;
    // Returns true while waiting, although PassLevel has not been called yet. A wait begun at 10.0
    // lasts until 13.0; after that the level is passed even if the boss never came.
    if (Now().real - *waiting_since_ < kPassWaitTime) return true;
  }
  battle.PassLevel();
  return true;
}
