#include "data/machines/machine_rules.h"

#include <cmath>

#include "data/heroes/skill_texts.h"
#include "framework/constants.h"
#include "inventory.pb.h"
#include "protocol/messages.h"
#include "tables/skill_tables.h"
#include "tables/war_machine_tables.h"

using proto::inventory::Mecha;
using proto::inventory::MechaChip;
using Utils::Table::Group;
using Utils::Table::Load;
using Utils::Table::LoadAll;

namespace {

template <class R>
Row<R> FirstWith(const std::vector<const R*>& rows, int32_t R::* column, int32_t value) {
  const auto found = std::ranges::find(rows, value, column);
  return found == rows.end() ? nullptr : *found;
}

template <class R>
Row<R> LastUpTo(const std::vector<const R*>& rows, int32_t R::* column, int32_t value) {
  Row<R> reached;
  for (const R* row : rows)
    if (row->*column <= value) reached = row;
  return reached;
}

int32_t SumOverChipLevels(int32_t DRWarChipLv::* column, int32_t upToLevel) {
  int32_t sum = 0;
  for (const auto& row : LoadAll<DRWarChipLv>())
    if (row.EquipmentLevel <= upToLevel) sum += row.*column;
  return sum;
}

}  // namespace

const std::vector<const DRWarMachine*>& GetPetList(int32_t group) {
  return Group(&DRWarMachine::Group, group);
}

const std::vector<const DRWarMachineLv*>& GetPetLvList(int32_t group) {
  return Group(&DRWarMachineLv::Group, group);
}

const std::vector<const DRWarMachineSkillLv*>& GetPetSkillList(int32_t skillGroup) {
  return Group(&DRWarMachineSkillLv::Group, skillGroup);
}

std::vector<const DRWarMachine*> GetPetSkillStars(int32_t group) {
  std::vector<const DRWarMachine*> stars;
  for (const DRWarMachine* star : GetPetList(group))
    if (GetPetSkill(star->SkillGroup, 1) && !FirstWith(stars, &DRWarMachine::SkillGroup, star->SkillGroup))
      stars.push_back(star);
  return stars;
}

Row<DRWarMachine> GetPetRow(int32_t group, int32_t star) {
  return LastUpTo(GetPetList(group), &DRWarMachine::Star, star);
}

Row<DRWarMachineSkillLv> GetPetSkill(int32_t skillGroup, int32_t level) {
  return LastUpTo(GetPetSkillList(skillGroup), &DRWarMachineSkillLv::Lv, level);
}

int32_t GetPetSkillLevel(const Mecha& machine, int32_t skillGroup) {
  if (const int32_t* level = Find(machine.skillinfo(), skillGroup); level && *level > 0) return *level;
  const auto unlocking = FirstWith(GetPetList(machine.id()), &DRWarMachine::SkillGroup, skillGroup);
  return unlocking && machine.star() >= unlocking->Star ? 1 : 0;
}

IntList GetPetSkillValueIds(int32_t skillGroup, int32_t level) {
  IntList ids;
  for (const auto* step : GetPetSkillList(skillGroup))
    if (step->Lv <= level) ids.push_back(step->SkillValueId);
  return ids;
}

int32_t GetMaxBattlePetCount() { return int32_t(LoadAll<DRWarMachineField>().size()); }

int32_t BattlePetCountAt(int64_t playerLevel) {
  return int32_t(std::ranges::count_if(LoadAll<DRWarMachineField>(),
                                       [&](const auto& slot) { return slot.GameLv <= playerLevel; }));
}

std::optional<IntMap> MachineLevelUpPrice(int32_t group, int32_t level) {
  const auto next = FirstWith(GetPetLvList(group), &DRWarMachineLv::Lv, level + 1);
  if (!next) return std::nullopt;
  IntMap price{{next->ItemId, next->ItemNum}};
  price.Add(Const::GoldID, next->MoneyNum);
  return price;
}

std::optional<IntMap> MachineStarUpPrice(int32_t group, int32_t star) {
  const auto next = GetPetRow(group, star + 1);
  return next && next->Star > star ? std::optional(next->CostItem) : std::nullopt;
}

std::optional<IntMap> MachineSkillUpPrice(int32_t skillGroup, int32_t level) {
  const auto next = GetPetSkill(skillGroup, level + 1);
  return next && next->Lv > level ? std::optional(IntMap{{next->ItemId, next->ItemNum}}) : std::nullopt;
}

void CompleteChipSlots(Mecha& machine) {
  for (int32_t part = 1; part <= kChipParts; ++part) {
    auto& slots = (*machine.mutable_parts())[part];
    while (slots.uids_size() < kChipSlotsPerPart) slots.add_uids();
  }
}

Row<DRWarChipLv> GetChipLvRow(int32_t level) {
  return FirstWith(Group(&DRWarChipLv::EquipmentLevel, level), &DRWarChipLv::EquipmentLevel, level);
}

int32_t GetChipExpForLevel(int32_t level) { return SumOverChipLevels(&DRWarChipLv::UpExp, level); }
int32_t GetChipMaxNeedExp() { return GetChipExpForLevel(INT32_MAX); }
int32_t GetCurrChipMaxNeedExp(const MechaChip& chip) { return GetChipMaxNeedExp() - chip.exp(); }
int32_t GetChipCurrExp(const MechaChip& chip) { return chip.exp() - GetChipExpForLevel(chip.lvl()); }
int32_t GetChipTotalUpValue(int32_t level) { return SumOverChipLevels(&DRWarChipLv::UpValue, level); }

int32_t GetChipLevelByExp(int32_t exp) {
  int32_t level = 0;
  int64_t needed = 0;
  for (const auto& row : LoadAll<DRWarChipLv>()) {
    needed += row.UpExp;
    if (needed <= exp) level = row.EquipmentLevel;
  }
  return level;
}

int32_t GetChipFeedExp(const MechaChip& chip) {
  constexpr float kKeptShare = 0.7f;  // of the experience that went into the chip
  return Load<DRWarChip>(chip.cid())->Exp + int32_t(std::ceil(float(chip.exp()) * kKeptShare));
}

std::string GetChipBaseSkillDesc(const MechaChip& chip, int32_t level) {
  return chip.skills().empty() ? "" : Utils::Game::GetBaseSkillValueDescString(chip.skills(0), level);
}

int32_t Utils::Game::GetPetAtk(int32_t group, int32_t star, int32_t level) {
  const auto row = GetPetRow(group, star);
  return row ? row->Aattke + GetPetLevelAtk(group, star, level) : 0;
}

int32_t Utils::Game::GetPetLevelAtk(int32_t group, int32_t star, int32_t level) {
  if (!GetPetRow(group, star)) return 0;
  int32_t attack = 0;
  for (const auto* step : GetPetLvList(group))
    if (step->Lv <= level) attack += step->UpValue;
  return attack;
}

float Utils::Game::GetPetChipBaseSkillValue(int32_t skill_id, int32_t level) {
  const auto value = Load<DRSkillValue>(skill_id);
  return value ? value->Param1 + float(GetChipTotalUpValue(level)) : 0;
}
