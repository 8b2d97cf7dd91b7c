#include "ui/screens/challenges/dungeons.h"

#include "framework/enumerations/levels.h"
#include "platform/analytics.h"
#include "tables/level_tables.h"
#include "util/contains.h"

namespace {

using Const::TableDefine::Function;

constexpr Dungeon kDungeons[] = {
    {LevelType::DailyActivity, Function::DailyGoldLevel, "DailyActivity_level_enter", "DailyActivity_id",
     "DailyActivity_name", "Gold"},
    {LevelType::Chip, Function::ChipActivity, "ChipChallenge_level_enter", "ChipLevel_id", "ChipLevel_name",
     "Chip"},
    {LevelType::HeroDebris, Function::RoleActivity, "DailyPetIsland_level_enter", "PetIsland_id",
     "PetIsland_name", "Hero"},
    {LevelType::Pet, Function::PetActivity, "DailyPetChallenge_level_enter", "NewPetIsland_id",
     "NewPetIsLand_name", "Pet"},
    {LevelType::Gold, Function::DailyGoldLevel, "challenge_enter", "change_id", "change_name", nullptr},
};

}  // namespace

const Dungeon* DungeonOf(LevelType type) { return FindIn(kDungeons, type, &Dungeon::type); }

void ReportDungeonEntry(const Dungeon& dungeon, const DRLevel& level) {
  ChannelLogic::SendShuShuEvent(dungeon.enter_event,
                                {{dungeon.id_key, std::to_string(level.Id)},
                                 {dungeon.name_key, dungeon.type == LevelType::Gold ? "gold" : level.Name}});
}
