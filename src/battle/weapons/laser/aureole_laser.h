#pragma once
// The beams of the aureole weapon. They point along their up axis and hurt whoever is inside their collider.
// An enemy that one of them kills summons nothing.
#include "battle/projectiles/base_weapon_entity.h"
#include "battle/projectiles/motion.h"

class AureoleWeapon;

class AureoleBeam : public BaseWeaponEntity {
 protected:
  void HitAllInside();
  DESCRIBE_MORE(BaseWeaponEntity)
};

// The main beam. It stands or sweeps for its weapon's number of ticks.
class AureoleLaser : public AureoleBeam {
 public:
  float start_angle = 45, end_angle = -45;  // of a sweep; 0 is straight up

  void InitData(AureoleWeapon& raised_by, Vec2 direction);

 protected:
  void CustomUpdate(float seconds) override;
  int32_t Raise(IAtkable& victim, int32_t dmg) override;
  void AfterHit(IAtkable& victim, int32_t dmg) override;

 private:
  struct HitCount {
    LifeRef<IAtkable> victim;
    int32_t hits = 0;
  };

  Ref<AureoleWeapon> weapon;
  bool sweeps_ = false;  // a beam that stands when the card is taken goes on standing
  Sweep sweep_;
  float curTime = 0;
  int32_t hit_times = 0, ticks_done_ = 0;
  std::vector<HitCount> enemy_dic;
  DESCRIBE_MORE(AureoleBeam, start_angle, end_angle)
};

// A short beam that hits once: beside the main beam, or from an enemy that the main beam has killed.
class AureoleLaserSecond : public AureoleBeam {
 public:
  float HitDelay = 0.2f;

  void InitData(BaseWeapon& weapon, Vec2 direction, int32_t dmg);

 private:
  Task<> Flash();
  DESCRIBE_MORE(AureoleBeam, HitDelay)
};
