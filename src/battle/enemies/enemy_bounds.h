#pragma once
// Where enemies can stand: between the sides of the field, and not behind the wall.
#include "battle/battle.h"

// `size` is the scale of the enemy's art. The sides suit common enemies; large ones stay further inside, so
// that the whole figure is in view.
inline Vec2 InsideEnemyBounds(Vec2 point, float size = 1) {
  constexpr float kHalfWidth = 0.4f;  // of a figure of size 1
  const Battle& battle = TheBattle();
  const float inset = kHalfWidth * std::max(size - 1, 0.0f);
  return {std::clamp(point.x, battle.enemy_x_range.x + inset, battle.enemy_x_range.y - inset),
          std::max(point.y, battle.enemy_min_y)};
}
