#pragma once
// Read-only descriptions of a hero's two active abilities: the skill of its chip, and that of its equipment.
#include "tables/equipment_tables.h"
#include "tables/weapon_tables.h"
#include "util/table.h"

struct DRChip;

enum class ChipShiftType { Displacement = 0, Accelerate = 1 };

// A dash or a burst of speed, with the weapons that fire around it. Without a row everything but Invaild
// throws.
class ChipData {
 public:
  explicit ChipData(int32_t chipId);

  Row<DRChip> Table;
  bool Invaild() const { return !Table; }
  ChipShiftType ShiftType() const;
  const std::string& Desc() const;
  float CD() const;

  const IntList& LifeWeapons() const;  // active while the skill lasts
  const IntList& StartWeapons() const;
  const IntList& MidWeapons() const;  // halfway through a dash
  const IntList& EndWeapons() const;
  const FloatList& IntervalWeapons() const;  // {weapon, seconds between its shots}

  float ShiftDis() const;
  float ShiftTime() const;
  float spdUpTime() const;
  float spdUpVal() const;

 private:
  template <class List>
  const List& ByType(List DRChip::* displacement, List DRChip::* accelerate) const;
};

// Charged by energy over time, then active for a while.
struct EquipSkillData {
  explicit EquipSkillData(const DREquipment& row);
  int32_t AddEnergyPerS;
  int32_t NeedEnergy;
  float Duration;
  Row<DRWeapon> WeaponTable;  // may be missing
};
