/*
 * Turns a row of the pet effect table into a change to the pet or its hero. TakeEffect picks the
 * target by the effect's type, mostly reading Param1 as what to change and Param2 as the amount.
 * Effects that wait are driven from the pet: CountHeroLevel applies one after enough level-ups,
 * and HoldBuffs keeps a list of buffs on while a condition holds.
 */
#include "battle/allies/pet_effect_data.h"

#include "battle/allies/pet.h"
#include "battle/battle.h"
#include "battle/core/factors.h"
#include "battle/units/hero.h"
#include "tables/pet_tables.h"

namespace {

// Param1 of an effect of the type PetSelfAttribute.
enum class PetValue {
  // The numbers are table data: counting on from 1, HeroPickGoldValUp is 8. An entry inserted in
  // the middle would shift the meaning of existing rows.
  AtkAddHp = 1,
  ReduceResurrectionTime,
  InheritHeroAtk,
  InheritHeroHp,
  AutoResurrectionTime,
  DeadExplosion,
  ResurrectionAddHeroHp,
  HeroPickGoldValUp
};

}  // namespace

PetEffectData::PetEffectData(int32_t id, Pet& pet) : Table(Utils::Table::Load<DRPetEffect>(id)), pet_(&pet) {
  // An id without a row leaves the condition and the type at their initial values.
  if (!Table) return;
  Confition = PetEffectConfition(Table->ConditionType);
  EffType = PetEffectType(Table->Type);
}

void PetEffectData::TakeEffect() {
  constexpr auto kOrigin = ActorBase::Origin::PetEffect;
  const DRPetEffect& row = *Table;
  const int32_t subject = Trunc(row.Param1);
  switch (EffType) {
    case PetEffectType::Passive:
      return pet_->UpdatePassiveData(PassiveType(subject), row.Param2);
    case PetEffectType::HeroAttribute:
      if (Hero* hero = TheBattle().controlHero.Get())
        hero->UpdateData(ActorAttribute(subject), kOrigin, row.Param2);
      return;
    case PetEffectType::PetAttribute:
      return pet_->UpdateData(ActorAttribute(subject), kOrigin, row.Param2);
    case PetEffectType::PetSelfAttribute:
      return SetPetValue();
    case PetEffectType::UnLockWeaponEffect:
      // Each parameter above 0 switches on the flag at its position: 1, 0, 1, 0, 0 unlocks the
      // first and the third.
      return pet_->UnLockWeaponSpecialEff(
          {row.Param1 > 0, row.Param2 > 0, row.Param3 > 0, row.Param4 > 0, row.Param5 > 0});
    case PetEffectType::InitWeaponLevel:
      return pet_->SetInitWeaponLevel(row.WeaponID, subject);
    case PetEffectType::None:
    case PetEffectType::ReplaceWeapon:
      return;
  }
}

void PetEffectData::SetPetValue() {
  const float value = Table->Param2;
  // The two inherited shares add to the pet's figures when applied; the other cases store values
  // that are read later, so a second effect of the same kind replaces the first.
  switch (PetValue(Trunc(Table->Param1))) {
    case PetValue::AtkAddHp:
      pet_->atkAddHp = value;
      break;
    case PetValue::ReduceResurrectionTime:
      pet_->reduceResurrectionTime = value;
      break;
    case PetValue::InheritHeroAtk:
      pet_->InheritHeroAtk(value);
      break;
    case PetValue::InheritHeroHp:
      pet_->InheritHeroHp(value);
      break;
    case PetValue::AutoResurrectionTime:
      pet_->autoResurrectionTime = value;
      break;
    case PetValue::DeadExplosion:
      pet_->deadExplosion = value;
      pet_->deadExplosionRange = Table->Param3;
      pet_->deadExplosionRes = Table->EffectRes;
      break;
    case PetValue::ResurrectionAddHeroHp:
      pet_->resurrectionAddHeroHp = value;
      break;
    case PetValue::HeroPickGoldValUp:
      pet_->HeroPickGoldValUp = value;
      break;
  }
}

void PetEffectData::CountHeroLevel() {
  if (float(++HeroLv) < Table->ConditionVal) return;
  // Subtracts instead of resetting. With a ConditionVal of 3, the third level-up fires and the
  // count returns to 0.
  HeroLv -= Trunc(Table->ConditionVal);
  TakeEffect();
}

void PetEffectData::HoldBuffs(bool on) {
  // Only a change goes further, so the buffs are not added again on each check.
  if (std::exchange(InUse, on) == on) return;
  if (on) return pet_->buff.AddBuff(Table->BuffList, nullptr);
  for (const int32_t id : Table->BuffList) pet_->DeleteBuff(id);
}
