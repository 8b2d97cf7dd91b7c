/*
 * Finds the factor on the enemies' strength by level type and turns it into percentages for
 * display. Tower and ruins levels scale with the player's progress, trial levels take their
 * stage's growth, and the level's own numbers serve all other cases.
 */
#include "battle/result/battle_estimates.h"

#include "battle/modes/tower_run.h"
#include "data/challenges/ruins.h"
#include "data/levels/level_rules.h"
#include "data/player/game_session.h"
#include "tables/level_tables.h"
#include "tables/patterns.h"
#include "tables/ruins_mode_tables.h"
#include "tables/tower_tables.h"
#include "tables/trial_level_tables.h"

namespace Utils::Game {
namespace {

float Factor(const EnemyRaise& raise, bool hp) { return float(hp ? raise.hp : raise.atk); }
// 1.25 gives 25; a factor below 1, such as 0.8, gives 0 and not -20.
int32_t PercentAbove1(float factor) { return std::max(0, int32_t(std::lround((factor - 1) * 100))); }

}  // namespace

float TowerAddUp(const DRChallengeData& floor, bool IsHpUp) {
  return Factor(RaiseOf(floor, InBattle<TowerRun>().HighestCount), IsHpUp);
}

float RuinsAddUp(const DRExploreLevel& cell, bool IsHpUp) {
  return Factor(RaiseOf(cell, Global<Ruins>().BattlesWon()), IsHpUp);
}

float GetLevelAddAtkOrHp(const DRLevel& level, bool IsHp) {
  if (TypeOf(level) == LevelType::Tower) {
    // Only a battle has a tower run to ask. Outside one, a tower level is logged and falls through
    // to its own numbers, since neither later type check matches.
    if (Battle::Instance()) return TowerAddUp(*InBattle<TowerRun>().curTowerTable, IsHp);
    LogInfo("不该是爬塔类型关卡 " + std::to_string(level.Id));
  }
  const Row<DRExploreLevel> cell = *Global<Ruins>().CurRuinsTable;
  if (TypeOf(level) == LevelType::Ruins && cell) return RuinsAddUp(*cell, IsHp);
  // The stages of the hero trial share a few levels.
  const auto stage = Global<GameSession>().battleData->TrialTable;
  // Like a ruins level without a current cell, a trial level without a stage uses the level's own
  // numbers.
  if (TypeOf(level) == LevelType::Trial && stage) return IsHp ? stage->HpGrow : stage->AtkGrow;
  return IsHp ? level.Hp : level.Atk;
}

StringIntMap GetLevelEnemyDescData(const DRLevel& level) {
  return {{"EnemyAtkUp", PercentAbove1(GetLevelAddAtkOrHp(level, false))},
          {"EnemyHpUp", PercentAbove1(GetLevelAddAtkOrHp(level, true))}};
}

IntMap GetTowerRewardData() { return GetTowerRewardData(InBattle<TowerRun>().TowerFloorCount); }

}  // namespace Utils::Game
