#pragma once
// A row of mines that is laid before the wall when the battle begins. With the upgrade, the first enemy that
// comes near the wall sets off those that are left and turns the row into burning ground. A continued fight
// gets back the row as it was saved.
#include "battle/projectiles/damage_collision.h"
#include "battle/weapons/wall/wall_base_weapon.h"

class Landmine;
struct SaveFightData;

struct LandmineData : BaseWeaponScriptableData {
  float explodeDmgRange = 0;  // diameter
  float distance = 2;         // an enemy this near sets the fire off
  std::string FireResName = "Wall_50003_LandmineFire";
  float FireDmgInterval = 1;
  DESCRIBE_MORE(BaseWeaponScriptableData, explodeDmgRange, distance, FireResName, FireDmgInterval)
};

class LandmineWeapon : public WallWeapon<LandmineData> {
 public:
  int32_t MineRow = 6;
  Vec2 MinPonit;  // of the first mine
  float HorizontalSpace = 0;

  float FireDuration = 0;

  void OnWallSkill(const DRWallSkill& skill, const DRSkillValue& value) override;

 protected:
  void GetData() override;
  void Emitter() override;

 private:
  const std::string& WeaponResName() const { return IsFireEffect ? data->FireResName : ResName(); }
  void Shoot(Vec2 at);
  void SaveLandmine(SaveFightData* fight);

  std::vector<LifeRef<Landmine>> FirstRowMines;
  int32_t arriving_ = 0;                  // of the row, from the pool
  bool IsChangeSkillTriggerType = false;  // it has the upgrade
  bool IsFireEffect = false;              // the row is burning ground
  float MineDmgRate = 0, FireDmgParam = 0;
  DESCRIBE_MORE(WallWeapon<LandmineData>, MineRow, MinPonit, HorizontalSpace)
};

// A mine, which explodes shortly after an enemy has touched it, or a patch of burning ground.
class Landmine : public DamageCollision {
 public:
  void InitMine(LandmineWeapon& weapon, int32_t dmg, bool fire);
  void Explode();  // starts its end; a second call does nothing

 protected:
  void HitEvent(IAtkable& victim) override;
  void CustomUpdate(float seconds) override;

 private:
  Task<> ProcessEnd();

  bool fire_ = false, ending_ = false;
  Ticker pulse_;
  DESCRIBE_MORE(DamageCollision)
};
