/*
 * Turns an enemy's table row into the hit points and attack it has in the running battle.
 * StrengthInBattle asks InMode, which picks the formula by game mode. The tower and the ruins
 * build an EnemyRaise from their current table row and a progress count and ignore the wave; the
 * other modes multiply wave, level and trial factors. Nothing is stored here: battle, session and
 * cheat are read at the moment of the call.
 */
#include "battle/enemies/enemy_strength.h"

#include "battle/core/factors.h"
#include "battle/modes/tower_run.h"
#include "data/challenges/ruins.h"
#include "data/player/game_session.h"
#include "tables/enemy_tables.h"
#include "tables/level_tables.h"
#include "tables/patterns.h"
#include "tables/ruins_mode_tables.h"
#include "tables/tower_tables.h"
#include "tables/trial_level_tables.h"
#include "tables/wave_tables.h"

namespace {

EnemyStrength Raised(const DREnemy& enemy, const EnemyRaise& raise) {
  return {raise.Hp(enemy.Hp), Trunc(double(raise.Atk(enemy.Atk)))};
}

EnemyStrength InTower(const DREnemy& enemy) {
  const TowerRun& tower = InBattle<TowerRun>();
  return Raised(enemy,
                tower.curTowerTable ? RaiseOf(*tower.curTowerTable, tower.HighestCount) : EnemyRaise{});
}

EnemyStrength InRuins(const DREnemy& enemy) {
  Ruins& ruins = Global<Ruins>();
  const Row<DRExploreLevel> cell = *ruins.CurRuinsTable;
  // Without a current ruins row a default EnemyRaise goes through the same path, so Raised needs
  // no special case.
  return Raised(enemy, cell ? RaiseOf(*cell, ruins.BattlesWon()) : EnemyRaise{});
}

EnemyStrength InLevel(const DREnemy& enemy, const DRWaves& wave) {
  const DRLevel& level = *TheBattle().Level;
  const Row<DRTrialLevel> trial = Global<GameSession>().battleData->TrialTable;
  const float hpGrow = trial ? trial->HpGrow : 1;
  const float atkGrow = trial ? trial->AtkGrow : 1;
  // Growth is rounded up before it is added and before any factor applies: with ChallengeLevel 3,
  // HpGrowUp 1.5 and Hp 100, 4.5 becomes 5 and the base is 105.
  const double grown = enemy.Hp + Ceil(float(level.ChallengeLevel) * float(enemy.HpGrowUp));
  return {Trunc<int64_t>(grown * wave.HpGrow * level.Hp * hpGrow * App::State<EnemyHpCheat>().factor),
          Ceil(atkGrow * (wave.AtkGrow * float(enemy.Atk) * level.Atk))};
}

EnemyStrength InMode(const DREnemy& enemy, const DRWaves& wave) {
  switch (TheBattle().gameMode) {
    case GameMode::Tower:
      return InTower(enemy);
    case GameMode::Ruins:
      return InRuins(enemy);
    case GameMode::Normal:
    case GameMode::Parkour:
    case GameMode::RotaryCutter:
    case GameMode::Trial:
    case GameMode::Guild:
    case GameMode::Gold:
      break;
  }
  return InLevel(enemy, wave);
}

}  // namespace

EnemyStrength StrengthInBattle(const DREnemy& enemy, const DRWaves& wave) {
  EnemyStrength strength = InMode(enemy, wave);
  // Small factors can truncate the product to 0, so every enemy enters with at least one hit
  // point.
  strength.hp = std::max<int64_t>(strength.hp, 1);
  return strength;
}
