#pragma once
// What the ice dragon weapon puts on the field.
#include "battle/projectiles/dart.h"

class IceDragonWeapon;

// A dragon of the fan. At its first hit it splits into shards aimed at random enemies and may set off a nova.
class IceDragonBullet : public Dart {
 public:
  void Init(IceDragonWeapon& fired_by, Vec2 direction);

 protected:
  void Flying(float seconds) override;
  void HitEvent(IAtkable& victim) override;

 private:
  Ref<IceDragonWeapon> weapon;
  int32_t divisionAmount = 0;
  bool is_returned = false;
  DESCRIBE_MORE(Dart)
};

// A shard.
class IceDragonDivisionBullet : public Dart {
 public:
  void Init(IceDragonWeapon& fired_by, Vec2 direction);

 protected:
  void HitEvent(IAtkable& victim) override;

 private:
  Ref<IceDragonWeapon> weapon;
  DESCRIBE_MORE(Dart)
};

// The grown dragon. It ends at its first hit, where it bursts into ordinary dragons.
class IceDragonUpgradeBullet : public Dart {
 public:
  void Init(IceDragonWeapon& fired_by, Vec2 direction);

 protected:
  void HitEvent(IAtkable& victim) override;

 private:
  Ref<IceDragonWeapon> weapon;
  DESCRIBE_MORE(Dart)
};
