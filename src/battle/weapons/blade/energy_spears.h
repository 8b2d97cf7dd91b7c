#pragma once
// What the energy spear weapon puts on the field.
#include "battle/projectiles/dart.h"
#include "battle/weapons/blade/blades.h"

class EnergySpearWeapon;

// A copy of the hero. It dashes beside an enemy, strikes, jumps on to the next, and at last flies home.
class EnergySpearCopy : public DamageCollision {
 public:
  float hit_delay = 0.5f;     // seconds from its arrival to the strike
  float x_offset = 1;         // it stops so far beside the enemy
  float attack_range = 0.2f;  // so near, it has arrived
  Ref<Object> chongfeng;      // its figure, drawn facing right

  void InitData(EnergySpearWeapon& sent_by, LifeRef<IAtkable> enemy);

 protected:
  void FixedStep(float seconds) override;
  void OnEnd() override;
  bool IsViewoutDestory() const override { return false; }

 private:
  enum class EnergySpearState { Move, Attack, Back };

  void Dash(float seconds);
  void Thrust();
  void SetBackState();
  bool MoveTo(Vec2 goal, float seconds);  // true once it has arrived
  void Face(Vec2 point);

  Ref<EnergySpearWeapon> weapon;
  EnergySpearState curr_state = EnergySpearState::Move;
  Quarry target;
  float until_strike_ = 0;
  int32_t jump_times = 0;  // left
  int32_t attack_count = 0;
  DESCRIBE_MORE(DamageCollision, hit_delay, x_offset, attack_range, chongfeng)
};

// A small spear. It flies straight at a speed of its own and may stun.
class EnergySpearBullet : public Dart {
 public:
  float move_speed = 5;

  virtual void InitData(EnergySpearWeapon& thrown_by, Vec2 direction, int32_t dmg);

 protected:
  void AfterHit(IAtkable& victim, int32_t dmg) override;

 private:
  Ref<EnergySpearWeapon> weapon;
  DESCRIBE_MORE(Dart, move_speed)
};

// A spear of the rank. It passes through everything and pushes nobody.
class EnergySpearMultipleBullet : public EnergySpearBullet {
 public:
  void InitData(EnergySpearWeapon& thrown_by, Vec2 direction, int32_t dmg) override;
  DESCRIBE_MORE(EnergySpearBullet)
};

// The great spear. It grows where it appears and whirls up through the enemies until it has left the view.
class EnergySpearBig : public Dart {
 public:
  float move_speed = 6;

  void InitData(EnergySpearWeapon& weapon, int32_t dmg);
  DESCRIBE_MORE(Dart, move_speed)
};
