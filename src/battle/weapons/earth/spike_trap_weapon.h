#pragma once
// The hero leaps out to the enemy nearest to the wall, drives spikes up where it stood, and leaps back; the
// cooldown runs only while he is at home. Cards add traps, reach, paralysis and a ring of spikes after each
// trap, and let a trap fling its victims up the field, where they land slowed or, at the side, with a blast.
#include "battle/weapons/casting_weapon.h"

enum class SpikeTrapType;

struct SpikeTrapData : BaseWeaponScriptableData {
  int32_t palsyBuffID = 0, SpeedDownBuffID = 0;
  std::string TrapName = "Hero_11002_SuperSpikeTrap";
  std::string BombName = "Hero_11002_SpikeTrapBomb";
  float OffsetY = 2;         // he lands so far below his target,
  float distance = 1;        // or, if that is no farther than this from the wall,
  float MinY = 2;            // at this height
  int32_t EnemyAmount = 10;  // most victims of a trap
  float RepleDuration = 1;   // seconds that a flung enemy flies
  float HeroFlySpeed = 10;
  DESCRIBE_MORE(BaseWeaponScriptableData, palsyBuffID, SpeedDownBuffID, TrapName, BombName, OffsetY, distance,
                MinY, EnemyAmount, RepleDuration, HeroFlySpeed)
};

class SpikeTrapWeapon : public CastWeapon<SpikeTrapData> {
 public:
  // Raised by cards. A "Param" is a factor on the weapon's damage; 0 switches its effect off.
  float RangDmgParam = 0;   // the ring
  float RepelDistance = 0;  // how far victims are flung
  int32_t SlowDownBuffID = 0;
  float RepleEndDmgRange = 0, RepleEndRangeDmgParam = 0;  // the blast

  void CreateSuperSpikeTrap(Vec2 at);  // the ring
  void CreateSpikeTrapBomb(const ActorBase& landed);
  WeaponType GetWeaponType() const override { return WeaponType::FreezingCannon; }

 protected:
  void OnShown(const Shown& shown) override { shown.Get(Attr::DamageDistance, _range); }
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Cast() override;

 private:
  Task<> Gesture(std::string animation);
  Vec2 LandingPoint(Vec2 target) const;
  Task<> ExtraShoot(Vec2 at);
  void CreateSpikeTrap(const std::string& res, Vec2 at, SpikeTrapType type);

  int32_t _SpikeTrapExShootAmount = 0;
  bool superSpikeTrap = false;  // the ring has art of its own, and the hero waits for it
  DESCRIBE_MORE(CastWeapon<SpikeTrapData>)
};
