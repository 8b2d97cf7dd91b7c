/*
 * Records an enemy's handbook id on the first meeting and decides whether its introduction tip
 * appears.
 */
#include "battle/enemies/first_sighting.h"

#include "battle/scene/battle_tips.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/kills.h"
#include "data/handbook/handbooks.h"
#include "data/player/local_save.h"
#include "tables/enemy_tables.h"
#include "tables/function_unlock_tables.h"
#include "util/contains.h"
#include "util/time_help.h"

void CheckNewEnemy(Row<DREnemy> enemy) {
  IntList& met = *Global<Handbooks>().Have_Enmeys;
  if (Contains(met, enemy->GuideListId)) return;
  // Noted before the checks below, so a tip that is held back now does not come up at a later
  // meeting.
  met.push_back(enemy->GuideListId);
  // Before a fight was closed and continued, it has introduced those who fell in it and those who come back.
  if (InBattle<Kills>().KillEnemyMap.Find(enemy->GuideListId) || InBattle<FightSave>().Restoring()) return;

  const auto entry = Utils::Table::Load<DRGuideList>(enemy->GuideListId);
  // An enemy without a guide row is still introduced; only a row that says so hides it.
  if (entry && !entry->IsShow) return;
  LocalSave& save = Global<LocalSave>();
  if (const int64_t muted = save->NotShowNewEnmeyTime; muted > 0) {
    if (!Utils::TimeHelp::AnotherDay(muted)) return;
    // Zero means not muted, so once a new day has lifted the mute, later enemies skip the day
    // test.
    save.Set(&SaveData::NotShowNewEnmeyTime, int64_t(0));
  }
  InBattle<BattleTips>().ShowNewEnemyTips(enemy);
}
