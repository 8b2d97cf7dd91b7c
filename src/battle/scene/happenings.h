#pragma once
// Announces each time when something of the tables acts in a fight: an enemy uses a skill, an effect of worn
// equipment helps, a drop is picked up. Whoever plays the game for us counts them, since a row that nobody
// ever meets is of no use.
#include "battle/battle.h"

enum class Happening {
  EnemySkill,      // a row of Weapon; `actor` is the enemy
  Transformation,  // the row of Enemy that the enemy becomes
  WornEffect,      // EquipmentEff
  WallWeapon,      // Weapon
  Drop,            // Item
  FieldEvent       // LevelEvent
};

struct Happenings {
  Event<Happening, int32_t, const ActorBase*> OnHappening;
};

inline void Report(Happening what, int32_t row, const ActorBase* actor = nullptr) {
  if (Battle::Instance()) InBattle<Happenings>().OnHappening.Raise(what, row, actor);
}
