/*
 * Drives a ghost's own attacks with numbers borrowed from the weapon that summoned it. OnEquip
 * finds that weapon, takes its speed and cooldown cut, and sets off the arrival blast and taunt.
 * From then on UpdateWeapon counts up to the cooldown and launches a pulse.
 */
#include "battle/weapons/summons/ghost_weapon.h"

#include "battle/effects/effect.h"
#include "battle/enemies/enemy.h"
#include "battle/weapons/summons/ghost_effects.h"
#include "battle/weapons/summons/ghost_summon_weapon.h"

REGISTER(GhostWeapon);

void GhostWeapon::OnEquip() {
  ParentWeapon = dynamic_cast<GhostSummonWeapon*>(Summoner());
  if (!ParentWeapon) return;
  _speed = ParentWeapon->speed();
  // The absolute value makes the cut shorten the cooldown whichever sign it has: 0.2 and -0.2 both
  // leave 80 percent.
  _cooldown *= 1 - std::abs(ParentWeapon->CDCutDownParam);
  if (OwnerActor()->CameBack) {
    OwnerActor()->IsAttractEnemy = false;  // its taunt has ended
    return;
  }
  // Starts with a full cooldown, so the first pulse needs no wait. A ghost that came back has
  // returned above and gets neither this nor another blast.
  _curCooldown = RealCoolDown();
  if (ParentWeapon->DiffuseDmgParam > 0) Attackenemy();
}

void GhostWeapon::UpdateWeapon() {
  UpdateCurCooldown(CurCooldownType::Up);
  if (!ParentWeapon || _curCooldown < RealCoolDown()) return;
  _curCooldown = 0;
  Launch();
}

void GhostWeapon::Emitter() {
  SummonItem* ghost = OwnerActor();
  ghost->PlaySummonAni("atk", false, [ghost] { ghost->PlaySummonAni("idle", true); });
  Emit<GhostEffect>(ResName(), ghost->WPosition(), [this, ghost](GhostEffect& pulse) {
    if (!ParentWeapon) return pulse.Finish();
    pulse.InitAttack(*ParentWeapon, *ghost, ExplodeRange());
  });
}

void GhostWeapon::Attackenemy() {
  SummonItem& ghost = *OwnerActor();
  const auto radius = float(data->DiffuseDmgRange);
  PlayEffect(data->GhostDmgResName, {.at = ghost.WPosition(), .scale = Vec2{2 * radius, 2 * radius}});
  ParentWeapon->StrikeAround(ghost, radius, Share(ParentWeapon->DiffuseDmgParam));
  // Small ghosts blast but don't taunt.
  if (!ghost.IsDivisionSummon && ghost.Alive()) Spawn(AttractEnemy());
}

Task<> GhostWeapon::AttractEnemy() {
  // Read once, so that the enemies' marks and the ghost's own flag run for the same time even if a
  // card lengthens taunts meanwhile.
  const float seconds = ParentWeapon->GhostAttractDuration();
  OwnerActor()->IsAttractEnemy = true;
  for (IAtkable* target : AroundUnit(ParentWeapon->GhostAttractAmount)) {
    // Comes before the enemy check, so it reaches each target, including one that can't be
    // attracted.
    if (ParentWeapon->GhostAttractDmgUp) Afflict(*target, data->DmgUpBuffID, ParentWeapon.Get());
    Enemy* enemy = target->AsEnemy();
    if (!enemy) continue;
    Attract(*enemy, data->AttractBuffID);
    if (BuffData* mark = enemy->buff.GetTargetBuff(data->AttractBuffID)) mark->EndTime = Now().game + seconds;
  }
  co_await Frames(seconds);
  OwnerActor()->IsAttractEnemy = false;
  StopAttractEnemy();
}
