#pragma once
// What the ice cannon weapon puts on the field. An angle of 0 fires to the right, 180 to the left.
#include "battle/effects/effect.h"
#include "battle/projectiles/damage_custom.h"

class Enemy;
class IceCannonWeapon;

// The beam. Whoever has touched it is hurt at every tick until it ends, wherever he walks.
class IceCannon : public DamageCustom {
 public:
  Vec2 OriginPos;  // of the muzzle, from a hero who faces right

  void InitIceCannon(IceCannonWeapon& fired_by, Vec2 pos, float angle);

 protected:
  void CustomUpdate(float seconds) override;

 private:
  void CollectEnemies();
  void Tick();
  void LeaveWall();

  Ref<IceCannonWeapon> weapon;
  std::vector<LifeRef<IAtkable>> Enemies;
  std::optional<double> lastTick;  // game time
  int32_t HitCount = 0;
  float _IceWallDuration = 0;
  DESCRIBE_MORE(DamageCustom, OriginPos)
};

// The mist at the muzzle. It lasts as long as the beam.
class IceCannonDust : public DamageCustom {
 public:
  Vec2 OriginPos;
  Ref<Object> SpineNode;  // the art that is mirrored; optional

  void SetData(IceCannonWeapon& weapon, float angle, Vec2 pos);

 protected:
  void CustomUpdate(float seconds) override;
  DESCRIBE_MORE(DamageCustom, OriginPos, SpineNode)
};

// A wall of ice across the field. It holds the walkers that reach it from above until it has melted.
class IceWallEffect : public Effect {
 public:
  void SetData(float melts_after, Vec2 pos, IceCannonWeapon& weapon);

  void SubTriggerStay2D(engine::Collider& other) override;
  void OnReleasePool() override;

 private:
  void PhysicsStep() override;

  Ref<IceCannonWeapon> _weapon;
  std::vector<LifeRef<Enemy>> Enemies;
  Vec2 ColliderSize;
  DESCRIBE_MORE(Effect)
};
