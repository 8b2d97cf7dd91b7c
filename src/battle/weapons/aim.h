#pragma once
// Choosing targets and laying out shots.
#include "framework/base.h"

class BaseWeapon;
class IAtkable;

// The target that a weapon stays on from shot to shot. A new one is the enemy nearest to the wall, with the
// weapon's damage reserved on it. All three return null when there is no enemy.
class Aim {
 public:
  explicit Aim(const BaseWeapon& weapon) : weapon_(weapon) {}

  IAtkable* Remembered();  // an enemy is kept while it lives and is in view
  // Kept until the shots on their way will kill it. Every call reserves the weapon's damage.
  IAtkable* Unspent();
  IAtkable* First(int32_t shot);  // the remembered target for shot 0, a random enemy for later ones

 private:
  const BaseWeapon& weapon_;
  LifeRef<IAtkable> target_;
};

inline constexpr Vec2 kUp{0, 1};
inline constexpr float kStartHeight = 1;  // of what rises from the wall

// On the wall, below the target; in the middle without one.
Vec2 StartUnder(const IAtkable* target);

// The unit vector towards a target; straight up without one.
Vec2 Toward(Vec2 from, const IAtkable* target);
// The same, but a random direction if the target stands exactly there, so that a shot never stands still.
Vec2 TowardOrAnywhere(Vec2 from, const IAtkable& target);
// Shot `index` of a fan around a direction: straight on, then one step right, left, two steps right...
Vec2 Fan(Vec2 direction, int32_t index, float step_degrees);
// The direction of item `index` of `count` that are spread over half a circle around an angle.
Vec2 Arc(int32_t index, int32_t count, float middle_degrees);
// The direction of splinter `index`: a random lean, the first two upwards and the others downwards.
Vec2 Scatter(int32_t index);
Vec2 RandomDirection();
