/*
 * Decides when a wall weapon launches and scales its damage from the wall's. UpdateWeapon() runs
 * the cooldown, checks stun and CanLaunch(), then resets the clock and launches.
 */
#include "battle/weapons/wall/wall_base_weapon.h"

#include "battle/core/factors.h"
#include "battle/scene/happenings.h"
#include "battle/scene/targets.h"
#include "battle/units/wall.h"
#include "data/walls/walls.h"
#include "framework/enumerations/battle.h"

int32_t WallBaseWeapon::WallWeaponDmg() { return Global<Walls>().wallModel->Dmg; }
int32_t WallBaseWeapon::OfWallDamage(float factor) { return MulCeil(factor, WallWeaponDmg()); }

void WallBaseWeapon::UpdateWeapon() {
  if (weaponActor == WeaponActorType::Enemy || !TheBattle().UIReadyOK) return;
  // The clock also runs while the owner is stunned or the trigger does not hold, so a rested
  // weapon launches as soon as both allow it.
  if (IsOpenCoolDown) UpdateCurCooldown(CurCooldownType::Up);
  if ((IsOpenCoolDown && _curCooldown < RealCoolDown()) || OwnerStunned() || !CanLaunch()) return;
  _curCooldown = 0;
  Report(Happening::WallWeapon, ID());
  Launch();
  // An Attacked or Hurt trigger needs a new hit before the next launch.
  IsCanLaunch = false;
}

bool WallBaseWeapon::CanLaunch() {
  switch (TriggerSkillType) {
    case WallSkillTriggerType::Attacked:
    case WallSkillTriggerType::Hurt:
      return IsCanLaunch;
    case WallSkillTriggerType::BattleBegin:
      return IsBattleBeginCanShoot;
    case WallSkillTriggerType::WallDistance:
      return InBattle<Targets>().GetNewNearestEnemy(nullptr, Const::TableDefine::MoveLayer::FloorAndInAir,
                                                    owner()->HeadPos().y + NearWallDistance);
    case WallSkillTriggerType::None:
      break;
  }
  return false;
}
