#pragma once
// What equipment effects put on the field. These hurt by ActorBase::Hurt, so critical hits, elements and the
// bonuses of weapons do not apply. Their templates are one unit across and are scaled to their circle.
#include "battle/effects/effect.h"

class ActorBase;
class Hero;
class IAtkable;

class EquipmentEffIns : public Effect {
 public:
  DESCRIBE_MORE(Effect)

 protected:
  void InitEff(Hero& hero, float hurtRate);  // percent of his attack as it is now
  void SetRadius(float radius);
  template <class Visit>
  void ForActorsInCircle(Visit visit) const;

  Ref<Hero> owner;
  int32_t damage = 0;
  float radius_ = 0;
};

// Jumps from enemy to enemy at random.
class EquipEff_Lighting : public EquipmentEffIns {
 public:
  float range = 8;  // of a jump

  void InitLighting(Hero& hero, int32_t count, float hurtRate, const IntList& buffs);
  void CustomUpdate(float elapsed) override;
  DESCRIBE_MORE(EquipmentEffIns, range)

 private:
  void NextChain();

  int32_t ChainCount = 0;  // jumps left
  IntList buffIDs;
  LifeRef<IAtkable> target;
};

// Hurts the enemies in it at an interval. It follows the hero's bonuses on magic fields while it burns.
class EquipEff_MagicField : public EquipmentEffIns {
 public:
  float hurtInterval = 0.25f;
  float radius = 3;

  void InitMagicField(Hero& hero, float hurtRate, float existTime);  // with a time of 0 it stays
  DESCRIBE_MORE(EquipmentEffIns, hurtInterval, radius)

 private:
  void LateUpdate() override;

  double nextHurtTime_ = 0;
};

// One blast.
class EquipEff_RangeDmg : public EquipmentEffIns {
 public:
  void InitRangeDmg(Hero& hero, float radius, float hurtRate);
  DESCRIBE_MORE(EquipmentEffIns)
};

// Pushes enemies away. The plain form hurts them too; the super form wipes out their bullets instead.
class EquipEff_SuperShockWave : public EquipmentEffIns {
 public:
  void InitShockWave(Hero& hero, float radius, float repelDis, float hurtRate);
  void InitSuperShockWave(Hero& hero, float radius, float repelDis);
  DESCRIBE_MORE(EquipmentEffIns)

 private:
  void TriggerEvent(float repelDis);
  void ClearBullets() const;

  bool clearBullet = false;
};
