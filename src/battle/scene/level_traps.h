#pragma once
// Hazards that hurt the hero and his pet by a share of their maximum hit points.
#include "battle/effects/effect.h"

class ActorBase;

// Base of the traps that a level buff drops: a warning circle first, then the damage area.
class LevelTrap : public Effect {
 public:
  float WarningTime = 1;
  float WarningRadius = 1;
  Ref<Object> DmaAreaObj;

  void InitData(float dmgRate);  // percent
  DESCRIBE_MORE(Effect, WarningTime, WarningRadius, DmaAreaObj)

 protected:
  virtual void Strike() {}  // the warning has ended
  void Hurt(ActorBase& victim) const;
  bool Armed() const { return DmaAreaObj->Active(); }

 private:
  Task<> WarnAndStrike();
  float dmgRate_ = 0;
};

// Hurts once, when it lands.
class Meteorite : public LevelTrap {
  void Strike() override;
  DESCRIBE_MORE(LevelTrap)
};

// A pool that hurts whoever stands in it.
class Venom : public LevelTrap {
 public:
  float StayDamageInterval = 0.1f;
  void SubTriggerStay2D(engine::Collider& collision) override;
  DESCRIBE_MORE(LevelTrap, StayDamageInterval)
};

// A hazard that is part of the scenery.
class ArtTrap : public GameComponent {
 public:
  float dmgRate = 0.01f;  // a fraction
  float dmginterval = 1;
  DESCRIBE(dmgRate, dmginterval)

 private:
  void OnTriggerStay(engine::Collider& other) override;
  double next_hit_ = 0;
};
