/*
 * Collects the bonuses of several features into one snapshot, which doesn't follow later changes.
 * Chip values arrive already keyed by type, while the other sources give ids of DRSkillValue rows
 * that Total looks up when asked.
 */
#include "data/heroes/fight_bonuses.h"

#include "data/equipment/equipment.h"
#include "data/equipment/gems.h"
#include "data/heroes/hero_model.h"
#include "data/machines/mecha_chips.h"
#include "data/talents/talents.h"
#include "data/walls/wall_lords.h"
#include "tables/equipment_tables.h"
#include "tables/skill_tables.h"

float FightBonuses::Total(int32_t type) const {
  // With 5 in `values` and one row of this type listed twice with Param1 3, the total is 11. Ids
  // without a row add nothing.
  float total = values.Get(type);
  for (const int32_t id : skills)
    if (const auto skill = Utils::Table::Load<DRSkillValue>(id); skill && skill->Type == type)
      total += skill->Param1;
  return total;
}

FightBonuses GetFightBonuses() {
  FightBonuses bonuses{.values = Global<MechaChips>().GetAllMechaEquipChipSkillValue()};
  const auto add = [&](const IntList& skills) {
    bonuses.skills.insert(bonuses.skills.end(), skills.begin(), skills.end());
  };
  add(Global<Gems>().GetAllGemSkills());
  // Without a quality set there is nothing to add.
  if (const auto set = Global<Equipment>().GetQualitySet()) add(set->SkillValueId);
  add(Global<WallLords>().WallLordSkills());
  add(Global<Talents>().AllUnlockTalentSkills());
  for (const DRSkillValue* skill : HeroModel::GetAllUnlockSkinSkillValues())
    bonuses.skills.push_back(skill->Id);
  add(Global<MechaChips>().GetMechaEquipChipSetSkill());
  return bonuses;
}
