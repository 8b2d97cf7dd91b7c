/*
 * Alternates between a filling button and a spell of thorns. Emitter() starts the spell,
 * UpdateWeapon() runs it down, and TakeEnmeyDmg() strikes back only while time is left.
 */
#include "battle/weapons/wall/counter_injury_weapon.h"

#include "battle/actors/actor_base.h"
#include "battle/battle.h"
#include "tables/skill_tables.h"
#include "util/scene_objects.h"

REGISTER(CounterInjuryWeapon);

void CounterInjuryWeapon::OnWallSkill(const DRWallSkill&, const DRSkillValue& value) {
  _curDmg = OfWallDamage(value.Param1);
  DmgDuration = value.Param2;
  _cooldown = value.Param3;
  // The cooldown counts upwards, so this starts the button full. It needs _cooldown set first.
  _curCooldown = RealCoolDown();
}

void CounterInjuryWeapon::TakeEnmeyDmg(ActorBase& enemy) {
  if (_curDmgDuration > 0) enemy.TakeDamage(*owner(), _curDmg, this, PopTextType::None);
}

void CounterInjuryWeapon::UpdateWeapon() {
  if (weaponActor != WeaponActorType::Wall) return;
  if (_curDmgDuration > 0)
    _curDmgDuration -= Now().step;
  else
    UpdateCurCooldown(CurCooldownType::Up);
  // Read after the countdown, so the thorns vanish in the update that uses up their time.
  const bool up = _curDmgDuration > 0;
  Utils::SetObjActive(thorns, up);
  if (RealCoolDown() <= 0) return;
  TheBattle().UpdateWallSkinSkillCD.Raise(up ? _curDmgDuration : _curCooldown,
                                          up ? DmgDuration : RealCoolDown());
}
