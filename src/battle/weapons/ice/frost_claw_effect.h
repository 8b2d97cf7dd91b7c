#pragma once
// What the frost claw weapon puts on the field. Other weapons borrow the plain claw.
#include "battle/projectiles/damage_custom.h"
#include "battle/projectiles/dart.h"

class FrostClawWeapon;

// The claw. Its figure plays "star", then "loop" while it lasts, then "end".
class FrostClawEffect : public DamageCustom {
 public:
  float _dmgDelay = 0.2f;  // seconds until its first hit

  // With IsCDTrigger it lasts for the weapon's duration; without, it only strikes.
  void InitData(FrostClawWeapon& raised_by, bool IsCDTrigger);
  // A claw of any other weapon: one hit, without buffs or shards.
  void InitNotUpClaw(BaseWeapon& raised_by, int32_t dmg);

 protected:
  void CustomUpdate(float seconds) override;

 private:
  using Shot = void (FrostClawWeapon::*)(Vec2 direction, Vec2 start);

  Task<> Process(int32_t dmg, bool lasts);
  void CenterEnemyExtraDmg();
  void CastEnemyDamage(int32_t dmg, bool IsNotShake);
  void Freeze(IAtkable& victim);
  void ShootAtDifferentEnemies(int32_t count, Shot shot);
  void FrostClawEndTrigger();

  Ref<FrostClawWeapon> weapon;  // null for a borrowed claw
  Vec2 OffsetPos;               // its centre
  Ticker pulse_;
  bool _IsStartDurationDmg = false;
  int32_t durationDmg = 0;
  DESCRIBE_MORE(DamageCustom, _dmgDelay)
};

// A shard, or a small ice dragon.
class FrostClawIceEdge : public Dart {
 public:
  void InitIceEdge(FrostClawWeapon& fired_by, Vec2 direction, int32_t dmg, bool IsIceDragon);

 protected:
  void AfterHit(IAtkable& victim, int32_t dmg) override;

 private:
  Ref<FrostClawWeapon> weapon;
  bool _IsIceDragon = false;
  DESCRIBE_MORE(Dart)
};
