#pragma once
// A barrier of fire before the wall. Two flames sweep along it while it burns every enemy that stands in it.
// Its skill names the trigger; an upgrade leaves the victims burning.
#include "battle/projectiles/damage_collision.h"
#include "battle/weapons/wall/wall_base_weapon.h"

struct FireWallData : BaseWeaponScriptableData {
  float DmgInterval = 0.2f;
  float DmgRange = 2;  // scale of its height
  float FireWallSpeed = 6;
  DESCRIBE_MORE(BaseWeaponScriptableData, DmgInterval, DmgRange, FireWallSpeed)
};

class FireWallWeapon : public WallWeapon<FireWallData> {
 public:
  std::vector<Vec2> points;  // the barrier stands at the first

  float FireWallDmgRate = 0;
  float FireWallRange = 0;
  int32_t BurnBuffID = 0;

  void OnWallSkill(const DRWallSkill& skill, const DRSkillValue& value) override;

 protected:
  void Emitter() override;
  DESCRIBE_MORE(WallWeapon<FireWallData>, points)
};

class FireWallEffect : public DamageCollision {
 public:
  Ref<Object> SpineLeft, SpineRight;  // the two flames, each with a figure

  void InitData(FireWallWeapon& weapon);

 protected:
  void OnCreate() override;
  void CustomUpdate(float seconds) override;
  void AfterHit(IAtkable& victim, int32_t dmg) override;

 private:
  Vec2 OriginalPos;  // of the left flame; the right one mirrors it
  float heading_ = 1;
  int32_t buff_ = 0;
  DESCRIBE_MORE(DamageCollision, SpineLeft, SpineRight)
};
