/*
 * Runs the four things that a snake sends out: beams, bullets, waves and masks. Each takes its
 * damage once, when it is set up, so later cards do not change one that is already out. Bullets
 * and masks fly as darts, a wave grows by its age, and a beam follows its head and enemy in every
 * update.
 */
#include "battle/weapons/machinery/machine_snake_effects.h"

#include "battle/actors/atkable.h"
#include "battle/projectiles/motion.h"
#include "battle/weapons/machinery/machine_snake_weapon.h"

REGISTER(MachineSnakeHeadLightning);
REGISTER(MachineSnakeTailBullet);
REGISTER(MachineSnakeEnergyWave);
REGISTER(MachineSnakeMask);

void MachineSnakeHeadLightning::InitData(MachineSnakeWeapon& weapon, LifeRef<IAtkable> target,
                                         LifeRef<MachineSnakeNode> from) {
  Begin(weapon, false);
  head = from;
  curAtkTarget = target;
  damage = weapon.Part(weapon.HeadLightningDmgFactor);
  hits_ = {weapon.HeadLightningInterval};
  // A step of no time stretches the beam to its enemy at once, or ends it if the enemy is already
  // lost.
  CustomUpdate(0);
}

void MachineSnakeHeadLightning::CustomUpdate(float seconds) {
  IAtkable* target = curAtkTarget.Get();
  // The head decides how long a beam lasts. When it falls asleep or leaves it clears its tethers,
  // and the beam ends here at its next update.
  if (!target || target->IsDead || !head || !head->Beams(target)) return Finish();
  const Vec2 start = head->laser_node ? head->laser_node->Position() : head->Position();
  Stretch(*Line, start + StartOffset, target->ActorPosCache);
  if (EndEffectObj) EndEffectObj->SetPosition(target->ActorPosCache);
  if (hits_.Tick(seconds)) DamageEvent(*target);
}

void MachineSnakeTailBullet::InitData(BaseWeapon& weapon, Vec2 direction, int32_t dmg, int32_t through) {
  Launch(weapon, direction, {.hits = Pierce::Through(through), .jitter = true});
  damage = dmg;
  _speed = bullet_speed;
  onlyAlive = true;
}

void MachineSnakeEnergyWave::Init(BaseWeapon& weapon, int32_t dmg) {
  Begin(weapon, false);
  SetPierce(Pierce::All());
  damage = dmg;
  age_ = 0;
  SetScale(start_scale);
  PlaySpineAnim("animation");
}

void MachineSnakeEnergyWave::FixedStep(float seconds) {
  age_ += seconds;
  if (age_ > time) return DestoryThis();
  // With the default values a wave aged 1 of its 2 seconds has a scale of 2, halfway from 1 to 3.
  SetScale(engine::Lerp(start_scale, end_scale, age_ / time));
}

void MachineSnakeMask::InitData(BaseWeapon& weapon, Vec2 direction, int32_t dmg, int32_t buff_id) {
  Launch(weapon, direction, {.hits = Pierce::Once(), .sized = false});
  damage = dmg;
  buff_id_ = buff_id;
}

void MachineSnakeMask::HitEvent(IAtkable& victim) {
  Afflict(victim, buff_id_, parent.Get());
  // The hit itself only brings the buff; the damage comes from this blast.
  Blast(Position(), exploade_range, damage);
}
