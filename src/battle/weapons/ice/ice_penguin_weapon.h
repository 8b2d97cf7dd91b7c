#pragma once
// A penguin drops onto the enemy nearest to the wall, a different one each time, and hurts all around it.
// Cards add penguins on random enemies and a harder landing, set a landed penguin spinning with a cloud of
// freezing mist, and let a spinning one spray icicles up the field.
#include "battle/weapons/hero_weapon.h"

struct IcePenguinData : BaseWeaponScriptableData {
  int32_t SlowBuffID = 0;
  std::string IcicleRes = "Hero_12002_IcePenguinIcicle";
  DESCRIBE_MORE(BaseWeaponScriptableData, SlowBuffID, IcicleRes)
};

class IcePenguinWeapon : public HeroWeapon<IcePenguinData> {
 public:
  float FallRange = 1;  // a penguin's size; set in the template

  // Raised by cards.
  float FallRangeRate = 0;
  float FallGroundDmgParam = 0;  // bonus of the landing
  bool IsRotate = false;         // penguins spin, with their mist
  float IceMistRange = 0, FogDmgRate = 0;
  bool IsShootIcicle = false;
  float IcicleDmgParam = 1;
  float IcicleAngle = 180;  // degrees of the whole spray
  float IcicleInterval = 0;
  int32_t IciclePassthroughAmount = 0;

  void IcicleShoot(Vec2 direction, Vec2 start);
  WeaponType GetWeaponType() const override { return WeaponType::FreezingCannon; }

 protected:
  void OnLevel() override { _LastAtkable = {}; }
  void OnShown(const Shown& shown) override { shown.Get(Attr::DamageInterval, _dmgInterval); }
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Fire() override;

 private:
  IAtkable* NextTarget();
  void CreateIcePenguin(const IAtkable* target);

  LifeRef<IAtkable> _LastAtkable;
  int32_t _IcePenguinExShootAmount = 0;
  DESCRIBE_MORE(HeroWeapon<IcePenguinData>, FallRange)
};
