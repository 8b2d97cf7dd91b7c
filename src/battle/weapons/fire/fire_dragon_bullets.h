#pragma once
// What the fire dragon weapon puts on the field.
#include "battle/projectiles/damage_custom.h"
#include "battle/projectiles/dart.h"

class Effect;
class FireDragonWeapon;

// A flame. It waits in the fan until it is thrown, explodes at every hit, and may leave hearts there.
class FireDragonBullet : public Dart {
 public:
  void Hover();  // in the fan, where it hits nothing
  void Init(FireDragonWeapon& thrown_by, Vec2 direction);

 protected:
  int32_t Raise(IAtkable& victim, int32_t dmg) override;
  void AfterHit(IAtkable& victim, int32_t dmg) override;

 private:
  void Explode();
  void SpreadBurn();

  Ref<FireDragonWeapon> weapon;
  float ExporRange = 0;
  DESCRIBE_MORE(Dart)
};

// A burning spot. When it has burnt out it may carry the damage that it has dealt to the heroine.
class FireHeart : public DamageCustom {
 public:
  float ExistTime = 3;
  float DmgRange = 3, ExplodeRange = 3;  // diameters
  float IntervalDmgTime = 0.25f;
  Ref<Object> Ground;  // the art that stays behind when it flies; optional

  void InitData(FireDragonWeapon& left_by);
  void Explode();  // the dragon's breath has reached it

 protected:
  void CustomUpdate(float seconds) override;
  void AfterHit(IAtkable& victim, int32_t dmg) override;

 private:
  Task<> FlyToHero();
  void SetBurning(bool burning);

  Ref<FireDragonWeapon> weapon;
  Ticker pulse_;
  int32_t curr_dmg = 0, max_dmg = 0;  // stored for the dragon
  DESCRIBE_MORE(DamageCustom, ExistTime, DmgRange, ExplodeRange, IntervalDmgTime, Ground)
};

// The dragon's breath. It sweeps to and fro, hurts what it covers and sets off the hearts. Its art points up.
class CallDragonFire : public DamageCustom {
 public:
  float ExistTime = 3;  // seconds of one sweep, unless the head's animation says so
  float IntervalDmgTime = 0.25f;
  float start_angle = 45, end_angle = -45;

  // From here on the breath animates the head and sends it away at its end.
  void InitData(FireDragonWeapon& called_by, LifeRef<Effect> dragon_head);
  static void SendAway(LifeRef<Effect> head, std::string_view farewell);  // with this animation

 protected:
  void CustomUpdate(float seconds) override;
  void OnEnd() override;

 private:
  void Scorch();

  Ref<FireDragonWeapon> weapon;
  LifeRef<Effect> head;
  Ticker pulse_;
  float curTime = 0;         // within this sweep
  int32_t attack_count = 0;  // sweeps done
  DESCRIBE_MORE(DamageCustom, ExistTime, IntervalDmgTime, start_angle, end_angle)
};
