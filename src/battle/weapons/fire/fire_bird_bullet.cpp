/*
 * Flies a bird straight up, with Dart's movement scaled by the weapon's speed factor. Init must
 * come first, since flight and hits read the weapon.
 */
#include "battle/weapons/fire/fire_bird_bullet.h"

#include "battle/weapons/fire/fire_bird_weapon.h"
#include "util/random.h"

REGISTER(FireBirdBullet);

void FireBirdBullet::Init(FireBirdWeapon& fired_by) {
  weapon = fired_by;
  Launch(fired_by, kUp, {.hits = Pierce::All()});
  last_spawn_oil_pos = Position();
  exploded = false;
}

Vec2 FireBirdBullet::Movement(float seconds) { return Dart::Movement(seconds) * weapon->eff_speed_factor; }

void FireBirdBullet::Flying(float) {
  if (!weapon->enable_FireBirdOil || Position().y - last_spawn_oil_pos.y <= weapon->fire_oil_distance) return;
  const Vec2 extra = weapon->fire_oil_random_range;
  // The mark advances by the drawn step, not to the bird's height. With distance 2 and a draw of
  // 0.5, passing 2 lays oil at 2.5, and the next follows beyond 4.5.
  last_spawn_oil_pos.y += weapon->fire_oil_distance + Utils::Fight().Range(extra.x, extra.y);
  weapon->ShootOil(last_spawn_oil_pos);
}

void FireBirdBullet::HitEvent(IAtkable& victim) {
  DamageEvent(victim, Against(victim, BuffType::Freeze, weapon->cool_hurt_deep_rate, damage));
  weapon->hitBuffs.Apply(victim, weapon.Get());
  if (weapon->enable_explode && !std::exchange(exploded, true))
    Blast(Position(), weapon->ExplodeRange(), weapon->ExplodeDmg());
}
