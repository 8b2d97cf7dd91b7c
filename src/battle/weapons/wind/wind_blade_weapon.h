#pragma once
// Volleys of wind blades: the first at the enemy nearest to the wall, the others at random enemies. Cards add
// volleys, a fan, pass-through, a slow and stuns; a blade can shed small blades and open a vacuum at every
// hit, and raise a small tornado at its first.
#include "battle/weapons/casting_weapon.h"

struct WindBladeData : BaseWeaponScriptableData {
  int32_t StartAmount = 2;  // volleys
  int32_t passthrough = 0;
  int32_t SlowDownBuffID = 0, DizzyBuffID = 0, DizzyBuffID2 = 0;
  // Ranges are diameters, tractions the speed of a pull.
  std::string VacuumResName = "Hero_WindBladeAttract";
  float VacuumDmgRange = 1, VacuumDmgTraction = 10;
  std::string TornadoResName = "Hero_WindBladeTornado";
  float TornadoDuration = 3, TornadoDmgIntervar = 0.1f, TornadoDmgRange = 1, TornadoTraction = 10;
  std::string SmallWindBladeResName = "Hero_SmallWindBlade";
  std::string NoUpgradeWindBladeResName = "Hero_NoUpgradeWindBlade";
  DESCRIBE_MORE(BaseWeaponScriptableData, StartAmount, passthrough, SlowDownBuffID, DizzyBuffID, DizzyBuffID2,
                VacuumResName, VacuumDmgRange, VacuumDmgTraction, TornadoResName, TornadoDuration,
                TornadoDmgIntervar, TornadoDmgRange, TornadoTraction, SmallWindBladeResName,
                NoUpgradeWindBladeResName)
};

class WindBladeWeapon : public CastWeapon<WindBladeData> {
 public:
  float angle = 7;  // degrees between two blades of the fan; set in the template

  // Raised by cards and gems.
  float AddSpeedDownDuration = 0;   // seconds by which slows last longer on its victims
  int32_t CollapseDizzyBuffID = 0;  // of every hit
  float DmgDizzyProbability = 0;
  int32_t DmgDizzyBuffID = 0;
  float TornadoDmgParam = 0;           // 0: no tornado
  bool IsShootNotUpWindBlade = false;  // a tornado that ends throws a blade
  bool IsOpenVacuumDmg = false;
  float VacuumDmgParam = 0;

  void SecondWindBladeShoot(Vec2 direction, Vec2 start, IAtkable& ignored);  // a small blade
  void NormalWindBladeShoot(Vec2 direction, Vec2 start);                     // a tornado's blade
  void TornadoShoot(Vec2 at);
  void VacuumShoot(Vec2 at);

 protected:
  void OnLevel() override;
  void OnEquip() override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Cast() override;

 private:
  void ShootFan(Vec2 direction);

  int32_t eff_bullect_count = 0;                                  // further blades of the fan
  int32_t MinorHurricaneAmount = 0, MinorHurricaneAddAmount = 0;  // small blades; those of a gem
  float MinorHurricaneDmgParam = 0;
  float KnockbackRate = 0;
  DESCRIBE_MORE(CastWeapon<WindBladeData>, interval, angle)
};
