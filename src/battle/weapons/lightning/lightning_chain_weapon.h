#pragma once
// Balls of lightning appear in an arc above the hero. Each in turn runs to the enemy nearest to the wall and
// on through random others, and strikes every one of them once; the chain keeps its targets while they live.
// Cards add balls, links, paralysis, explosions and a pull, hurt those who stand between two targets, and
// make paralysed enemies throw a bolt when they are hurt.
#include "battle/projectiles/tethers.h"
#include "battle/weapons/casting_weapon.h"
#include "battle/weapons/conjured.h"

class Effect;

class LightningChainWeapon : public CastWeapon<VolleyData> {
 public:
  // Set in the template.
  int32_t LinkCount = 0;         // targets of a chain
  float chain_interval = 0;      // seconds that a link takes to grow
  float land_anim_delay = 0.5f;  // least seconds from the balls' appearance to the closing animation
  Vec2 rotate_pos;               // the centre of the arc, from the weapon
  float rotate_dis = 1.5f;       // its radius
  std::string lightningball_effect_res, LightningRes;  // a ball; the bolt of a paralysed enemy
  int32_t palsy_buff_id = 0, dizzy_dmg_up_buff_id = 0, GemLightningChainBurnBuffId = 0;
  float drag_effect_range = 0, drag_effect_speed = 0, drag_effect_time = 0;

  // Raised by cards and gems.
  bool enable_palsy_buff = false;
  bool enable_exploade = false;
  bool enable_explode_palsy_buff = false;
  bool enable_dizzy_dmg_up_buff = false;
  bool enable_pull_effect = false;
  float attack_line_dmg_rate = 0;           // share of damage() for those between two targets
  float palsy_hurt_lightning_dmg_rate = 0;  // share of origin_damage() of a paralysed enemy's bolt
  float GemLightningChainBurnChance = 0;

  void RaycastLine();                       // hurts those who stand between two targets
  void DragRangeTargets(IAtkable& struck);  // pulls its neighbours towards it
  void WeaponDestoryEvent() override;

 protected:
  void OwnerDied() override;
  void OnEquip() override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Cast() override;
  Task<> Fire() override;
  WeaponType GetWeaponType() const override { return WeaponType::LinkLaser; }

 private:
  void SpawnBullet(float grow_seconds);
  void ReGetTargets();
  Task<> RunChain(LifeRef<Effect> ball);
  void OnEnemyHurt(ActorBase* enemy);

  Conjured<Effect> lightningballs;
  Tethers aroundActors;  // the targets, in the order of the links
  DESCRIBE_MORE(CastWeapon<VolleyData>, LinkCount, chain_interval, land_anim_delay, rotate_pos, rotate_dis,
                lightningball_effect_res, LightningRes, palsy_buff_id, dizzy_dmg_up_buff_id,
                GemLightningChainBurnBuffId, drag_effect_range, drag_effect_speed, drag_effect_time)
};
