/*
 * Throws fans of blades in salvoes. FlyingBladeWeapon::Fire() finds the direction and spreads the
 * fan, and the virtual Shoot() makes each blade, so the two weapons differ in where a blade starts
 * and what it carries. The arcane weapon works through a drone and does not fire without it. It
 * writes damage, splinters and explosion into a BladeThrow at the throw, so later cards do not
 * change these for blades already in the air.
 */
#include "battle/weapons/blade/flying_blade_weapons.h"

#include "battle/actors/actor_base.h"
#include "battle/weapons/blade/flying_blades.h"

REGISTER(AoShuFeiJianWeapon);
REGISTER(AoShuFeiJianWeapon2);

namespace Skill = Const::SkillType;

Task<> FlyingBladeWeapon::Fire() {
  return Volley([this](int32_t) {
    // The target is asked for once per salvo, so all blades of a fan spread around one direction.
    const Vec2 direction = Toward(Origin(), aim.Unspent());
    // Runs up to and including the number of further blades: 0 still throws one blade and 2 throw
    // three.
    for (int32_t i = 0; i <= eff_bullect_count; ++i) Shoot(Fan(direction, i, angle));
  });
}

// ---- Arcane blades

void AoShuFeiJianWeapon::OnEquip() {
  add_divisionAmount = int32_t(Gem(Skill::AddDivisionAmount));
  // Not by Emit(): without it the weapon would never fire, so it comes even if the hero has fallen by then.
  BattleEntityPool::Get<AoShuFeiDanUAV>(UAVRes, EntityType::Effect, *this, [this](AoShuFeiDanUAV& drone) {
    drone.object().SetPosition(Position());
    drone.SetVisible(true);
    drone.Init();
    // Until this is set, Emitter() does nothing and Origin() falls back to the weapon's own
    // position.
    uav = drone;
  });
}

// The drone was taken from the pool for this weapon alone, so the weapon has to hand it back.
void AoShuFeiJianWeapon::WeaponDestoryEvent() { BattleEntityPool::Release(uav.Get()); }

void AoShuFeiJianWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::AoShuFeiDanZengFu:
    case Skill::AoShuZengFuA:
    case Skill::AoShuZengFuB:  // a card of the magic laser
    case Skill::FeiDanZengFuA:
      dmgParam += p[1];
      break;
    case Skill::FeiDanQiShe:
      eff_bullect_count += p.n(1);
      dmgParam += p[2];
      break;
    case Skill::FeiDanLianFa:
    case Skill::EWaiYiLun:
      EffectAmount += p.n(1);
      dmgParam += p[2];
      break;
    case Skill::KuoSanFeiDan:
    case Skill::FeiDanSiJian:
      // Both splitting cards replace the number and the share of damage, so the later one counts.
      // The bonus in division_dmg_eff is kept.
      divisionAmount = p.n(1);
      division_dmg_rate = p[5];
      break;
    case Skill::CiJiFeiDanZengFu:
      division_dmg_eff += p[1];
      break;
    case Skill::BaoPoFeiDan:
      is_explode = true;
      _explodeDmgFactor = p[5];
      break;
    case Skill::BaoPoKuoSan:
      eff_explodeRange += p[1];
      break;
    case Skill::BaoPoZengFu:
      _explodeDmgParam += p[1];
      break;
    case Skill::CiJiBaoPo:
      division_explode_dmg = OfAttack(p[5]);
      break;
    case Skill::HuoYanFeiDan:
      // The flag changes only what Shoot() throws: splinters and the blades from kills keep
      // ResName().
      enable_fire_bullet = true;
      _buffID = fire_buff_id;
      break;
    case Skill::GuanChuanFeiDan:
      EffectpassthroughAmout += p.n(1);
      dmgParam += p[2];
      break;
    case Skill::FeiDanFengBao:
      SetCoolDown(p[1]);
      break;
    case Skill::ShaSiShengChengAoShuJianShi:
      is_kill_gen_bullet = true;
      break;
  }
}

void AoShuFeiJianWeapon::PlayAttackAnim() {
  if (uav) uav->Shoot();
}

