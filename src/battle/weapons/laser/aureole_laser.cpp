/*
 * Moves the aureole's beams and deals their damage. The main beam adds up time in CustomUpdate; at
 * each tick it strikes everybody inside its collider, then asks the weapon for a short beam beside
 * it. Its kills go back to the weapon through AfterHit, which may send a beam on from the body.
 * InitData has to come first, as it sets the weapon, the sweep and the number of ticks that the
 * updates rely on.
 */
#include "battle/weapons/laser/aureole_laser.h"

#include "battle/core/factors.h"
#include "battle/enemies/enemy.h"
#include "battle/enemy_skills/enemy_weapon_controler.h"
#include "battle/projectiles/phases.h"
#include "battle/weapons/laser/aureole_weapon.h"
#include "engine/render/animated.h"

REGISTER(AureoleLaser);
REGISTER(AureoleLaserSecond);

namespace {

void SwitchOffSummons(const Enemy& enemy) {
  if (!enemy.Weapon()) return;
  for (const Ref<BaseWeapon>& skill : enemy.Weapon()->EquipWeapons)
    if (skill && skill->GetWeaponType() == WeaponType::EnemySummon) skill->Disable = true;
}

}  // namespace

void AureoleBeam::HitAllInside() {
  for (IAtkable* victim : Inside(*GetCollider2D())) {
    if (victim->IsDead) continue;
    DamageEvent(*victim);
    if (const Enemy* enemy = victim->AsEnemy(); enemy && enemy->IsDead) SwitchOffSummons(*enemy);
  }
}

// ---- AureoleLaser

void AureoleLaser::InitData(AureoleWeapon& raised_by, Vec2 direction) {
  weapon = raised_by;
  Begin(raised_by);
  hurt = kNoPush;
  object().SetLocalScale({raised_by.width, object().LocalScale().y});
  object().PointUp(direction);
  sweeps_ = raised_by.AureoleFireBack;
  const int32_t ways = sweeps_ && raised_by.isFireBack ? 2 : 1;
  sweep_ = {start_angle, end_angle, raised_by.hit_interval * float(raised_by.Ticks()), ways};
  if (sweeps_) object().SetAngle(start_angle);
  // A sweep back doubles the ticks: 10 ticks and two ways make 20 strikes.
  hit_times = raised_by.Ticks() * ways;
  ticks_done_ = 0;
  curTime = 0;
  enemy_dic.clear();
  Spawn(Phases::Play(LifeOf(*this), SpineAnim(), {}, sweep_.Length()));
}

void AureoleLaser::CustomUpdate(float seconds) {
  curTime += seconds;
  // The next tick is measured from the start of the beam, so uneven frames do not add up to a
  // drift. One frame makes up at most one tick.
  if (curTime >= weapon->hit_interval * float(ticks_done_ + 1)) {
    ++ticks_done_;
    HitAllInside();
    weapon->SpawnLaser();
  }
  if (sweeps_) object().SetAngle(sweep_.AngleAt(curTime));
  if (ticks_done_ >= hit_times) DestoryThis();
}

int32_t AureoleLaser::Raise(IAtkable& victim, int32_t dmg) {
  if (!weapon->AureoleTimesUp || weapon->MaxDmgTimes < 1) return dmg;
  auto count =
      std::ranges::find_if(enemy_dic, [&](const HitCount& one) { return one.victim.Get() == &victim; });
  if (count == enemy_dic.end()) count = enemy_dic.insert(count, {&victim});
  // The count is compared before it is raised: with MaxDmgTimes at 3, the first three hits are
  // plain and the fourth is doubled.
  return count->hits++ >= weapon->MaxDmgTimes ? AddSaturated(dmg, dmg) : dmg;
}

void AureoleLaser::AfterHit(IAtkable& victim, int32_t) {
  weapon->hitBuffs.Apply(victim, weapon.Get());
  if (victim.IsDead && victim.AsEnemy()) weapon->SpawnEnemyLaser(victim.ActorPosCache);
}

// ---- AureoleLaserSecond

void AureoleLaserSecond::InitData(BaseWeapon& weapon, Vec2 direction, int32_t dmg) {
  Begin(weapon);
  damage = dmg;
  object().PointUp(direction);
  Spawn(Flash());
}

Task<> AureoleLaserSecond::Flash() {
  co_await Wait(HitDelay);
  HitAllInside();
  DestoryThis();
}
