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

// Enough of one item of the price lights the dot.
bool WallCanUpRedDot(int32_t) {
  const auto price = WallLevelUpPrice(Global<Walls>().wallModel->WallInfo->level());
  return price &&
         std::ranges::any_of(*price, [](const auto& cost) { return CanPay({{cost.first, cost.second}}); });
}

bool WallLordRed(int32_t) {
  return std::ranges::any_of(Utils::Table::LoadAll<DRCityLord>(),
                             [](const DRCityLord& lord) { return Global<WallLords>().CanRaise(lord); });
}

bool WallSkinRedDot(int32_t) {
  return std::ranges::any_of(Utils::Table::LoadAll<DRWall>(),
                             [](const DRWall& wall) { return Global<Walls>().CanUnlock(wall); });
}

}  // namespace

RED_DOT_RULES({RedDotType::Shelter_WallCanUp, WallCanUpRedDot}, {RedDotType::WallLord, WallLordRed},
              {RedDotType::WallSkin, WallSkinRedDot});
