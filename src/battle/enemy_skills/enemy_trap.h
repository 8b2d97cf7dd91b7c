#pragma once
// A patch that an enemy's projectile, bomb, charge or jump leaves behind. It hurts the hero's side for a
// while.
#include "battle/enemy_skills/skill_source.h"
#include "battle/projectiles/damage_custom.h"

class EnemyTrap : public DamageArea {
 public:
  float DestoryTime = 3;  // seconds
  float Range = 1;        // diameter
  float DmgRatio = 1;     // share of its creator's damage
  float DmgInerval = 0.1f;

  static void Lay(const SkillSource& source, std::string_view res, Vec2 at);  // an empty name does nothing
  void InitTrap();  // once its source has started it
  DESCRIBE_MORE(DamageArea, DestoryTime, Range, DmgRatio, DmgInerval)
};
