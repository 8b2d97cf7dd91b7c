#pragma once
// The hero calls ghosts onto free spots of the field, where they chill whatever comes near (GhostWeapon).
// Cards let them blast and taunt when they arrive, leave ice or split when they die, and add two frozen
// chains that are thrown from the wall.
#include "battle/weapons/summons/ghost_data.h"
#include "battle/weapons/summons/summon_base_weapon.h"

class GhostSummonWeapon : public HeroWeapon<GhostData, SummonBaseWeapon> {
 public:
  // Raised by cards and gems; the ghosts read them when they act.
  float DiffuseDmgParam = 0;       // 0: ghosts neither blast nor taunt
  float GhostAttractDmgParam = 0;  // factor on the hits of a taunting ghost
  int32_t GhostAttractAmount = 0;
  bool GhostAttractDmgUp = false;  // taunted enemies take more damage
  float CDCutDownParam = 0;        // share off the ghosts' cooldown

  float GhostAttractDuration() const;
  bool CardHelps(int32_t type) const override;
  void ShootIceArea(const SummonItem& ghost);

 protected:
  void OnLevel() override;
  void OnShown(const Shown& shown) override { shown.Get(Attr::RangeDamage, weaponDmgParam); }
  void OnEquip() override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Cast() override;
  Task<> Fire() override { return StartShoot(Amount()); }
  void SummonArrives(Vec2 at) override;
  void SummonDied(SummonItem& ghost) override;

 private:
  Task<> OpeningGhosts();
  Task<> StartShoot(int32_t amount);
  Task<> GhostSecondShoot(int32_t amount, Vec2 from);
  void ShootGhostChain();

  std::string GhostResName;  // empty: the weapon's own template
  float AddAttractBaseDuration = 0, GhostAttractDurationRate = 0;
  float IceAreaDmgParam = 0, IceAreaFreezeProbability = 0;
  float ChainDmgParam = 0, ChainInterval = 0;
  int32_t BattleStartGhostAmount = 0;
  int32_t GhostdivisionAmount = 0;  // small ghosts that a dying one leaves
  using Base = HeroWeapon<GhostData, SummonBaseWeapon>;
  DESCRIBE_MORE(Base)
};
