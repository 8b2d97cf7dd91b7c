#pragma once
// What sets off a skill of the wall.
#include <cstddef>

enum class WallSkillTriggerType {
  None,
  Attacked,  // an enemy attacks the wall
  Hurt,      // a hit gets past the wall's reductions
  BattleBegin,
  WallDistance  // an enemy comes near
};
inline constexpr size_t kWallSkillTriggerTypes = 5;
