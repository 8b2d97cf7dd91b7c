#pragma once
// What the claw machine weapon puts on the field.
#include "battle/projectiles/base_weapon_entity.h"

class ClawMachineWeapon;

// The claw. It comes down from the top onto the point where it was placed, closes, carries its catch up the
// field and opens.
class ClawMachineBullet : public BaseWeaponEntity {
 public:
  float to_target_time = 0.4f;   // seconds of the descent
  float enemy_drop_time = 0.3f;  // of an enemy's fall, which ends with the claw
  float enemy_drop_y = 1;        // mean height of a fall
  float enemy_drop_r = 0.3f;     // spread of its landing
  Vec2 Dir{1, 0};                // of its right axis

  void InitData(ClawMachineWeapon& sent_by);
  bool Carries(const Enemy& enemy) const;

 private:
  Task<> Work(Vec2 target);
  void CatchFunc();
  Task<> MoveBack();
  void Carry();
  void DropSome();
  Task<> Drop(LifeRef<Enemy> enemy);
  void ReleaseCatch();

  Ref<ClawMachineWeapon> weapon;
  std::vector<LifeRef<Enemy>> catch_list;
  DESCRIBE_MORE(BaseWeaponEntity, to_target_time, enemy_drop_time, enemy_drop_y, enemy_drop_r, Dir)
};

// Left by an enemy that dies in a claw.
class ClawMachineBomb : public BaseWeaponEntity {
 public:
  float explode_delay = 0.5f;
  float ExplodeRange = 2;  // diameter

  void InitData(BaseWeapon& weapon, int32_t dmg);

 private:
  Task<> Explode();
  DESCRIBE_MORE(BaseWeaponEntity, explode_delay, ExplodeRange)
};
