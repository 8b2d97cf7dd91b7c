/*
 * Sends a row of logs up the field, one from each start point in use, with template and damage
 * coming from the calling weapon.
 */
#include "battle/weapons/wall/rolling_wood.h"

#include "battle/weapons/aim.h"
#include "battle/weapons/base_weapon.h"
#include "util/scene_objects.h"

REGISTER(RollingWood);

void RollingWood::Send(BaseWeapon& weapon, const std::vector<Vec2>& points, int32_t count, int32_t dmg,
                       bool burning) {
  // Three logs asked of two points give two; without points nothing is sent.
  for (int32_t i = 0; i < std::min(count, int32_t(points.size())); ++i) {
    weapon.Emit<RollingWood>(weapon.ResName(), points[size_t(i)], [&weapon, dmg, burning](RollingWood& wood) {
      wood.Launch(weapon, kUp, {.hits = Pierce::All(), .sized = false});
      wood.damage = dmg;
      Utils::SetObjActive(wood.WoodFireNode, burning);
    });
  }
}
