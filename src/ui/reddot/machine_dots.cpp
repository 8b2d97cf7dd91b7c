// Red dots of the war machines. The argument of a cell's or a page's dot is the machine's id.
#include "data/machines/mecha_chips.h"
#include "data/player/price.h"
#include "data/player/red_dots.h"
#include "inventory.pb.h"
#include "tables/war_machine_tables.h"

namespace {

using proto::inventory::Mecha;

// A missing price means the step can't be bought, and the short circuit keeps it from being
// dereferenced.
bool Affordable(const std::optional<Price>& price) { return price && CanPay(*price); }

bool CanLevelUp(const Mecha& machine) {
  return Affordable(MachineLevelUpPrice(machine.id(), machine.level()));
}
bool CanStarUp(const Mecha& machine) { return Affordable(MachineStarUpPrice(machine.id(), machine.star())); }

// Each row of the machine's list carries a star and a skill group. A skill counts only once the
// machine has reached that star: at star 2, a row with Star 3 is passed over however cheap its
// skill is.
bool CanRaiseSkill(const Mecha& machine) {
  return std::ranges::any_of(GetPetList(machine.id()), [&](const DRWarMachine* star) {
    return star->Star <= machine.star() &&
           Affordable(MachineSkillUpPrice(star->SkillGroup, GetPetSkillLevel(machine, star->SkillGroup)));
  });
}

bool CanInstallChip(const Mecha& machine) {
  const auto& chips = Global<MechaChips>();
  return std::ranges::any_of(chips.MechaChipList(), [&](const auto& chip) {
    // Slot 0 is a valid answer, so only a negative one means that the chip fits nowhere.
    return !chip->isuse() && chips.GetEmptySlot(machine.id(), chip->uid()) >= 0;
  });
}

bool CanGrow(const Mecha& machine) {
  return CanLevelUp(machine) || CanStarUp(machine) || CanRaiseSkill(machine) || CanInstallChip(machine);
}

// Turns a rule about a machine into one that takes the dot's argument. The rule is a template
// argument, so each instance stays a plain function. A group for which no machine is found gives
// no dot.
template <bool (*Rule)(const Mecha&)>
bool OfMachine(int32_t group) {
  const auto machine = Global<WarMachines>().GetPetData(group);
  return machine && Rule(*machine);
}

bool CanField(int32_t) {
  const auto& machines = Global<WarMachines>();
  // PetData must be loaded before the battle list is counted. With a maximum of 4, three fielded
  // machines light the dot and four don't.
  return machines.PetData.Loaded() &&
         std::ssize(machines.GetAllBattlePet()) < machines.GetCurrMaxBattlePetCount();
}

// Expects the star 1 row of a machine, which HasAnythingToDo selects.
bool CanUnlock(const DRWarMachine* firstStar) {
  return firstStar->ShowState == kMachineListed && !Global<WarMachines>().GetPetData(firstStar->Group) &&
         CanPay(firstStar->CostItem);
}

bool HasAnythingToDo(int32_t) {
  const auto& owned = Global<WarMachines>().PetData;
  // The load check comes first because the list is read through the same record. The argument of
  // CanField is unused, so 0 stands for nothing.
  return owned.Loaded() && (std::ranges::any_of(owned->list(), CanGrow) || CanField(0) ||
                            std::ranges::any_of(Utils::Table::Group(&DRWarMachine::Star, 1), CanUnlock));
}

}  // namespace

// The four page dots use the very rules that CanGrow joins, so the cell's rule holds exactly when
// that of one of its pages does. A new way to grow belongs in both places.
RED_DOT_RULES({RedDotType::WarMachineEnter, HasAnythingToDo, Const::TableDefine::Function::Pet},
              {RedDotType::WarMachineItem, OfMachine<CanGrow>}, {RedDotType::WarMachineSetBattle, CanField},
              {RedDotType::WarMachineLevelUpPage, OfMachine<CanLevelUp>},
              {RedDotType::WarMachineStarUpPage, OfMachine<CanStarUp>},
              {RedDotType::WarMachineSkillUpPage, OfMachine<CanRaiseSkill>},
              {RedDotType::WarMachineChipPage, OfMachine<CanInstallChip>});
