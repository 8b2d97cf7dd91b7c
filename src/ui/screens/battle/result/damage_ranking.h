#pragma once
// Who dealt the damage in this battle: a row for each hero, the strongest first. The pause page and both
// result screens have one. Its button opens the damage meter with the exact figures.
#include "framework/objects/component_base.h"
#include "ui/framework/screen.h"
#include "util/table.h"

struct DRRole;

struct HeroDamage {
  Row<DRRole> role;
  uint64_t total = 0;
  float seconds = 0;  // the cooldowns of all its weapon's launches

  double PerSecond() const;  // rounded to tenths, so that the ranking and the meter agree
};

// Every hero of the battle, highest damage first. A hero whose weapon is still loading has 0.
std::vector<HeroDamage> RankHeroDamage();

class DamageRanking : public GameComponent {
 public:
  void RefreshDmg();
  void OnClickDmgRank();

  Prefab row;
  Ref<Object> rows;
  DESCRIBE(row, rows)
  ACTIONS(OnClickDmgRank)
};
