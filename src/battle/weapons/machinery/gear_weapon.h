#pragma once
// The hero winds up and sends gears through the crowd, each at another random enemy. Cards let them explode,
// shed clock hands, weaken, slow and hold enemies, shorten the cooldown of the other heroes, and stop the
// time at an interval for all but him and some of the others.
#include "battle/weapons/casting_weapon.h"

struct GearData : BaseWeaponScriptableData {
  int32_t GearAmount = 2;  // gears of a volley after the first
  float GearShootInterval = 0.3f;
  int32_t PassthoughAmount = 3;
  float GearExplodeRange = 1;  // diameter
  std::string GearExplodeResName, PointerResName, TimeStopResName;
  int32_t AtkDownBuffID = 0, SpeedDownBuffID = 0, StopMoveBuffID = 0;
  Vec2 TimeStopPos{0, 3};
  DESCRIBE_MORE(BaseWeaponScriptableData, GearAmount, GearShootInterval, PassthoughAmount, GearExplodeRange,
                GearExplodeResName, PointerResName, TimeStopResName, AtkDownBuffID, SpeedDownBuffID,
                StopMoveBuffID, TimeStopPos)
};

class GearWeapon : public CastWeapon<GearData> {
 public:
  // Raised by cards and gems; the gears read them when they hit.
  float GearRange = 1;            // scale of a gear
  float GearExplodeDmgParam = 0;  // 0: no explosions
  float GearExplodeRange = 0;
  int32_t EnemyAtkDownBuffID = 0, EnemyStopMoveBuffID = 0;
  float EnemyStopMoveProba = 0;
  float AddNegativeBuffDuration = 0;  // seconds added to the debuffs of those they hit

  void ShootPointer(IAtkable& hit);
  bool CardHelps(int32_t type) const override;

 protected:
  void OnLevel() override;
  void OnEquip() override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Cast() override;
  Task<> Fire() override;
  void CustomUpdate() override;
  WeaponType GetWeaponType() const override { return WeaponType::FreezingCannon; }

 private:
  void ShootGear();
  void HastenOtherHeroes(float change);
  void StopTime();

  std::vector<LifeRef<IAtkable>> GearAllEnemys;  // at which this volley has not aimed yet
  int32_t PointerAmount = 0;
  float PointerDmgParam = 0;
  int32_t EnemySpeedDownBuffID = 0;
  Ticker slow_{0.4f};  // renews it before it ends; in every frame, whoever dodges it would show a miss
  float AddGearExplodeDmgParam = 0, AddPointerDmgParam = 0, AddCDParam = 0;  // of gems, waiting for a card
  Ticker time_stop_{0, {.keep_rest = false}};                                // a period of 0: no stops
  float TimeStopDuration = 0, TimeStopDurationParam = 0;
  int32_t NotTimeStopHeroAmount = 0;  // other heroes whom a stop spares
  float AddHeroNotTimeStopProba = 0;  // that a stop raises their number for good
  DESCRIBE_MORE(CastWeapon<GearData>)
  LASTS_MORE(BaseWeapon, NotTimeStopHeroAmount)
};
