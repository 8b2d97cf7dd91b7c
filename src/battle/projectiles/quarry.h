#pragma once
// An enemy that something flies to. Once the enemy is gone, the place where it was seen last stands in; while
// it leaps high above the field, the place below it.
#include "battle/actors/atkable.h"

class Quarry {
 public:
  Quarry() = default;
  explicit Quarry(LifeRef<IAtkable> enemy) : enemy_(enemy) { Place(); }

  IAtkable* Get() const { return enemy_.Get(); }  // null once it is gone
  Vec2 Place();

 private:
  LifeRef<IAtkable> enemy_;
  Vec2 place_;
};

bool CanBeHit(const LifeRef<IAtkable>& target);  // it lives and does not leap above the field
