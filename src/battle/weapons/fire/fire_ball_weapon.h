#pragma once
// Balls of fire grow in a ring around the hero, then fly one after another at the enemy nearest to the wall
// and explode at their first hit. Cards add balls, pass-through, burning, stun, sparks, an explosion where a
// burning enemy dies, and a greater ball that explodes at every hit.
#include "battle/weapons/fire/fire_volley_weapon.h"

class FireBall;

class FireBallWeapon : public FireVolleyWeapon<FireBall> {
 public:
  // Set in the template.
  float rotate_speed = 150;                                     // degrees a second
  std::string spark_res, yin_ran_explode_res, yan_bao_shu_res;  // spark, death explosion, greater ball
  float division_dmg_eff = 0;                                   // bonus of the sparks
  int32_t fire_buff_id = 0, ext_fire_buff_id = 0, fire_explode_buff_id = 0, giddy_buff_id = 0;

  // Raised by cards.
  float fireBallExplodeDmgFactor = 0, fireBallExplodeDmgParam = 0;
  int32_t divisionAmount = 0;  // sparks of a ball
  float division_dmg_rate = 0;
  bool enable_fire_buff = false;     // explosions set enemies on fire
  bool enable_fire_explode = false;  // they strike twice, the first time with a burn of its own
  bool enable_dead_explode = false;
  bool enable_yan_bao_shu = false;  // the greater ball

  void SecondaryShoot(Vec2 direction, Vec2 start, IAtkable& ignored);  // a spark
  void WeaponDestoryEvent() override;

 protected:
  void OnShown(const Shown& shown) override;
  void OnEquip() override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Fire() override;
  void CustomUpdate() override;

 private:
  void SpawnBullet(float grow_seconds) override;
  void OnEnemyDead(ActorBase* enemy);

  float rotate_timer = 0;
  float rotate_space = 0;  // degrees between two balls
  DESCRIBE_MORE(FireVolleyWeapon<FireBall>, rotate_speed, spark_res, yin_ran_explode_res, yan_bao_shu_res,
                division_dmg_eff, fire_buff_id, ext_fire_buff_id, fire_explode_buff_id, giddy_buff_id)
};
