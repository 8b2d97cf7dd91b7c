#pragma once
// The fence that some waves put around a boss fight. It stands until the last boss has fallen.
#include "battle/battle.h"

class ActorEntity;

class BossFence : public BattleFeature {
 public:
  Ref<ActorEntity> curFence;
  Vec2 FencePos;

  Task<> BattleWalls(std::string templateName);
  void Remove();
  bool Stands() const { return FencePos != Vec2{}; }  // from the moment it has been asked for
  bool OnItsWay() const { return Stands() && !curFence; }
  static Vec2 GetBossEventPos();
  // A random one of the fence's move points within range of the hero; the hero's position without one.
  Vec2 GetCommnadMovePos(float range) const;
};