void AoShuFeiJianWeapon::Emitter() {
  if (uav) FlyingBladeWeapon::Emitter();
}

Vec2 AoShuFeiJianWeapon::Origin() const { return uav ? uav->object().Position() : Position(); }

void AoShuFeiJianWeapon::Shoot(Vec2 direction) {
  Throw(enable_fire_bullet ? FireBulletRes : ResName(), Origin(),
        {.direction = direction,
         .damage = damage(),
         .splinters = divisionAmount > 0 ? divisionAmount + add_divisionAmount : 0,
         .explosion = is_explode ? ExplodeDmg() : 0});
}

// The throw leaves splinters at 0, so a splinter cannot split again and the chain ends here. It
// starts at the enemy just hit, which is why that one is ignored.
void AoShuFeiJianWeapon::SecondaryShoot(Vec2 direction, Vec2 start, IAtkable& ignored) {
  Throw(ResName(), start,
        {.direction = direction,
         .damage = Part(division_dmg_rate, division_dmg_eff),
         .explosion = division_explode_dmg,
         .ignored = ignored});
}

// The new blade starts where the victim fell and carries origin_damage(), with neither splinters
// nor an explosion.
void AoShuFeiJianWeapon::WeaponKillTarget(ActorBase& victim) {
  if (is_kill_gen_bullet)
    Throw(ResName(), victim.ActorPosCache,
          {.direction = Toward(victim.ActorPosCache, aim.Unspent()), .damage = origin_damage()});
}

void AoShuFeiJianWeapon::Throw(const std::string& res, Vec2 start, const BladeThrow& blade) {
  Emit<AoShuFeiDan>(res, start, [this, blade](AoShuFeiDan& thrown) { thrown.Init(*this, blade); });
}

// ---- Knives

void AoShuFeiJianWeapon2::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::BuQiangZengFu:
      dmgParam += p[1];
      break;
    case Skill::ZiDanQiShe:
      eff_bullect_count += p.n(1);
      dmgParam += p[2];
      break;
    case Skill::ZiDanLianFa:
      EffectAmount += p.n(1);
      dmgParam += p[2];
      break;
    case Skill::MuBiaoJiTui:
      // A weapon without knock-back starts from 1, so a card of 0.5 gives 1.5 the first time and 2
      // the second.
      beatBackPower = (beatBackPower == 0 ? 1 : beatBackPower) + p[1];
      break;
    case Skill::KuanSuTianZhuang:
      dmgParam += p[1];
      SetCoolDown(p[2]);
      break;
    case Skill::LiuXue:
      // The three bleeding cards may come in any order, so each only notes itself and lets
      // ChooseBleeding() work out the buff from all of them.
      bleeds_ = true;
      ChooseBleeding();
      break;
    case Skill::LiuXueShiJian:
      have_timeup_buff = true;
      ChooseBleeding();
      break;
    case Skill::LiuXueShangHai:
      have_dmgup_buff = true;
      ChooseBleeding();
      break;
    case Skill::GunThroupass:
      EffectpassthroughAmout += p.n(1);
      break;
    case Skill::GunCooldown:
      SetCoolDown(p[1]);
      break;
  }
}

// The stronger bleeding counts even without the plain card, but the longer one alone leaves
// _buffID as it was and waits for one of the others.
void AoShuFeiJianWeapon2::ChooseBleeding() {
  if (have_dmgup_buff)
    _buffID = have_timeup_buff ? blood_timeup_dmgup_buff_id : blood_dmgup_buff_id;
  else if (bleeds_)
    _buffID = have_timeup_buff ? blood_timeup_buff_id : blood_buff_id;
}

// Unlike other projectiles, a knife counts the enemy in which it ends among its pass-throughs.
void AoShuFeiJianWeapon2::Shoot(Vec2 direction) {
  Emit<Dart>(ResName(), Origin(), [this, direction](Dart& knife) {
    // At least 1, so that a knife without pass-through still hits one enemy. A value of 3 means
    // three enemies in all.
    knife.Launch(*this, direction, {.hits = Pierce::Count(std::max(Passthrough(), 1)), .jitter = true});
  });
}
