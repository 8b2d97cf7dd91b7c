#pragma once
// The summons on the field, and free spots for new ones.
#include "battle/battle.h"

class Summons {
 public:
  std::vector<LifeRef<ActorBase>> AllSummons;
  void AddSummonItem(ActorBase* summon);
  void RemoveSummonItem(ActorBase* summon);  // frees its spot
  void Occupy(Vec2 spot) { taken_.push_back(spot); }
  void Vacate(Vec2 spot);

  ActorBase* Within(Vec2 pos, float range) const;  // the first living one whose body reaches into the circle

  // Returns a spot away from the other summons if there is one, and marks it as taken.
  Vec2 GetSummonRandomPos(float attackRange);
  static Vec2 GetRandomPosition(float attackRange);  // any spot; nothing is marked
  bool IsPositionValid(Vec2 position) const;

 private:
  std::vector<Vec2> taken_;
};
