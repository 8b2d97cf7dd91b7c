#pragma once
// What the ghost weapons put on the field besides the ghosts.
#include "battle/projectiles/base_weapon_entity.h"

class GhostSummonWeapon;
class SummonItem;

// One pulse of cold in a circle: a ghost's attack, or the ice that it leaves, which may freeze.
class GhostEffect : public BaseWeaponEntity {
 public:
  void InitAttack(GhostSummonWeapon& summoner, SummonItem& attacker, float size);
  void InitIceArea(GhostSummonWeapon& summoner, int32_t icedmg, float probability);

 private:
  void Start(GhostSummonWeapon& summoner, float size, float seconds);
  Task<> Process();
  void CastDmg();

  Ref<GhostSummonWeapon> weapon;
  LifeRef<SummonItem> ghost;  // null for an ice area
  int32_t _dmg = 0;
  float _probability = 0;  // of freezing
  DESCRIBE_MORE(BaseWeaponEntity)
};

// Grows out of the wall. It hurts and freezes the enemies it touches, and the ghosts it touches leave ice.
class GhostChain : public BaseWeaponEntity {
 public:
  void InitData(GhostSummonWeapon& thrown_by, int32_t dmg, float angle);

 private:
  Task<> Process();
  void OnTriggerEnter(engine::Collider& other) override;
  void OnCollisionEnter(engine::Collider& other) override { OnTriggerEnter(other); }

  Ref<GhostSummonWeapon> weapon;
  int32_t _dmg = 0;
  DESCRIBE_MORE(BaseWeaponEntity)
};
