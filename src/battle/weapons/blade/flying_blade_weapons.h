#pragma once
// Two weapons that throw fans of straight blades, salvo after salvo, at one target, which is kept until the
// blades on their way will kill it.
#include "battle/weapons/hero_weapon.h"

class AoShuFeiDanUAV;
struct BladeThrow;

class FlyingBladeWeapon : public HeroWeapon<VolleyData> {
 public:
  float angle = 7;                // degrees between two blades of the fan
  int32_t eff_bullect_count = 0;  // further blades of the fan

 protected:
  virtual Vec2 Origin() const { return Position(); }
  virtual void Shoot(Vec2 direction) = 0;  // one blade from the origin
  Task<> Fire() override;
  DESCRIBE_MORE(HeroWeapon<VolleyData>, angle)
};

// Arcane blades, thrown by a drone that patrols above the hero. Cards add blades and salvoes, split a blade
// at its first hit, let blades explode and burn, and throw a new one from every kill.
class AoShuFeiJianWeapon : public FlyingBladeWeapon {
 public:
  // Set in the template.
  std::string UAVRes, FireBulletRes;  // the drone; the burning blade
  int32_t fire_buff_id = 0;

  // Raised by cards and gems.
  int32_t divisionAmount = 0;      // splinters of a blade
  int32_t add_divisionAmount = 0;  // further ones, if it splits at all
  float division_dmg_rate = 0, division_dmg_eff = 0;
  bool is_explode = false;
  int32_t division_explode_dmg = 0;  // set when the card is taken; 0: splinters do not explode
  bool enable_fire_bullet = false;
  bool is_kill_gen_bullet = false;

  void SecondaryShoot(Vec2 direction, Vec2 start, IAtkable& ignored);  // a splinter
  void WeaponKillTarget(ActorBase& victim) override;
  void WeaponDestoryEvent() override;

 protected:
  void OnEquip() override;
  void OnPick(int32_t type, const Pick& p) override;
  void PlayAttackAnim() override;
  void Emitter() override;
  Vec2 Origin() const override;
  void Shoot(Vec2 direction) override;

 private:
  void Throw(const std::string& res, Vec2 start, const BladeThrow& blade);

  LifeRef<AoShuFeiDanUAV> uav;
  DESCRIBE_MORE(FlyingBladeWeapon, UAVRes, FireBulletRes, fire_buff_id)
  LASTS_MORE(BaseWeapon, division_explode_dmg)
};

// Knives, thrown by the hero himself. Cards add knives, salvoes, pass-through, knock-back and bleeding.
class AoShuFeiJianWeapon2 : public FlyingBladeWeapon {
 public:
  // The bleeding: plain, longer, stronger, and both.
  int32_t blood_buff_id = 0, blood_timeup_buff_id = 0, blood_dmgup_buff_id = 0,
          blood_timeup_dmgup_buff_id = 0;

 protected:
  void OnPick(int32_t type, const Pick& p) override;
  void Shoot(Vec2 direction) override;

 private:
  void ChooseBleeding();

  bool bleeds_ = false, have_timeup_buff = false, have_dmgup_buff = false;
  DESCRIBE_MORE(FlyingBladeWeapon, blood_buff_id, blood_timeup_buff_id, blood_dmgup_buff_id,
                blood_timeup_dmgup_buff_id)
};
