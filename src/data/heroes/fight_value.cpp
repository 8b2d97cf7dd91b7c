/*
 * Compares the hero's attack with the last value seen and saves it to server storage when they
 * differ. GuildDataUpdate drives this by adding up frame time.
 */
#include "data/heroes/fight_value.h"

#include "data/core/server_connection.h"
#include "data/heroes/heroes.h"
#include "data/player/server_storage.h"

void FightValue::GuildDataUpdate() {
  // Time before the heroes are loaded or during a battle doesn't count towards the interval.
  if (!Global<Heroes>().RoleInfo.Loaded()) return;
  if (Global<ServerConnection>().inFight) return;
  *curFinghtInterval += Now().real_step;
  if (*curFinghtInterval < kInterval) return;
  *curFinghtInterval = 0;
  // The timer is already back at 0, so a failed check waits a full interval before the next.
  Guard("fight value Update err", [this] { CheckRoleFightValue(); });
}

void FightValue::CheckRoleFightValue(int32_t value) {
  if (value == 0) value = Global<Heroes>().heroModel->Atk();
  if (value != *LastFightValue) UpdateRoleFightValue();
  *LastFightValue = value;
}

void FightValue::UpdateRoleFightValue() {
  auto& storage = Global<ServerStorage>().StorageData;
  storage->FightValue = Global<Heroes>().heroModel->Atk();
  storage.Save();
}
