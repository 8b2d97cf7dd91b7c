/*
 * Fills a button on the wall and, when it is full, has the wall trigger this weapon and starts
 * over. Emitter() sends the bats as a RollingWood volley.
 */
#include "battle/weapons/wall/bat_dmg_weapon.h"

#include "battle/battle.h"
#include "battle/scene/happenings.h"
#include "battle/units/wall.h"
#include "battle/weapons/wall/rolling_wood.h"
#include "tables/skill_tables.h"

REGISTER(BatDmgData);
REGISTER(BatDmgWeapon);

void BatDmgWeapon::OnWallSkill(const DRWallSkill&, const DRSkillValue& value) {
  BatDmgValue = OfWallDamage(value.Param2);
  BatCD = value.Param3;
}

void BatDmgWeapon::UpdateWeapon() {
  if (weaponActor != WeaponActorType::Wall) return;
  UpdateCurCooldown(CurCooldownType::Up);
  // Raised before the reset, so the display gets the full value once.
  TheBattle().UpdateWallSkinSkillCD.Raise(_curCooldown, BatCD);
  if (_curCooldown < BatCD) return;
  _curCooldown = 0;
  TheBattle().wall->ManualTriggerWeapon(WallSkillTriggerType::Attacked, ID());
}

void BatDmgWeapon::Emitter() {
  Report(Happening::WallWeapon, ID());
  RollingWood::Send(*this, data->points, data->BatAmountRow, BatDmgValue, false);
}
