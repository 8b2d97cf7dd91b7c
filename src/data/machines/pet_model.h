#pragma once
// The attributes of the fielded pet, with what its supporting pets and all owned pets add:
// Global<Pets>().petModel. The battle builds a second one for a trial pet.
#include "data/heroes/base_model.h"
#include "data/machines/pet_effect_types.h"
#include "engine/core/ordered_map.h"
#include "util/table.h"

struct DRPet;
struct DRPetEffect;

class PetModel : public BaseModel {
 public:
  Row<DRPet> PetTable;  // null when no pet is fielded
  int32_t level = 0;
  IntList UnlockEffect;  // DRPetEffect ids in force; repeats count

  // Both include the share that the pet inherits from the hero.
  int32_t Atk() const;
  int32_t Hp() const;

  void UpdateData(int32_t id, int32_t petLevel);
  void ClearData();

  // The effects among `ids` that always hold and have this type.
  static std::vector<const DRPetEffect*> PermanentEffects(const IntList& ids, PetEffectType type);

 private:
  void UpdateNewPet(int32_t id);
  void SupportPetUpdate();
  void UpdateAllPetEffect();
  void UpdateEffAttri(const IntList& effects, Origin origin);
};
