/*
 * Builds the attributes of the fielded pet from three sources: its own table row and level, the
 * pets that support it, and effects of owned pets that apply to all. Stats go straight into the
 * base model under their own origin, while effect ids are first collected in UnlockEffect and
 * turned into attributes at the end. The share taken from the hero is not stored but added
 * whenever Atk or Hp is read, so it follows the hero without a rebuild.
 */
#include "data/machines/pet_model.h"

#include "data/heroes/hero_values.h"
#include "data/heroes/heroes.h"
#include "data/machines/pets.h"
#include "inventory.pb.h"
#include "tables/pet_tables.h"
#include "tables/saturate.h"

using Utils::Game::GetActorLevelData;
using Utils::Table::Load;

namespace {

IntList EffectsOf(const DRPet& pet) {
  IntList effects = UnlockedAt(pet.QualityEffect, pet.Quality);
  // The pet's own effect goes first, so a quality effect on the same attribute overrides it in
  // UpdateEffAttri.
  if (pet.PetEffect > 0) effects.insert(effects.begin(), pet.PetEffect);
  return effects;
}

LevelStats StatsOf(const DRPet& pet, int32_t level) {
  return {GetActorLevelData(pet.BaseAtk, pet.GrowAtk, level),
          GetActorLevelData(pet.BaseHp, pet.GrowHp, level)};
}

int32_t WithShare(float own, float percent, int32_t ofHero) {
  // With own 120, 10 percent and a hero value of 500, the share is 50 and the result 170. The
  // 64-bit share keeps the sum from overflowing before the outer Saturate.
  const int64_t share = percent > 0 ? Saturate(percent * float(ofHero) / 100) : 0;
  return Saturate(Saturate(own) + share);
}

}  // namespace

int32_t PetModel::Atk() const {
  return WithShare(RatedAtk(), PetTable ? PetTable->AtkRatio : 0, Global<Heroes>().heroModel->Atk());
}

int32_t PetModel::Hp() const {
  return WithShare(RatedHp(), PetTable ? PetTable->InheritRatio : 0, Global<Heroes>().heroModel->Hp());
}

void PetModel::UpdateData(int32_t id, int32_t petLevel) {
  // The order matters: UpdateNewPet reads level and starts UnlockEffect afresh, the next two steps
  // append to it, and the last one reads the finished list.
  level = petLevel;
  UpdateNewPet(id);
  SupportPetUpdate();
  UpdateAllPetEffect();
  UpdateEffAttri(UnlockEffect, Origin::PetEffect);
}

void PetModel::ClearData() {
  PetTable = {};
  ResetData();
  UnlockEffect.clear();
}

// Keeps the order of the ids and their repeats; ids without a table row are dropped.
std::vector<const DRPetEffect*> PetModel::PermanentEffects(const IntList& ids, PetEffectType type) {
  std::vector<const DRPetEffect*> effects;
  for (int32_t id : ids) {
    const auto effect = Load<DRPetEffect>(id);
    if (effect && PetEffectConfition(effect->ConditionType) == PetEffectConfition::Always &&
        PetEffectType(effect->Type) == type)
      effects.push_back(effect.Get());
  }
  return effects;
}

void PetModel::UpdateNewPet(int32_t id) {
  PetTable = Load<DRPet>(id);
  UnlockEffect = PetTable ? EffectsOf(*PetTable) : IntList();
  if (!PetTable) return;
  const LevelStats stats = StatsOf(*PetTable, level);
  SetAtkAndHp(Origin::Base, float(stats.atk), float(stats.hp));
}

void PetModel::SupportPetUpdate() {
  float atk = 0;
  float hp = 0;
  for (const auto& [slot, pet] : InOrder(Global<Pets>().PetInfo->support_list())) {
    const auto row = Load<DRPet>(pet.pet_id());
    // An entry counts only while its support flag is set and its table row exists.
    if (!pet.support() || !row) continue;
    const LevelStats stats = StatsOf(*row, pet.level());
    atk += float(stats.atk);
    hp += float(stats.hp);
    // A supporter passes on only its own effect, not the ones that its quality unlocks.
    if (row->PetEffect >= 1) UnlockEffect.push_back(row->PetEffect);
  }
  // Set even when both sums are 0, which replaces the values of supporters since withdrawn.
  SetAtkAndHp(Origin::PetSupport, atk, hp);
}

void PetModel::UpdateAllPetEffect() {
  for (const auto& [uid, pet] : InOrder(Global<Pets>().PetInfo->pets())) {
    const auto row = Load<DRPet>(pet.pet_id());
    if (!row) continue;
    // Unlike supporters, owned pets are searched through their quality effects too, but only
    // effects flagged IsAllEff are taken.
    for (int32_t id : EffectsOf(*row))
      if (const auto effect = Load<DRPetEffect>(id); effect && effect->IsAllEff) UnlockEffect.push_back(id);
  }
}

// A later effect overwrites an earlier one of the same attribute. Nothing of the previous pet stays.
void PetModel::UpdateEffAttri(const IntList& effects, Origin origin) {
  // Without this, an attribute that no current effect sets would keep its earlier value.
  ClearEffects(origin);
  for (const auto* effect : PermanentEffects(effects, PetEffectType::PetAttribute))
    if (PetEffectCounts(effect->Param1))
      SetData(ActorAttribute(int32_t(effect->Param1)), origin, effect->Param2);
}
