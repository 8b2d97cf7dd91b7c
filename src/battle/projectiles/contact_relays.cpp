/*
 * Hands the trigger contacts of a child collider to its receivers, skipping those that are unset.
 * Entries may be thinned out by time; stays go through at every call.
 */
#include "battle/projectiles/contact_relays.h"

#include "battle/effects/effect.h"
#include "battle/projectiles/damage_collision.h"

REGISTER(SubCollisionEvent);
REGISTER(TriggerWeaponEvent);

void SubCollisionEvent::CpnAwake() { parent = object().FindAbove<DamageCollision>(); }

void SubCollisionEvent::OnTriggerEnter(engine::Collider& other) {
  const double now = Now().game;
  // The stored time starts at 0, which lets the first entry through. With an interval of 0.5, an
  // entry accepted at 10 drops others up to 10.5, and dropped ones do not prolong the wait.
  if (TriggerIntervalTime > 0 && curTriggerTime > 0 && now <= curTriggerTime + TriggerIntervalTime) return;
  curTriggerTime = now;
  if (parentEff) parentEff->SubTriggerEnter2D(other);
  if (parent) parent->SubTriggerEvent(other);
  if (belongWeapon) belongWeapon->SubTriggerEvent(other);
}

void SubCollisionEvent::OnTriggerStay(engine::Collider& other) {
  if (parentEff) parentEff->SubTriggerStay2D(other);
  if (belongWeapon) belongWeapon->SubTriggerStayEvent(other);
}

void TriggerWeaponEvent::OnTriggerEnter(engine::Collider& other) {
  if (weaponEffect) weaponEffect->WeaponTriggerEvent(other);
}
