#pragma once
// A battery that appears in the middle of the field and fires one salvo of missiles, one after another, at
// the enemies nearest to the wall. Skills add damage, a wider blast and missiles.
#include "battle/projectiles/dart.h"
#include "battle/weapons/machines/war_machine_weapon.h"

class MissileWeapon : public WarMachineWeapon {
 public:
  std::string ruchang_res, lichang_res;  // the effects of its entrance and exit

 protected:
  void OnPick(int32_t type, const Pick& p) override;
  void SetRuChang() override;
  void SetLiChang() override;

 private:
  Task<> EnterAndFire();
  void Shoot(Vec2 target);

  uint32_t departures_ = 0;  // a salvo ends with its stay
  int32_t fired_ = 0;        // of this salvo
  DESCRIBE_MORE(WarMachineWeapon, ruchang_res, lichang_res)
  LASTS_MORE(BaseWeapon, fired_)
};

// Flies to a point and explodes there. One whose pass-throughs are used up on the way does not explode.
class MissileBullet : public Dart {
 public:
  void InitData(BaseWeapon& weapon, Vec2 target);
  void DestoryThis() override;
  DESCRIBE_MORE(Dart)
};
