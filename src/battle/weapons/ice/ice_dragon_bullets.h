#pragma once
// What the ice dragon weapon puts on the field.
#include "battle/projectiles/dart.h"

class IceDragonWeapon;

// What all dragons do: they bite, and may turn back once.
class IceDragonBase : public Dart {
 protected:
  void SetOut(IceDragonWeapon& fired_by, Vec2 direction, Pierce hits);
  void Flying(float seconds) override;
  void Bite(IAtkable& victim);

  Ref<IceDragonWeapon> weapon;

 private:
  bool is_returned = false;
  DESCRIBE_MORE(Dart)
};

// A dragon of the fan. At its first hit it splits into shards aimed at random enemies and may set off a nova.
class IceDragonBullet : public IceDragonBase {
 public:
  void Init(IceDragonWeapon& fired_by, Vec2 direction);

 protected:
  void HitEvent(IAtkable& victim) override;

 private:
  int32_t divisionAmount = 0;
  DESCRIBE_MORE(IceDragonBase)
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
class IceDragonUpgradeBullet : public IceDragonBase {
 public:
  void Init(IceDragonWeapon& fired_by, Vec2 direction);

 protected:
  void HitEvent(IAtkable& victim) override;
  DESCRIBE_MORE(IceDragonBase)
};
