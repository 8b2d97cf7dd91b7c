/*
 * Fire launches each bird from below its target, and the bird flies on by itself, reading speed,
 * buffs and oil settings from here. As it climbs it calls ShootOil, which lays a patch with damage
 * and life taken from the cards picked so far.
 */
#include "battle/weapons/fire/fire_bird_weapon.h"

#include "battle/actors/atkable.h"
#include "battle/projectiles/damage_custom.h"
#include "battle/weapons/fire/fire_bird_bullet.h"

REGISTER(FireBirdWeapon);

namespace Skill = Const::SkillType;

void FireBirdWeapon::OnShown(const Shown& shown) {
  shown.Get(Attr::RangeDamage, weaponDmgParam);
  shown.Get(Attr::DamageDistance, _range);
}

void FireBirdWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::FireBirdDmgUp:
      dmgParam += p[1];
      break;
    case Skill::FireBirdHitback:
      beatBackPower += p[1];
      break;
    case Skill::FireBirdAmount:
      EffectAmount += p.n(1);
      dmgParam += p[2];
      break;
    case Skill::FireBirdSpeed:
      eff_speed_factor += p[1];
      SetCoolDown(p[2]);
      break;
    case Skill::FireBirdSize:
      Effect_rangeModify += p[1];
      break;
    case Skill::FireBirdOilDmg:
      // Multiplied, so picks compound: two of 0.5 make 1.5 * 1.5 = 2.25 times the rate, not 2.
      oil_dmg_rate *= 1 + p[1];
      break;
    case Skill::FireBirdOil:
      enable_FireBirdOil = true;
      eff_oil_time += p[1];
      // The factor is replaced by a later pick, while the added time above keeps growing.
      oil_dmg_factor = p[5];
      break;
    case Skill::FireBirdFire:
      hitBuffs.Add(fire_buff_id);
      break;
    case Skill::FireBirdOilTime:
      eff_oil_time += p[1];
      break;
    case Skill::FireBirdCoolDown:
      SetCoolDown(p[1]);
      break;
  }
}

Task<> FireBirdWeapon::Fire() {
  return Volley([this](int32_t shot) {
    Emit<FireBirdBullet>(ResName(), StartUnder(aim.First(shot)), [this](auto& bird) { bird.Init(*this); });
  });
}

void FireBirdWeapon::ShootOil(Vec2 at) {
  Emit<Patch>(fire_oil_res, at, [this](Patch& oil) {
    oil.Lay(*this, Part(oil_dmg_factor, oil_dmg_rate), oil.ExistTime + eff_oil_time);
  });
}
