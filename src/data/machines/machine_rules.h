#pragma once
// Look-ups, values and prices of war machines and their chips, from the tables alone. Screens, the battle and
// the embedded server all use these. "Pet" in these names means a war machine; its id is the Group of its
// DRWarMachine rows. A missing row is null, a missing group empty, and a price is empty at the top level.
#include <optional>

#include "engine/core/ordered_map.h"
#include "util/table.h"

struct DRWarChipLv;
struct DRWarMachine;
struct DRWarMachineLv;
struct DRWarMachineSkillLv;
namespace proto::inventory {
class Mecha;
class MechaChip;
}  // namespace proto::inventory

inline constexpr int32_t kChipParts = 3, kChipSlotsPerPart = 2;
inline constexpr int32_t kChipLevelsPerSkill = 5;  // the second skill unlocks at level 5, the third at 10
inline constexpr int32_t kSmallChipSet = 2, kLargeChipSet = 4;
inline constexpr int32_t kMachineListed = 1;  // DRWarMachine::ShowState

const std::vector<const DRWarMachine*>& GetPetList(int32_t group);  // one row per star
const std::vector<const DRWarMachineLv*>& GetPetLvList(int32_t group);
const std::vector<const DRWarMachineSkillLv*>& GetPetSkillList(int32_t skillGroup);
std::vector<const DRWarMachine*> GetPetSkillStars(int32_t group);  // the stars that bring a new skill

// The last row when an update took later ones.
Row<DRWarMachine> GetPetRow(int32_t group, int32_t star);
Row<DRWarMachineSkillLv> GetPetSkill(int32_t skillGroup, int32_t level);

// 0 while the machine's star has not unlocked the skill.
int32_t GetPetSkillLevel(const proto::inventory::Mecha& machine, int32_t skillGroup);
IntList GetPetSkillValueIds(int32_t skillGroup, int32_t level);  // of all levels up to this one

int32_t GetMaxBattlePetCount();
int32_t BattlePetCountAt(int64_t playerLevel);  // the slots that are open

// The price of the step after the given one. Star 0 is a machine that is still locked.
std::optional<IntMap> MachineLevelUpPrice(int32_t group, int32_t level);
std::optional<IntMap> MachineStarUpPrice(int32_t group, int32_t star);
std::optional<IntMap> MachineSkillUpPrice(int32_t skillGroup, int32_t level);

// Gives the machine all its parts with two slots each, empty where the record has none.
void CompleteChipSlots(proto::inventory::Mecha& machine);

// A chip's `exp` is all the experience it has ever gained.
Row<DRWarChipLv> GetChipLvRow(int32_t level);
int32_t GetChipExpForLevel(int32_t level);  // the total that reaches this level
int32_t GetChipMaxNeedExp();                // the total that reaches the top level
int32_t GetCurrChipMaxNeedExp(const proto::inventory::MechaChip& chip);  // still missing to the top
int32_t GetChipCurrExp(const proto::inventory::MechaChip& chip);         // gained within its level
int32_t GetChipLevelByExp(int32_t exp);
int32_t GetChipTotalUpValue(int32_t level);                       // added to the chip's first skill
int32_t GetChipFeedExp(const proto::inventory::MechaChip& chip);  // what it gives when consumed
std::string GetChipBaseSkillDesc(const proto::inventory::MechaChip& chip, int32_t level);  // its first skill

namespace Utils::Game {

int32_t GetPetAtk(int32_t group, int32_t star, int32_t level);
int32_t GetPetLevelAtk(int32_t group, int32_t star, int32_t level);  // only what the levels add
float GetPetChipBaseSkillValue(int32_t skill_id, int32_t level);

}  // namespace Utils::Game
