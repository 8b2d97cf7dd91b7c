/*
 * Shows one effect, the step that unlocks it and whether that step is reached. For a hero the step
 * is a level, kept in level_ so that UpdateMask can compare again later without the effect's row;
 * for a pet it is a quality, compared once. An effect that unlocks a weapon's effect also gets a
 * block with a name, a text and an icon.
 */
#include "ui/screens/heroes/role_study_info.h"

#include "data/equipment/equipment_eff_types.h"
#include "framework/loading/material_cache.h"
#include "inventory.pb.h"
#include "tables/equipment_tables.h"
#include "tables/pet_tables.h"
#include "tables/weapon_tables.h"
#include "util/short_text.h"
#include "util/table.h"

using Utils::Table::Load;

REGISTER(RoleStudyInfo);

void RoleStudyInfo::ShowLine(int32_t step, const std::string& descKey) {
  SetTextEx(unlockLevel, Utils::Text::LevelText(step));
  SetText(effAdd, descKey);
}

void RoleStudyInfo::SetData(const proto::inventory::Role& hero, int32_t level, int32_t effectId) {
  const auto effect = Load<DREquipmentEff>(effectId);
  if (!effect) return;
  level_ = level;
  ShowLine(level, effect->Desc);
  const bool exclusive = EquipmentEffType(effect->Type) == EquipmentEffType::UnlockWeaponEffect;
  SetObjActive(ExclusiveSkill, exclusive);
  // This comes after level_ is stored and ExclusiveSkill is switched, because UpdateMask reads
  // both.
  UpdateMask(hero);
  if (!exclusive) return;
  // If no weapon row is found, the name and the icon come from the effect itself.
  const auto weapon = Load<DRWeapon>(effect->WeaponList.empty() ? 0 : effect->WeaponList.front());
  SetText(ExclusiveDesc, effect->PassiveDesc);
  SetText(ExclusiveName, weapon ? weapon->Name : effect->Name);
  SetPicture(*ExclusiveIcon, weapon ? AnyRow(*weapon) : AnyRow(*effect), "Icon");
}

void RoleStudyInfo::UpdateMask(const proto::inventory::Role& hero) {
  const bool reached = hero.level() >= level_;
  SetObjActive(unlockObj, reached);
  SetObjActive(lockObj, !reached);
  SetObjActive(skillMask, !reached && ExclusiveSkill->Active());
}

void RoleStudyInfo::SetData(const proto::inventory::Pet* pet, int32_t quality, int32_t effectId) {
  const auto effect = Load<DRPetEffect>(effectId);
  if (!effect) return;
  ShowLine(quality, effect->Desc);
  const bool reached = pet && Load<DRPet>(pet->pet_id())->Quality >= quality;
  const auto& cache = SharedPictures();
  // Qualities count from 1 and pictures from 0, so quality 3 takes picture 2.
  if (pet) SetPicture(*lockObj, reached ? cache.EquipUnlockSprite : cache.EquipLockSprite, quality - 1);
  SetPicture(*bgImg, bgSprite, reached);
}
