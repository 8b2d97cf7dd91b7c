#include "battle/enemies/enemy_strength.h"

#include "battle/core/factors.h"
#include "battle/modes/tower_run.h"
#include "data/challenges/ruins.h"
#include "data/levels/level_preview.h"
#include "data/player/game_session.h"
#include "tables/enemy_tables.h"
#include "tables/level_tables.h"
#include "tables/ruins_mode_tables.h"
#include "tables/tower_tables.h"
#include "tables/trial_level_tables.h"
#include "tables/wave_tables.h"

namespace {

// `wavesUp` is {hit points added, then percent}.
EnemyStrength Climbed(const DREnemy& enemy, float hpFactor, float atkFactor, const IntList& wavesUp) {
  const float added = wavesUp.size() > 0 ? float(wavesUp[0]) : 0;
  const float percent = wavesUp.size() > 1 ? float(wavesUp[1]) : 0;
  return {Trunc<int64_t>((percent / 100 + 1) * (hpFactor * float(enemy.Hp) + added)),
          MulTrunc(atkFactor, enemy.Atk)};
}

EnemyStrength InTower(const DREnemy& enemy) {
  const Row<DRChallengeData> floor = InBattle<TowerRun>().curTowerTable;
  if (!floor) return {enemy.Hp, enemy.Atk};
  return Climbed(enemy, Utils::Game::TowerAddUp(*floor, 1), Utils::Game::TowerAddUp(*floor, 0), floor->WavesUp);
}

EnemyStrength InRuins(const DREnemy& enemy) {
  const Row<DRExploreLevel> cell = *Global<Ruins>().CurRuinsTable;
  if (!cell) return {enemy.Hp, enemy.Atk};
  return Climbed(enemy, Utils::Game::RuinsAddUp(*cell, 1), Utils::Game::RuinsAddUp(*cell, 0), cell->WavesUp);
}

EnemyStrength InLevel(const DREnemy& enemy, const DRWaves& wave) {
  const DRLevel& level = *TheBattle().Level;
  const Row<DRTrialLevel> trial = Global<GameSession>().battleData->TrialTable;
  const float hpGrow = trial ? trial->HpGrow : 1;
  const float atkGrow = trial ? trial->AtkGrow : 1;
  const double grown = enemy.Hp + Ceil(float(level.ChallengeLevel) * float(enemy.HpGrowUp));
  return {Trunc<int64_t>(grown * wave.HpGrow * level.Hp * hpGrow * App::State<EnemyHpCheat>().factor),
          Ceil(atkGrow * (wave.AtkGrow * float(enemy.Atk) * level.Atk))};
}

}  // namespace

EnemyStrength StrengthInBattle(const DREnemy& enemy, const DRWaves& wave) {
  const Battle& battle = TheBattle();
  EnemyStrength strength = battle.IsTowerMode()   ? InTower(enemy)
                           : battle.IsRuinsMode() ? InRuins(enemy)
                                                  : InLevel(enemy, wave);
  strength.hp = std::max<int64_t>(strength.hp, 1);
  return strength;
}
