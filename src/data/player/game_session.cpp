/*
 * Holds what the current battle is fought on. Choosing a level, trial or gacha row also notes it
 * in the local save.
 */
#include "data/player/game_session.h"

#include "data/player/local_save.h"
#include "framework/storage/data_changes.h"
#include "tables/draw_tables.h"
#include "tables/level_tables.h"
#include "tables/trial_level_tables.h"

std::string BattleData::SetLevelTable(Row<DRLevel> level, int32_t art, IntList term) {
  CurLevelTable = level;
  // A trial fought earlier must not linger beside the new level.
  TrialTable = {};
  Term = std::move(term);
  const auto count = int32_t(level->Res.size());
  if (art >= count)
    LogWarning(engine::Format("关卡资源数组越界 {0} / {1}", {std::to_string(art), std::to_string(count)}));
  // With three resources, an art of 3 or -1 becomes a random one of 0 to 2. The index drawn is
  // what gets saved, so the save names the art really used.
  if (art < 0 || art >= count) art = App::Current().fight.Below(count);
  Global<LocalSave>().SaveEnterLevel(level->Id, art);
  return level->Res.at(art);
}
void BattleData::SetTrialTable(Row<DRTrialLevel> table, int32_t hero) {
  TrialTable = table;
  Global<LocalSave>().SaveEnterTrialStage(hero);
}
void BattleData::SetGachaTrailTable(Row<DRGachaTrail> table) {
  ActivityTrailTable = table;
  Global<LocalSave>().SaveGachaTrail(table->Id);
}
void BattleData::SetGoldModeSpecialTable(Row<DRLevelSpecialTime> table) {
  // No row means the ordinary difficulty, 1.
  Difficulty = table ? table->Difficulty : 1;
  GoldModeSpecialTable = table;
}

void AccountUserData::Set(int which, uint32_t id) {
  ids_[which] = id;
  DataContainerUpdateEventManager::AddEvent("AccountUserData");
}
