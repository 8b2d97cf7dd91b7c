/*
 * Chooses between the tower's highest count, the trial stage's id and the level's name. The tower
 * is tested first, and a trial without a stage row falls back to the level's name.
 */
#include "ui/screens/battle/fight_name.h"

#include "battle/modes/tower_run.h"
#include "data/player/game_session.h"
#include "tables/level_tables.h"
#include "tables/trial_level_tables.h"

void SetFightName(const Ref<engine::Label>& label) {
  const Battle& battle = TheBattle();
  const Row<DRTrialLevel> stage = Global<GameSession>().battleData->TrialTable;
  if (battle.IsTowerMode())
    TextExtend::SetText(label, "TrialTowerLevel", InBattle<TowerRun>().HighestCount);
  else if (battle.gameMode == GameMode::Trial && stage)
    TextExtend::SetText(label, "TrialTowerLevel", stage->Id);
  else
    TextExtend::SetText(label, battle.Level->Name);
}
