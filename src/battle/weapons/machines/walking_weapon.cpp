/*
 * Drives a walking machine by the ends of its one-shot animations: the end of the exit parks it,
 * the end of another one starts the walk. The walk emits a body that follows the machine and deals
 * its damage, while CustomUpdate moves the machine until SetLiChang clears walking_ and finishes
 * the body.
 */
#include "battle/weapons/machines/walking_weapon.h"

#include "battle/allies/war_machine.h"
#include "battle/effects/effect.h"

REGISTER(MachineBody);

void WalkingWeapon::OnAnimComplete(std::string_view name) {
  if (name == kExit) return Park();
  SetWalk();
  ShakeCamera();
}

void WalkingWeapon::SetWalk() {
  walking_ = true;
  PlayLoop("walk");
  Emit<MachineBody>(ResName(), Position(), [this](MachineBody& body) {
    // The body may be ready only after the machine was told to leave. SetLiChang had no body_ to
    // finish then, so it must end here.
    if (!walking_) return body.Finish();
    body.InitData(*this);
    body_ = body;
  });
}

void WalkingWeapon::CustomUpdate() {
  if (walking_) Walk(Now().step);
}

void WalkingWeapon::Step(float seconds) {
  pet().SetPosition(pet().WPosition() + move_dir * (move_speed * seconds));
  PlayLoop("walk");
}

void WalkingWeapon::SetLiChang() {
  walking_ = false;
  PlayOnce(kExit);
  if (body_) body_->Finish();
}

// ---- The body

void MachineBody::InitData(WarMachineWeapon& weapon) {
  weapon_ = weapon;
  Begin(weapon);
  SetPierce(Pierce::All());
  onlyAlive = true;
}

void MachineBody::FixedStep(float /*seconds*/) {
  object().SetPosition(weapon_->Position());
  if (auto* circle = dynamic_cast<engine::CircleCollider*>(GetCollider2D()))
    circle->offset.x = std::abs(circle->offset.x) * (weapon_->move_dir.x > 0 ? 1.0f : -1.0f);
}

void MachineBody::AfterHit(IAtkable& victim, int32_t /*dmg*/) {
  weapon_->hitBuffs.Apply(victim, weapon_.Get());
  PlayEffect(weapon_->hitRes, {.at = victim.ActorPosCache});
}
