/*
 * Reads the tower run's HighestCount only in tower mode; otherwise the level supplies the text.
 */
#include "battle/ui/fight_name.h"

#include "battle/modes/tower_run.h"
#include "tables/level_tables.h"

void SetFightName(const Ref<engine::Label>& label) {
  if (TheBattle().IsTowerMode())
    TextExtend::SetText(label, "TrialTowerLevel", InBattle<TowerRun>().HighestCount);
  else
    TextExtend::SetText(label, TheBattle().Level->Name);
}
