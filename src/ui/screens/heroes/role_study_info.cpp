#include "ui/screens/heroes/role_study_info.h"

#include "framework/loading/material_cache.h"
#include "inventory.pb.h"
#include "tables/equipment_tables.h"
#include "tables/pet_tables.h"
#include "tables/weapon_tables.h"
#include "util/short_text.h"
#include "util/table.h"

using Utils::Table::Load;

REGISTER(RoleStudyInfo);

namespace {

constexpr int32_t kExclusiveSkill = 21;  // DREquipmentEff::Type

}  // namespace

void RoleStudyInfo::ShowLine(int32_t step, const std::string& descKey) {
  SetTextEx(unlockLevel, Utils::Text::LevelText(step));
  SetText(effAdd, descKey);
}

void RoleStudyInfo::SetData(const proto::inventory::Role& hero, int32_t level, int32_t effectId) {
  const auto effect = Load<DREquipmentEff>(effectId);
  if (!effect) return;
  level_ = level;
  ShowLine(level, effect->Desc);
  SetObjActive(ExclusiveSkill, effect->Type == kExclusiveSkill);
  UpdateMask(hero);
  if (effect->Type != kExclusiveSkill) return;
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
  const auto& cache = ClientEntry::MaterialCache()->Cache();
  if (pet) SetPicture(*lockObj, reached ? cache.EquipUnlockSprite : cache.EquipLockSprite, quality - 1);
  SetPicture(*bgImg, bgSprite, reached);
}
