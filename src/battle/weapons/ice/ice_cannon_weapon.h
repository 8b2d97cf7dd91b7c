#pragma once
// The hero steps through a portal to the side of the field, level with the farthest enemy in range, fires a
// lasting beam across it and returns. Cards make the beam longer and wider, add frostbite, a slow, a harder
// first hit and knock-back, stop its victims from summoning, and leave a wall of ice behind.
#include "battle/weapons/casting_weapon.h"

struct IceCannonData : BaseWeaponScriptableData {
  int32_t SlowBuffID = 0, DmgBuffID = 0;
  float DmgInterval = 0;
  std::string IceWallEffectName = "IceWall_effect";
  float IceWallDuration = 3;
  int32_t IceWallSlowBuffID = 0;
  std::string DoorEffectName = "Hero_传送门";
  std::string DustResName = "Hero_105_IceCannonDust";
  float HeroVisibleTime = 0.3f;  // seconds in which he shrinks or grows
  float HeroScaleRate = 0.7f;    // his size at the side of the field
  float DooroffsetY = 0.5f;      // he stands so far above the target's head,
  float MaxX = 3.5f;             // and so far from the middle
  DESCRIBE_MORE(BaseWeaponScriptableData, SlowBuffID, DmgBuffID, DmgInterval, IceWallEffectName,
                IceWallDuration, IceWallSlowBuffID, DoorEffectName, DustResName, HeroVisibleTime,
                HeroScaleRate, DooroffsetY, MaxX)
};

class IceCannonWeapon : public CastWeapon<IceCannonData> {
 public:
  // Raised by cards.
  int32_t DmgBuffId = 0, SlowBuffId = 0;  // of every tick; 0: none
  float FirstHitDmgRate = 0;
  bool IsNotSummon = false;
  float IceWallDuration = 0;  // 0: no wall
  int32_t IceWallSlowBuffID = 0;

  WeaponType GetWeaponType() const override { return WeaponType::FreezingCannon; }
  bool CanLaunch() override { return FarthestEnemy(); }  // she does not set out for a crate

 protected:
  void OnLevel() override { _dmgInterval = data->DmgInterval; }
  void OnShown(const Shown& shown) override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Cast() override;
  Task<> Fire() override;

 private:
  ActorBase* FarthestEnemy() const;
  void PlayDoorEffect(Vec2 at, float seconds, float scale);
  void ShootIceCannon(Vec2 doorPos);
  void Resize(Vec2 share);  // of the figure's size at home

  float _dmgCount = 0;  // ticks that cards have added
  DESCRIBE_MORE(CastWeapon<IceCannonData>)
};
