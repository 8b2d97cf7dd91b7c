/*
 * Flies one umbrella and settles its hits. Init has to run first, because Movement and HitEvent
 * use the weapon stored there. A hit sets next_rotate_time, and Movement slows the umbrella until
 * the game time reaches it.
 */
#include "battle/weapons/wind/witch_umbrella_bullet.h"

#include "battle/actors/atkable.h"
#include "battle/battle.h"
#include "battle/weapons/wind/witch_umbrella_weapon.h"
#include "engine/render/animated.h"

REGISTER(WitchUmbrellaBullet);

void WitchUmbrellaBullet::Init(WitchUmbrellaWeapon& sent_by, Vec2 direction) {
  weapon = sent_by;
  Launch(sent_by, direction, {.hits = Pierce::All()});
  ExporRange = sent_by.ExplodeRange();
  // Umbrellas come from a pool, so what the last flight left is reset.
  exploded = false;
  next_rotate_time = 0;
  KeepWithinField();
}

void WitchUmbrellaBullet::KeepWithinField() {
  const float half_width = Get<engine::BoxCollider>().size.y / 2 * range;
  const Vec2 edges = TheBattle().enemy_x_range;
  // With edges -3 and 3 and a half width of 1, x stays within -2 and 2.
  const float x = std::min(std::max(Position().x, edges.x + half_width), edges.y - half_width);
  object().SetPosition({x, Position().y});
}

Vec2 WitchUmbrellaBullet::Movement(float seconds) {
  const bool stalled = Now().game < next_rotate_time;
  if (engine::Animated* figure = SpineAnim()) figure->speed = stalled ? 0 : 1;
  return Dart::Movement(seconds) * (weapon->eff_speed_factor * (stalled ? hit_slow : 1));
}

void WitchUmbrellaBullet::HitEvent(IAtkable& victim) {
  DamageEvent(victim, Against(victim, BuffType::Freeze, weapon->cool_hurt_deep_rate, damage));
  weapon->ApplyBuffs(victim);
  // The flag is set before the blast, so a hit during the blast cannot start another.
  if (weapon->enable_explode && !std::exchange(exploded, true))
    Blast(victim.ActorPosCache, ExporRange, weapon->Share(weapon->frist_exploade_dmg_rate), {.hooks = true});
  // A further hit restarts the stall instead of lengthening it.
  if (delay_rotate_time > 0) next_rotate_time = Now().game + delay_rotate_time;
}
