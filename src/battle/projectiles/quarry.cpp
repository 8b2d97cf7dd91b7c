/*
 * Works out from an enemy's height where something should fly to and whether the enemy can be hit
 * there; non-enemies count as height 0.
 */
#include "battle/projectiles/quarry.h"

#include "battle/enemies/enemy.h"

namespace {

float HeightOf(const LifeRef<IAtkable>& target) {
  const Enemy* enemy = target ? target->AsEnemy() : nullptr;
  return enemy ? enemy->Height : 0;
}

}  // namespace

bool CanBeHit(const LifeRef<IAtkable>& target) { return target && target->Alive() && HeightOf(target) <= 0; }

Vec2 Quarry::Place() {
  if (enemy_) place_ = enemy_->ActorPosCache - Vec2{0, HeightOf(enemy_)};
  return place_;
}
