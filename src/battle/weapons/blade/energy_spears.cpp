/*
 * Drives the copies step by step and sets up the spears, whose flight is left to Dart. A copy goes
 * from Move to Attack when Dash() arrives, and from Attack either back to Move or to Back, as
 * Thrust() decides. On the way it tells its weapon of each strike, of its turning back and of its
 * end.
 */
#include "battle/weapons/blade/energy_spears.h"

#include "battle/projectiles/motion.h"
#include "battle/scene/targets.h"
#include "battle/weapons/blade/energy_spear_weapon.h"
#include "util/random.h"

REGISTER(EnergySpearCopy);
REGISTER(EnergySpearBullet);
REGISTER(EnergySpearMultipleBullet);
REGISTER(EnergySpearBig);

// ---- EnergySpearCopy

void EnergySpearCopy::InitData(EnergySpearWeapon& sent_by, LifeRef<IAtkable> enemy) {
  weapon = sent_by;
  Begin(sent_by);
  // Dealt by contact during a dash. The strike itself uses weapon->damage().
  damage = sent_by.Part(sent_by.EnergySpearPathDmgFactor);
  SetPierce(Pierce::All());
  CaleCollision = false;  // the first dash hurts nobody
  curr_state = EnergySpearState::Move;
  target = Quarry(enemy);
  jump_times = sent_by.DefaultJumpCount + sent_by.AddJumpCount;
  attack_count = 0;
  // The enemy may have gone since it was chosen. This has to come last, or the state set above
  // would overwrite Back.
  if (!enemy) SetBackState();
}

void EnergySpearCopy::OnEnd() {
  if (weapon) weapon->CopyEnded();
}

void EnergySpearCopy::FixedStep(float seconds) {
  switch (curr_state) {
    case EnergySpearState::Move:
      return Dash(seconds);
    case EnergySpearState::Attack:
      target.Place();
      until_strike_ -= seconds;
      if (until_strike_ < 0) Thrust();
      return;
    case EnergySpearState::Back:
      if (MoveTo(weapon->Position(), seconds)) DestoryThis();
      return;
  }
}

void EnergySpearCopy::Dash(float seconds) {
  const Vec2 enemy = target.Place();
  Face(enemy);
  // It stops on the side it comes from: with the enemy at 4 and an offset of 1, a copy from 0
  // stops at 3 and one from 8 at 5.
  if (!MoveTo({enemy.x + (Position().x > enemy.x ? x_offset : -x_offset), enemy.y}, seconds)) return;
  curr_state = EnergySpearState::Attack;
  until_strike_ = hit_delay;
  PlaySpineAnim("atk");
}

void EnergySpearCopy::Thrust() {
  constexpr float kLongestJump = 10;
  IAtkable* struck = target.Get();
  const Vec2 at = target.Place();
  // If the enemy is gone by now nothing is dealt, yet the strike counts and the place is reported
  // as one of a kill.
  if (CanBeHit(struck)) Strike(*struck, weapon->damage());
  PlayerExplosionEffect(at);
  weapon->AfterStrike(*this, ++attack_count, at, !struck || struck->IsDead);

  // With 2 jumps left at the start three enemies are struck, as the counter falls below 0 only
  // after the third strike.
  if (--jump_times < 0) return SetBackState();
  // Only the enemy just struck is left out, so a copy can return to an earlier one.
  IAtkable* next =
      InBattle<Targets>().GetNearestEnemy(Position(), weapon->AttackType(), kLongestJump, struck);
  if (!next) return SetBackState();
  target = Quarry(next);
  curr_state = EnergySpearState::Move;
  // From the second dash on contact hurts, provided that the path card gave it damage.
  CaleCollision = damage > 0;
}

void EnergySpearCopy::SetBackState() {
  curr_state = EnergySpearState::Back;
  CaleCollision = false;
  Face(weapon->Position());
  weapon->TurnedBack(Position());
}

bool EnergySpearCopy::MoveTo(Vec2 goal, float seconds) {
  object().SetPosition(MoveTowards(Position(), goal, speed() * seconds));
  // Measured after the step, so the copy need not reach the exact point.
  return (goal - Position()).Length() < attack_range;
}

void EnergySpearCopy::Face(Vec2 point) {
  chongfeng->SetLocalScale({Position().x > point.x ? -1.0f : 1.0f, 1});
}

// ---- Spears

void EnergySpearBullet::InitData(EnergySpearWeapon& thrown_by, Vec2 direction, int32_t dmg) {
  weapon = thrown_by;
  Launch(thrown_by, direction);
  // Damage and speed follow Launch(), so they hold whatever it has set.
  damage = dmg;
  _speed = move_speed;
  onlyAlive = true;
}

void EnergySpearBullet::AfterHit(IAtkable& victim, int32_t) { weapon->hitBuffs.Apply(victim, weapon.Get()); }

void EnergySpearMultipleBullet::InitData(EnergySpearWeapon& thrown_by, Vec2 direction, int32_t dmg) {
  EnergySpearBullet::InitData(thrown_by, direction, dmg);
  SetPierce(Pierce::All());
  hurt = kNoPush;
}

void EnergySpearBig::InitData(EnergySpearWeapon& weapon, int32_t dmg) {
  constexpr float kClimb = 0.7f;
  const Vec2 direction{Utils::Fight().Range(-1.0f, 1.0f), kClimb};
  Launch(weapon, direction, {.hits = Pierce::All(), .sized = false, .life = Flight::kForever});
  damage = dmg;
  _speed = move_speed;
  object().SetAngle(0);
  object().SetLocalScale(0);
  // A negative width mirrors the spear when it drifts to the left.
  engine::TweenScale(object(), {direction.x > 0 ? 1.0f : -1.0f, 1}, weapon.EnergySpearEndScaleTime);
}
