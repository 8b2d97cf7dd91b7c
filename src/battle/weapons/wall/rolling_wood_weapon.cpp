// When enemies come near, the wall rolls volleys of logs up the field. An upgrade sets the logs on fire.
#include "battle/core/factors.h"
#include "battle/weapons/wall/rolling_wood.h"
#include "battle/weapons/wall/wall_base_weapon.h"
#include "tables/skill_tables.h"
#include "tables/wall_tables.h"

struct RollingWoodData : BaseWeaponScriptableData {
  PerLevel<int32_t> FireBuffs;  // by the level of the upgrade
  float distance = 0;           // an enemy this near sets it off
  DESCRIBE_MORE(BaseWeaponScriptableData, FireBuffs, distance)
};
REGISTER(RollingWoodData);

class RollingWoodWeapon : public WallWeapon<RollingWoodData> {
 public:
  int32_t WoodAmountRow = 3;
  std::vector<Vec2> points;  // where the logs start

  void OnWallSkill(const DRWallSkill& skill, const DRSkillValue& value) override {
    if (skill.ReplaceId > 0) {
      _buffID = data->FireBuffs[getWallSkillLevel(skill, value.Id)];
      IsFlameWood = true;
      return;
    }
    arrangeCount = Trunc(value.Param1);
    _cooldown = value.Param2;
    DmgRate = value.Param3;
  }

 protected:
  void GetData() override {
    WallWeapon::GetData();
    TriggerSkillType = WallSkillTriggerType::WallDistance;
    NearWallDistance = data->distance;
  }
  void Emitter() override {
    IsOpenCoolDown = true;
    Spawn(StartShoot());
  }

 private:
  static constexpr float kVolleyInterval = 1;

  // Counted from 0; the number of levels for a value that the skill does not have.
  static int32_t getWallSkillLevel(const DRWallSkill& skill, int32_t valueId) {
    const IntMap& levels = skill.SkillUpgrade;
    return int32_t(std::ranges::find(levels, valueId, &IntMap::Entry::second) - levels.begin());
  }
  Task<> StartShoot() {
    for (int32_t volley = 0; volley < arrangeCount; ++volley) {
      RollingWood::Send(*this, points, WoodAmountRow, OfWallDamage(1 + std::max(DmgRate, 0.0f)), IsFlameWood);
      co_await Delay(kVolleyInterval);
    }
  }

  int32_t arrangeCount = 0;  // volleys of one launch
  float DmgRate = 0;         // extra share of damage
  bool IsFlameWood = false;
  DESCRIBE_MORE(WallWeapon<RollingWoodData>, WoodAmountRow, points)
};
REGISTER(RollingWoodWeapon);
