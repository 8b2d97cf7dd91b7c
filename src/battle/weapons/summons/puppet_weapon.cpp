/*
 * Runs a puppet's hold on the enemies near it, with numbers read from the weapon that summoned it.
 * OnEquip() taunts at once and, if towing is enabled, strikes and remembers the survivors;
 * CustomUpdate() then renews the taunt and drags those survivors.
 */
#include "battle/weapons/summons/puppet_weapon.h"

#include "battle/effects/effect.h"
#include "battle/enemies/enemy.h"
#include "battle/projectiles/motion.h"
#include "battle/weapons/summons/puppet_summon_weapon.h"

REGISTER(PuppetWeapon);

void PuppetWeapon::OnEquip() {
  ParentWeapon = dynamic_cast<PuppetSummonWeapon*>(Summoner());
  if (!ParentWeapon) return;
  AttractEnemy();
  if (ParentWeapon->TowDmgParam > 0 && !OwnerActor()->CameBack) TowEnemy();
}

// An enemy that another unit holds stays with that one, and takes nobody's place here.
void PuppetWeapon::AttractEnemy() {
  // Only a successful taunt uses up room, so the search takes in more enemies than the amount
  // allows.
  int32_t room = ParentWeapon->PuppetAttractAmount;
  for (IAtkable* target : AroundUnit(Hits::kCapacity)) {
    Enemy* enemy = target->AsEnemy();
    if (room > 0 && enemy && !enemy->UseFixedPos && Attract(*enemy, data->AttractBuffID)) --room;
  }
}

// Runs once, on equipping, so enemies that come near later are not dragged.
void PuppetWeapon::TowEnemy() {
  const float size = 2 * ExplodeRange();
  PlayEffect(ParentWeapon->data->PuppetDmgResName, {.at = Position(), .scale = Vec2{size, size}});
  const int32_t dmg = Share(ParentWeapon->TowDmgParam);
  for (IAtkable* victim : ParentWeapon->StrikeAround(*OwnerActor(), ExplodeRange(), dmg))
    if (victim->Alive()) TowEnemys.push_back(victim);
}

void PuppetWeapon::CustomUpdate() {
  if (!ParentWeapon || ParentWeapon->PuppetAttractInterVal <= 0) return;
  _curAttractTime += Now().step;
  if (_curAttractTime >= ParentWeapon->PuppetAttractInterVal) {
    _curAttractTime = 0;
    // Releasing first lets the new round choose among the enemies in range now.
    StopAttractEnemy();
    AttractEnemy();
  }
  for (const auto& victim : TowEnemys)
    Tow(victim.Get(), owner()->HeadPos(), data->PuppetAttractSpeed, Now().step);
}
