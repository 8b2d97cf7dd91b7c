/*
 * Throws a fan of blades and moves each in two phases. On the way out the position is computed
 * from the time flown between two fixed points; on the way back the blade steps towards the
 * thrower's current position until it is caught.
 */
#include "battle/enemy_skills/enemy_boomerang.h"

#include "battle/actors/actor_base.h"
#include "framework/constants.h"

REGISTER(EnemyBoomerangData);
REGISTER(EnemyBoomerangWeapon);
REGISTER(EnemyBoomerang);

namespace {

constexpr float kCatchDistance = 0.15f;

}  // namespace

void EnemyBoomerangWeapon::Shoot(float skillTime) {
  EnemyBaseWeapon::Shoot(skillTime);
  SyncDamage();
  ManualEmitter(Position());
}

void EnemyBoomerangWeapon::ManualEmitter(Vec2 position) {
  const std::optional<Vec2> aim = AimFrom(position);
  if (!aim || !CanEmitter()) return;
  // The position is copied, so later volleys start at the same point even if the enemy has moved.
  Spawn(FireFan({*data, *aim}, [this, position](Vec2 direction) {
    Emit<EnemyBoomerang>(ResName(), position,
                         [this, direction](auto& blade) { blade.InitData(*this, direction); });
  }));
}

void EnemyBoomerang::InitData(EnemyBoomerangWeapon& skill, Vec2 direction) {
  Begin(skill);
  SetActorType(false);
  SetPierce(Pierce::Template());
  const EnemyBoomerangData& data = *skill.data;
  object().layer = Const::Layer::EnemyWeaponLayer;
  object().SetAngle(data.FixedSelfAngle ? 0 : engine::AngleOf(direction));
  backSpeed = data.backSpeed;
  start_ = Position();
  // Both ends are fixed here; neither the thrower's movement nor the target's changes the way out.
  turning_point_ = start_ + direction * skill.Distance();
  fly_time_ = data.FlyTime;
  flown_ = 0;
}

void EnemyBoomerang::FixedStep(float seconds) {
  // A FlyTime of 0 goes straight to the return, which also keeps the division below from meeting a
  // zero.
  if (flown_ < fly_time_) {
    flown_ += seconds;
    // OutCirc is fast at first: after half the time the blade has covered about 87 percent of the
    // way. The limit of 1 makes the last step end exactly at the turning point.
    const float way = engine::Eased(engine::Ease::OutCirc, std::min(flown_ / fly_time_, 1.0f));
    return object().SetPosition(engine::Lerp(start_, turning_point_, way));
  }
  // With nobody to return to, the blade ends where it is.
  if (!parent || !owner) return Finish();
  const Vec2 to_owner = owner->object().Position() - Position();
  const float step = backSpeed * seconds;
  // The step is part of the test so that the blade cannot jump over its thrower: at speed 10 and
  // 0.02 seconds a step is 0.2, and it is caught within 0.35.
  if (to_owner.Length() < step + kCatchDistance) return Finish();
  object().SetPosition(Position() + to_owner.Normalized() * step);
}
