#pragma once
// Parameters of the war machines' screens, which call them pets. Machines go by their id
// (DRWarMachine::Group) and chips by their uid; the screens look the records up whenever they draw. The list,
// "UIPetInfo", takes none.
#include <cstdint>
#include <string>

enum class PetDetailPage { None, LevelUp, StarUp, Skill, Chip };

namespace Utils::UIParameter {

struct UIPetDetail {
  int32_t group = 0;
  PetDetailPage topage = PetDetailPage::None;  // None: LevelUp
};

// For UIPetUnlock, UIPetUpStarDetail, UIPetChipSet and UIPetChipCount.
struct Machine {
  int32_t group = 0;
};

struct UIPetUpSkill {
  int32_t group = 0, skillgroup = 0;
};

// For UIPetChipDetail, UIPetChipCompare, UIPetChipCompareTwo, UIPetChipWearUp and UIPetChipUnWearUp.
struct MachineChip {
  int32_t group = 0;  // the machine from which the chip is seen
  std::string chip{};
};

}  // namespace Utils::UIParameter

int32_t StarterMachine();  // the one that every player owns
// For the screens' samples: the starter machine, with one of the player's chips if he has any.
Utils::UIParameter::MachineChip SampleChip(bool worn);
