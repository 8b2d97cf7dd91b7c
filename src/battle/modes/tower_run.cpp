/*
 * Leads a tower run from floor to floor within one battle. InitTowerData reads the player's record
 * once, and UpdateTotalTowerFloorCount derives totals, choices and enemy effects from it and the
 * current floor. UpdateNextFloorData repeats that derivation for each further floor before it sets
 * up the level.
 */
#include "battle/modes/tower_run.h"

#include "battle/core/battle_entity_pool.h"
#include "battle/modes/enemy_effects.h"
#include "battle/scene/fight_save.h"
#include "data/challenges/tower_climb.h"
#include "data/levels/level_rules.h"
#include "data/player/game_session.h"
#include "engine/assets/resources.h"
#include "tables/level_tables.h"
#include "tables/tower_tables.h"
#include "user.pb.h"
#include "util/random.h"

namespace {
constexpr int32_t kFloorsPerCleanUp = 10;
}  // namespace

void TowerRun::InitTowerData() {
  const Battle& battle = TheBattle();
  // In other modes both floor totals stay 0, so HasNextFloor is false.
  if (LevelType(battle.Level->Type) != LevelType::Tower) return;
  if (battle.ContinueFight) TowerFloorCount = std::max(1, InBattle<FightSave>().Saved().TrailStage);
  const auto& record = *Global<TowerClimb>().newTowerInfo;
  max_floors_ = Utils::Game::GetTowerMaxCount();
  passed_before_ = record.stageid();
  highest_before_ = record.totalstage();
  UpdateTotalTowerFloorCount();
}

void TowerRun::UpdateTotalTowerFloorCount() {
  InBattle<EnemyEffects>().SetTowerFury(false);
  // With 48 floors passed, a maximum of 50 and floor 3 of this run the total is 50, not 51, and
  // HasNextFloor turns false.
  total_floors_ = std::min(max_floors_, passed_before_ + TowerFloorCount);
  HighestCount = highest_before_ + TowerFloorCount;
  const auto floor = Utils::Table::Load<DRChallengeData>(TowerFloorCount);
  if (!floor) return;
  curTowerTable = floor;
  TheBattle().SelectSkillTimes = floor->ChooseSkillTimes;
  InBattle<EnemyEffects>().GetRandomEnemyEffectTable(*floor, TowerFloorCount < 2);
}

int32_t TowerRun::FloorsClimbed() const { return TowerFloorCount - (TheBattle().IsVictory ? 0 : 1); }

void TowerRun::UpdateNextFloorData() {
  BattleData& data = *Global<GameSession>().battleData;
  data.IsContinueFight = false;
  // Tested before the increment, so it runs after floors 10, 20 and so on.
  if (TowerFloorCount % kFloorsPerCleanUp == 0) {
    BattleEntityPool::RemoveParked();
    App::State<engine::Resources>().DropUnused();
  }
  ++TowerFloorCount;
  // This must precede the choice of a level, which draws from the new floor's LevelGroups.
  UpdateTotalTowerFloorCount();
  if (const auto level = Utils::Table::Load<DRLevel>(Utils::RandomList(curTowerTable->LevelGroups)))
    data.SetLevelTable(level, -1, {});
  TheBattle().InitDataInfo();
  TheBattle().OnNextFloor.Raise();
}
