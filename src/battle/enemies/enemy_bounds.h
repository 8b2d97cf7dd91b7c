#pragma once
// Where enemies can stand: between the sides of the field, and not behind the wall.
#include "battle/battle.h"

inline Vec2 InsideEnemyBounds(Vec2 point) {
  const Battle& battle = TheBattle();
  return {std::clamp(point.x, battle.enemy_x_range.x, battle.enemy_x_range.y),
          std::max(point.y, battle.enemy_min_y)};
}
