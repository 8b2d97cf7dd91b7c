#pragma once
// A claw of ice breaks from the ground under the enemy nearest to the wall, hits hardest in its centre, and
// goes on hurting for a while. Cards add claws on random enemies, size, freezing, more hits in the centre and
// small ice dragons; a claw that ends can burst into shards and call one more claw.
#include "battle/weapons/hero_weapon.h"

struct FrostClawData : BaseWeaponScriptableData {
  int32_t FreezeBuffID = 0, HpBuffID = 0, DmgBuffID = 0;
  int32_t IceFreezeBuffID = 0;  // of the shards
  std::string IceEdgeRes = "Hero_110_FrostClawIceEdge";
  std::string IceGragonRes = "Hero_110_NotUpgradeIceGragon";
  float CenterDmgRange = 0.5f;  // diameter
  float CenterRangeDmgParam = 0.5f;
  std::string SuperSkillEffectName = "Hero_110_SuperFrostClaw";
  Vec2 Offset;  // of a claw's centre
  DESCRIBE_MORE(BaseWeaponScriptableData, FreezeBuffID, HpBuffID, DmgBuffID, IceFreezeBuffID, IceEdgeRes,
                IceGragonRes, CenterDmgRange, CenterRangeDmgParam, SuperSkillEffectName, Offset)
};

class FrostClawWeapon : public HeroWeapon<FrostClawData> {
 public:
  // Raised by cards and gems. A "Param" is a factor on a claw's damage.
  int32_t FreezeBuffID = 0, DmgBuffID = 0, HpBuffID = 0, IceFreezeBuffID = 0;  // 0: none
  float _FreezeBuffAddduration = 0;
  int32_t EnemyExtraDmgCount = 0;  // further hits in the centre
  float CenterExtraDmgParam = 1;
  float _rangeModify = 0;          // widens the centre
  int32_t DisintegrateAmount = 0;  // shards of a claw that ends
  int32_t IceEdgePassthroughAmount = 0;
  float ShootIceDragonProbability = 0;
  int32_t ShootIceDragonAmout = 0;
  int32_t NotUpIceDragonPassthroughAmount = 0;
  bool IsTriggerFrostClaw = false;  // a claw that ends calls another
  float FreezeEndDmgParam = 1;      // of the first hit of a launched claw

  float DurationDmgParam() const { return _durationDmgParam + durationDmgBonus; }
  // A launched claw lasts; one that another has called only strikes.
  void CreateFrostClaw(bool IsCDTrigger, bool randomEnemy);
  void IceEdgeShoot(Vec2 direction, Vec2 start);
  void IceDragonShoot(Vec2 direction, Vec2 start);
  WeaponType GetWeaponType() const override { return WeaponType::FrostClaw; }

 protected:
  void OnShown(const Shown& shown) override;
  void OnEquip() override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Fire() override;

 private:
  float _durationDmgParam = 0;  // of the level
  float durationDmgBonus = 0;   // these two are added to the level's factors
  float weaponDmgBonus = 0;
  int32_t _ExtraShootCount = 0;
  bool superClaw = false;
  float _DisintegrateDmgRate = 0;
  float iceDragonProAdd = 0;
  float _NotUpIceDragonDmgParam = 1;
  DESCRIBE_MORE(HeroWeapon<FrostClawData>)
};
