#pragma once
// What the thunder ball weapon puts on the field. The piercing balls of its gem are plain Darts.
#include "battle/projectiles/dart.h"
#include "battle/projectiles/tethers.h"
#include "engine/render/line.h"

class ThunderBallWeapon;

// Wanders over the field in a random direction and turns back at its edges. Its template says how it hits.
class ThunderBallSmall : public Dart {
 public:
  void Wander(BaseWeapon& weapon, float seconds);

 protected:
  void Flying(float seconds) override;
  bool IsViewoutDestory() const override { return false; }
  DESCRIBE_MORE(Dart)
};

// The ball that the hero drops. It reads its weapon's cards as it flies.
class ThunderBall : public ThunderBallSmall {
 public:
  void InitData(ThunderBallWeapon& dropped_by);
  void DestoryThis() override;

 protected:
  void Flying(float seconds) override;
  void HitEvent(IAtkable& victim) override;

 private:
  void ReGetTargets();

  Ref<ThunderBallWeapon> weapon;
  Tethers aroundActors;  // those that its lightning holds
  Ticker explosions_;
  float age_ = 0;
  bool isfrist = true;  // it has not opened its first black hole
  bool divided_ = false;
  DESCRIBE_MORE(ThunderBallSmall)
};

// Stands still and hurts everybody inside at an interval.
class ThunderBallBlackHole : public BaseWeaponEntity {
 public:
  float interval = 0.5f;

  void InitData(ThunderBallWeapon& weapon, int32_t dmg);

 protected:
  void FixedStep(float seconds) override;
  bool IsViewoutDestory() const override { return false; }

 private:
  Ticker pulse_;
  DESCRIBE_MORE(BaseWeaponEntity, interval)
};

// Lightning from another entity to one enemy, whom it hurts at an interval until either is gone. It stands at
// the origin and draws in world coordinates.
class ThunderBallLightning : public BaseWeaponEntity {
 public:
  Ref<engine::Line> lineRender;
  float StartOffsetY = 0, EndOffsetY = 0;

  void InitData(BaseWeapon& weapon, LifeRef<BaseWeaponEntity> source, LifeRef<IAtkable> target, int32_t dmg,
                float interval);
  void Explode();  // at its target, with the weapon's explosion

 protected:
  void CustomUpdate(float seconds) override;

 private:
  LifeRef<BaseWeaponEntity> source_;
  LifeRef<IAtkable> curAtkTarget;
  Ticker zaps_;
  DESCRIBE_MORE(BaseWeaponEntity, lineRender, StartOffsetY, EndOffsetY)
};
