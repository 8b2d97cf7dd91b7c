#pragma once
// What the spike trap weapon puts on the field. A trap plays the first animation of its figure, hurts once on
// the way, and ends with it.
#include "battle/projectiles/damage_custom.h"

class SpikeTrapWeapon;

enum class SpikeTrapType {
  Normal = 1,  // an upright strip that may fling its victims and leave a ring
  Bomb = 2,    // the blast where a flung enemy meets the side of the field
  Super = 3    // the ring
};

class SpikeTrap : public DamageCustom {
 public:
  float damageTime = 0.2f;       // seconds until it hurts
  float MaxX = 3.5f, MaxY = 15;  // nobody is flung beyond these

  void InitData(SpikeTrapWeapon& raised_by, Vec2 at, SpikeTrapType type);

 private:
  struct Victim {
    LifeRef<IAtkable> enemy;
    Vec2 position;  // when it was hit
  };
  Task<> Process(SpikeTrapType type, Vec2 size);
  void HitStrip(Vec2 size);
  void Fling(ActorBase& enemy) const;
  void LeaveRing();

  Ref<SpikeTrapWeapon> weapon;
  std::vector<Victim> Enemys;
  DESCRIBE_MORE(DamageCustom, damageTime, MaxX, MaxY)
};

// The blast, which strikes sooner than a trap.
class SpikeTrapBomb : public SpikeTrap {
 public:
  SpikeTrapBomb() { damageTime = 0.1f; }
  DESCRIBE_MORE(SpikeTrap)
};
