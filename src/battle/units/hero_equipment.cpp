// The hooks of the damage and buff pipelines that a hero hands on to his equipment effects.
#include "battle/core/factors.h"
#include "battle/equipment/equipmeng_eff.h"
#include "battle/scene/happenings.h"
#include "battle/units/equip_weapons_controler.h"
#include "battle/units/hero.h"
#include "battle/weapons/base_weapon.h"
#include "util/contains.h"

void Hero::UnLockEquipEff(int32_t equipEffId) {
  if (!EquEff->AddEquEff(equipEffId, Origin::Passive)) return;
  const IntList& changed = EquEff->TableShowDatas.back()->WeaponList;
  for (const Ref<BaseWeapon>& weapon : weaponControl->EquipWeapons)
    if (weapon && weapon->isEquip && Contains(changed, weapon->ID())) weapon->RefreshSpecialEffects();
}

void Hero::ShildDestory() { EquEff->ShildDestory(); }
void Hero::GetInspireBuff(const DRBuff&) { EquEff->GetInspireBuff(); }
void Hero::GetInvincibleState() { EquEff->GetInvincibleState(); }
void Hero::HappenCrit(ActorBase& target) { EquEff->HappenCrit(target); }
void Hero::BulletHurtEvent() { EquEff->BulletHurtEvent(); }

// They add up, since a worn belt and a passive weapon can both give one.
float Hero::HitDmgUpByHpValue(float& perHP) const {
  float percent = perHP = 0;
  for (const EquipmengEffData& effect : EquEff->Listed()) {
    const DREquipmentEff& row = *effect.Table;
    if (effect.EffType() != EquipmentEffType::HitDmgUp || row.Param1 <= 0) continue;
    if (perHP == 0) perHP = row.Param1;
    percent += row.Param2 * perHP / row.Param1;
  }
  return percent;
}

float Hero::AdditionalDamage(int32_t& additional) const {
  const EquipmengEffData* effect = EquEff->GetData(EquipmentEffType::AdditionalDamage);
  additional = effect ? Trunc(effect->Table->Param1) : 0;
  if (effect) Report(Happening::WornEffect, effect->Table->Id, this);
  return effect ? effect->Table->Param2 : 0;
}
