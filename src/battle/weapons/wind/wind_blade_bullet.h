#pragma once
// What the wind blade weapon puts on the field. Other weapons borrow the plain blade.
#include "battle/projectiles/damage_custom.h"
#include "battle/projectiles/dart.h"

class WindBladeWeapon;

class WindBladeBullet : public Dart {
 public:
  // Only a blade that the hero has `cast` sheds `small_blades`, opens vacuums, raises a tornado and stuns.
  void InitWindBlade(WindBladeWeapon& thrown_by, Vec2 direction, int32_t small_blades, bool cast,
                     int32_t dmg);
  // A plain blade of any other weapon. It ends at its hit number `PassAmount`.
  void InitPuppetWindBlade(BaseWeapon& thrown_by, Vec2 direction, int32_t dmg, int32_t PassAmount);

  // ---- Unused: the vacuum does this work
  std::vector<LifeRef<ActorBase>> towEnemys;  // emptied at every set-up
  void TowAroundEnemys();                     // drags the living among them towards the blade for one frame

 protected:
  void HitEvent(IAtkable& victim) override;

 private:
  Ref<WindBladeWeapon> weapon;  // null for a borrowed blade
  int32_t divisionAmount = 0;
  bool IsCDWindBlade = false;
  DESCRIBE_MORE(Dart)
};

// An area that pulls the survivors of its last hit towards its middle.
class WindBladeSuction : public DamageCustom {
 protected:
  void Open(WindBladeWeapon& opened_by, float diameter, int32_t dmg);
  void HitAndCatch();

  Ref<WindBladeWeapon> weapon;
  std::vector<LifeRef<ActorBase>> towEnemys;
  DESCRIBE_MORE(DamageCustom)
};

// The small tornado. It stands still and hurts at a short interval.
class WindBladeTornado : public WindBladeSuction {
 public:
  void InitWindBladeTornado(WindBladeWeapon& raised_by);

 protected:
  void CustomUpdate(float seconds) override;

 private:
  void ShootNormalWindBlade();

  Ticker pulse_;
  DESCRIBE_MORE(WindBladeSuction)
};

// The vacuum. It hurts once; its figure plays "start" and then "and".
class WindBladeVacuum : public WindBladeSuction {
 public:
  void InitVacuum(WindBladeWeapon& opened_by);

 protected:
  void CustomUpdate(float seconds) override;

 private:
  Task<> Process();
  DESCRIBE_MORE(WindBladeSuction)
};
