// The skills and set effects of the chips that war machines wear.
#include "data/machines/mecha_chips.h"
#include "inventory.pb.h"
#include "tables/skill_tables.h"
#include "tables/war_machine_tables.h"
#include "util/collections.h"

using Utils::Table::Load;

std::vector<MechaChips::MechaChipPtr> MechaChips::GetWornChips(const Mecha& machine) const {
  std::vector<MechaChipPtr> worn;
  for (const auto& [number, part] : InOrder(machine.parts()))
    for (const std::string& uid : part.uids())
      if (auto chip = FindChip(uid)) worn.push_back(std::move(chip));
  return worn;
}

IntFloatMap MechaChips::GetMechaEquipChipSkillValue(const Mecha& machine) const {
  IntFloatMap values;
  for (const auto& chip : GetWornChips(machine))
    for (int32_t i = 0; i < chip->skills_size() && chip->lvl() >= kChipLevelsPerSkill * i; ++i) {
      const int32_t id = chip->skills(i);
      if (const auto skill = Load<DRSkillValue>(id))
        values.Add(id, i == 0 ? Utils::Game::GetPetChipBaseSkillValue(id, chip->lvl()) : skill->Param1);
    }
  return values;
}

IntFloatMap MechaChips::GetAllMechaEquipChipSkillValue() const {
  IntFloatMap values;
  for (const auto& machine : Global<WarMachines>().GetAllBattlePet())
    for (const auto& [id, value] : GetMechaEquipChipSkillValue(*machine)) values.Add(id, value);
  return values;
}

IntMap MechaChips::GetMechaEquipChipSetSkillValue(const Mecha& machine) const {
  IntMap counts;
  for (const auto& chip : GetWornChips(machine)) counts.Add(Load<DRWarChip>(chip->cid())->Type, 1);
  return counts;
}

IntMap MechaChips::GetAllMechaEquipChipSetSkillValue() const {
  IntMap most;
  for (const auto& machine : Global<WarMachines>().GetAllBattlePet())
    for (const auto& [type, count] : GetMechaEquipChipSetSkillValue(*machine))
      most.Set(type, std::max(most.Get(type), count));
  return most;
}

IntList MechaChips::GetMechaEquipChipSetSkill() const {
  IntList effects;
  for (const auto& [type, count] : GetAllMechaEquipChipSetSkillValue()) {
    const DRWarChip& set = *Utils::Table::First(&DRWarChip::Type, type);
    if (count >= kSmallChipSet) Utils::Collections::ListAdd(effects, set.SetEffect_1);
    if (count >= kLargeChipSet) Utils::Collections::ListAdd(effects, set.SetEffect_2);
  }
  return effects;
}

int32_t MechaChips::GetSuitCount(int32_t group, const std::string& uid) const {
  const auto chip = FindChip(uid);
  const auto machine = Global<WarMachines>().GetPetData(group);
  if (!chip || !machine) return 0;
  return GetMechaEquipChipSetSkillValue(*machine).Get(Load<DRWarChip>(chip->cid())->Type);
}
