/*
 * Turns a wall skill's values into volleys of logs. OnWallSkill() stores the numbers of a launch
 * or, for a skill with a ReplaceId, the burning upgrade. GetData() sets the distance trigger, and
 * Emitter() starts a coroutine that sends the volleys one second apart.
 */
#include "battle/weapons/wall/rolling_wood_weapon.h"

#include "battle/core/factors.h"
#include "battle/weapons/wall/rolling_wood.h"
#include "tables/skill_tables.h"
#include "tables/wall_tables.h"

REGISTER(RollingWoodData);
REGISTER(RollingWoodWeapon);

namespace {

constexpr float kVolleyInterval = 1;

// Counted from 0; the number of levels for a value that the skill does not have.
int32_t LevelOf(const DRWallSkill& skill, int32_t valueId) {
  const IntMap& levels = skill.SkillUpgrade;
  return int32_t(std::ranges::find(levels, valueId, &IntMap::Entry::second) - levels.begin());
}

}  // namespace

void RollingWoodWeapon::OnWallSkill(const DRWallSkill& skill, const DRSkillValue& value) {
  // The upgrade leaves volley count, cooldown and damage as an earlier call set them.
  if (skill.ReplaceId > 0) {
    _buffID = data->FireBuffs[LevelOf(skill, value.Id)];
    IsFlameWood = true;
    return;
  }
  arrangeCount = Trunc(value.Param1);
  _cooldown = value.Param2;
  DmgRate = value.Param3;
}

void RollingWoodWeapon::GetData() {
  WallWeapon::GetData();
  TriggerSkillType = WallSkillTriggerType::WallDistance;
  NearWallDistance = data->distance;
}

void RollingWoodWeapon::Emitter() {
  // The first launch needs no cooldown; from here on the base weapon counts one.
  IsOpenCoolDown = true;
  Spawn(StartShoot());
}

Task<> RollingWoodWeapon::StartShoot() {
  for (int32_t volley = 0; volley < arrangeCount; ++volley) {
    // Worked out anew for each volley: a DmgRate of 0.5 on a wall damage of 101 gives 152.
    RollingWood::Send(*this, points, WoodAmountRow, OfWallDamage(1 + std::max(DmgRate, 0.0f)), IsFlameWood);
    co_await Delay(kVolleyInterval);
  }
}
