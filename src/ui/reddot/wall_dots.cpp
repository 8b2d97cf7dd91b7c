// The red dots of the wall and its lords.
#include "data/player/price.h"
#include "data/player/red_dots.h"
#include "data/walls/wall_lords.h"
#include "data/walls/wall_rules.h"
#include "data/walls/walls.h"
#include "tables/accessory_tables.h"
#include "tables/wall_tables.h"
#include "wall.pb.h"

namespace {

// The skill that is asked for; else the wall itself, or any of its skills.
bool WallCanUpRedDot(int32_t skill) {
  if (skill > 0) return Walls::CanRaise(skill);
  const int32_t level = Global<Walls>().wallModel->WallInfo->level();
  if (const auto price = WallLevelUpPrice(level); price && CanPay(*price)) return true;
  return std::ranges::any_of(WallSkillsAt(level),
                             [](const auto& unlocked) { return Walls::CanRaise(unlocked.first); });
}

bool WallLordRed(int32_t) {
  return std::ranges::any_of(Utils::Table::LoadAll<DRCityLord>(),
                             [](const DRCityLord& lord) { return Global<WallLords>().CanRaise(lord); });
}

// Below 1: of any kind of wall.
bool WallSkinRedDot(int32_t kind) {
  return std::ranges::any_of(Utils::Table::LoadAll<DRWall>(), [kind](const DRWall& wall) {
    return (kind < 1 || wall.Id == kind) && Global<Walls>().CanUnlock(wall);
  });
}

}  // namespace

RED_DOT_RULES({RedDotType::Shelter_WallCanUp, WallCanUpRedDot}, {RedDotType::WallLord, WallLordRed},
              {RedDotType::WallSkin, WallSkinRedDot});
