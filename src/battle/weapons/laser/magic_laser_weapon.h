#pragma once
// The hero holds a laser on the enemy nearest to the wall. It hurts at a fixed tick, also those it crosses,
// and moves on when its target dies. Cards bend it on to further enemies, focus it on the main target, add
// explosions, burning and knock-back, and send pairs of missiles along it.
#include "battle/projectiles/tethers.h"
#include "battle/weapons/casting_weapon.h"

class MagicLaserEffect;

class MagicLaserWeapon : public CastWeapon<VolleyData> {
 public:
  // Set in the template.
  std::string BulletResName;  // a missile
  float bullet_interval = 0.2f, bullet_speed = 10, bullet_duration = 5;
  float knock_back = 0.2f;      // once the card is chosen
  float step_dmg_max_step = 5;  // ticks until the focus is at its strongest
  int32_t fire_buff_id = 0, MagicLaserEnemyDmgDownBuffId = 0;

  // Raised by cards and gems.
  float reflect_laser_dmg_factor = 0, add_reflect_laser_dmg_factor = 0;
  float main_target_dmg_eff = 0;           // the focus: an extra hit on the main target, as a share of damage
  float main_target_step_dmg_max_eff = 0;  // by how much the focus grows
  float new_target_time = 0;               // seconds of a swing to the main target; 0: it jumps
  bool is_exploade = false;
  bool main_target_freeze_add_amount = false;  // one more target while the main one is frozen
  int32_t bullet_dmg = 0;                      // of a missile, set when the card is taken; 0: none
  float MagicLaserEnemyDmgDownChance = 0;
  float MagicLaserDmgUpWhenKill_Skin_Param = 0;  // bonus for each kill of the same laser

  Tethers aroundActors;  // the main target, then those that the laser is bent to
  Vec2 curr_main_target_pos;

  void ReGetTargets();
  bool IsMainTargetAlive() const { return aroundActors.First(); }
  // Behind the main target. Without a card it is 0, which stands for the laser's own damage.
  int32_t reflect_laser_dmg() const {
    return OfAttack(reflect_laser_dmg_factor, add_reflect_laser_dmg_factor);
  }

 protected:
  void OnShown(const Shown& shown) override;
  void OnEquip() override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Cast() override;
  Task<> Fire() override;
  WeaponType GetWeaponType() const override { return WeaponType::LinkLaser; }

 private:
  IAtkable* GetMainTarget() const;
  Task<> StartShoot();  // the missiles
  void ShootBullet(Vec2 direction, Vec2 start);

  LifeRef<MagicLaserEffect> magicLaser;
  DESCRIBE_MORE(CastWeapon<VolleyData>, BulletResName, bullet_interval, bullet_speed, bullet_duration,
                knock_back, step_dmg_max_step, fire_buff_id, MagicLaserEnemyDmgDownBuffId)
  LASTS_MORE(BaseWeapon, bullet_dmg)
};
