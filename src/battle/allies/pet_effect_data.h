#pragma once
// One row of PetEffect on a pet: it changes the pet, its hero or its weapon, at once or under a condition.
#include "data/machines/pet_effect_types.h"
#include "util/table.h"

class Pet;
struct DRPetEffect;

class PetEffectData {
 public:
  PetEffectData(int32_t id, Pet& pet);  // without such a row it never acts

  Row<DRPetEffect> Table;
  PetEffectConfition Confition = PetEffectConfition::None;
  PetEffectType EffType = PetEffectType::None;
  bool InUse = false;  // the pet has its buffs

  void TakeEffect();
  void CountHeroLevel();    // takes effect once for every ConditionVal levels
  void HoldBuffs(bool on);  // gives the row's buffs, or takes them back

 private:
  void SetPetValue();

  Pet* pet_;  // owns this
  int32_t HeroLv = 0;
};
