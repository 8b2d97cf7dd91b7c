/*
 * Gives typed access to the table rows behind a hero's two abilities. ChipData keeps its row and
 * lets ByType choose between the dash and the speed-up columns, while EquipSkillData copies its
 * numbers when it is built.
 */
#include "battle/actors/hero_skill_data.h"

#include "tables/accessory_tables.h"

ChipData::ChipData(int32_t chipId) : Table(Utils::Table::Load<DRChip>(chipId)) {}

ChipShiftType ChipData::ShiftType() const { return ChipShiftType(Table->Type); }
const std::string& ChipData::Desc() const { return Table->Desc; }
float ChipData::CD() const { return Table->Cd; }

template <class List>
const List& ChipData::ByType(List DRChip::* displacement, List DRChip::* accelerate) const {
  // Static, because callers get a reference that must outlive the call.
  static const List none;
  if (ShiftType() == ChipShiftType::Displacement) return (*Table).*displacement;
  // A null column means that a speed-up has no such list, and the empty one is returned.
  if (ShiftType() == ChipShiftType::Accelerate && accelerate) return (*Table).*accelerate;
  return none;
}
const IntList& ChipData::LifeWeapons() const { return ByType(&DRChip::ShiftLife, &DRChip::SpeedLife); }
const IntList& ChipData::StartWeapons() const { return ByType(&DRChip::ShiftStart, &DRChip::SpeedStart); }
// The list type is spelled out because it cannot be deduced from nullptr.
const IntList& ChipData::MidWeapons() const { return ByType<IntList>(&DRChip::ShiftMid, nullptr); }
const IntList& ChipData::EndWeapons() const { return ByType(&DRChip::ShiftEnd, &DRChip::SpeedEnd); }
const FloatList& ChipData::IntervalWeapons() const {
  return ByType(&DRChip::ShiftInterval, &DRChip::SpeedInterval);
}

// The effect lists hold two numbers by position. A list that is too short throws here, not when
// the chip is built.
float ChipData::ShiftDis() const { return Table->ShiftEffect.at(0); }
float ChipData::ShiftTime() const { return Table->ShiftEffect.at(1); }
float ChipData::spdUpTime() const { return Table->SpeedEffect.at(0); }
float ChipData::spdUpVal() const { return Table->SpeedEffect.at(1); }

EquipSkillData::EquipSkillData(const DREquipment& row)
    : AddEnergyPerS(row.IncreaseEnergy),
      NeedEnergy(row.Energy),
      Duration(row.LastTime),
      WeaponTable(Utils::Table::Load<DRWeapon>(row.WeaponID)) {}
