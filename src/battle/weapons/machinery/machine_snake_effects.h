#pragma once
// What a machine snake releases.
#include "battle/projectiles/dart.h"

class MachineSnakeNode;
class MachineSnakeWeapon;

// A beam from a head to one enemy. It lasts while the head holds that enemy.
class MachineSnakeHeadLightning : public BaseWeaponEntity {
 public:
  Ref<Object> Line, EndEffectObj;
  Vec2 StartOffset;

  void InitData(MachineSnakeWeapon& weapon, LifeRef<IAtkable> target, LifeRef<MachineSnakeNode> from);

 private:
  void CustomUpdate(float seconds) override;

  LifeRef<MachineSnakeNode> head;
  LifeRef<IAtkable> curAtkTarget;
  Ticker hits_;
  DESCRIBE_MORE(BaseWeaponEntity, Line, EndEffectObj, StartOffset)
};

// Fired by a segment.
class MachineSnakeTailBullet : public Dart {
 public:
  float bullet_speed = 10;

  void InitData(BaseWeapon& weapon, Vec2 direction, int32_t dmg, int32_t through);
  DESCRIBE_MORE(Dart, bullet_speed)
};

// A ring that grows and hurts whoever it reaches.
class MachineSnakeEnergyWave : public DamageCollision {
 public:
  float time = 2;
  float start_scale = 1, end_scale = 3;

  void Init(BaseWeapon& weapon, int32_t dmg);

 private:
  void FixedStep(float seconds) override;

  float age_ = 0;
  DESCRIBE_MORE(DamageCollision, time, start_scale, end_scale)
};

// A mask that no hero had room for. It slows the first enemy it meets and explodes.
class MachineSnakeMask : public Dart {
 public:
  float exploade_range = 2;

  void InitData(BaseWeapon& weapon, Vec2 direction, int32_t dmg, int32_t buff_id);

 private:
  void HitEvent(IAtkable& victim) override;

  int32_t buff_id_ = 0;
  DESCRIBE_MORE(Dart, exploade_range)
};
