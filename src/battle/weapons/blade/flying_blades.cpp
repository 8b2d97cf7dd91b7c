/*
 * Makes the arcane blade split and explode, and moves its drone. The blade has its weapon throw
 * the splinters. In the drone, Attack() and PhysicsStep() share attacks_, which keeps it in place
 * from the call of Shoot() until the last attack is over.
 */
#include "battle/weapons/blade/flying_blades.h"

#include "battle/battle.h"
#include "battle/weapons/blade/flying_blade_weapons.h"
#include "engine/render/animated.h"

REGISTER(AoShuFeiDan);
REGISTER(AoShuFeiDanUAV);

void AoShuFeiDan::Init(AoShuFeiJianWeapon& thrown_by, const BladeThrow& blade) {
  weapon = thrown_by;
  throw_ = blade;
  Launch(thrown_by, blade.direction, {.jitter = true});
  Ignore(blade.ignored.Get());
}

void AoShuFeiDan::HitEvent(IAtkable& victim) {
  DamageEvent(victim, throw_.damage);
  if (FirstHit())
    for (int32_t i = 0; i < throw_.splinters; ++i) weapon->SecondaryShoot(Scatter(i), Position(), victim);
  if (throw_.explosion > 0) Blast(Position(), weapon->ExplodeRange(), throw_.explosion);
}

void AoShuFeiDanUAV::Init() {
  skeletonAnimation = object().FindBelow<engine::Animated>();
  skeletonAnimation->Play(idle_anim_name, true);
  attacks_ = 0;
  dir = 1;
}

Task<> AoShuFeiDanUAV::Attack() {
  ++attacks_;
  co_await Delay(delayShootTime);
  skeletonAnimation->Play(atk_anim_name, false);
  co_await Delay(skeletonAnimation->Length(atk_anim_name));
  // Attacks can overlap: when the first of two ends, one is left, so the drone neither goes idle
  // nor moves yet.
  if (--attacks_ == 0) skeletonAnimation->Play(idle_anim_name, true);
}

void AoShuFeiDanUAV::PhysicsStep() {
  if (attacks_ > 0) return;
  const Vec2 at = object().Position();
  const Vec2 edges = TheBattle().enemy_x_range;
  if (at.x > edges.y) dir = -1;
  if (at.x < edges.x) dir = 1;
  // It patrols sideways while it is still rising, and only the climb stops above y_limit.
  const Vec2 velocity{move_speed.x * dir, at.y > y_limit ? 0 : move_speed.y};
  object().SetPosition(at + velocity * engine::Clock::kPhysicsStep);
}
