#pragma once
// The hero drops balls of lightning on one enemy, whom he keeps while it lives. Each ball wanders off in a
// random direction, bounces off the edges of the field and hurts what it touches. Cards make the balls
// larger, faster and longer-lived, let them pull, explode, call bolts and hold enemies with lightning, and
// leave small balls and black holes; with a gem they fire piercing balls at the enemies around them.
#include "battle/weapons/casting_weapon.h"

class ThunderBall;

class ThunderBallWeapon : public CastWeapon<VolleyData> {
 public:
  // Set in the template. The pull's range is a radius, the other ranges are diameters.
  float drag_effect_range = 0, drag_effect_speed = 0;
  int32_t LightningCount = 0;
  float LightningInterval = 0;
  std::string LightningRes;
  std::string ThunderBallDivisionSmallRes, ThunderBallDivisionNormalRes;
  float ThunderBallDivisionDuration = 0;
  std::string ThunderBallBlackHoleRes;
  float BlackHoleDuration = 0, BlackHoleRange = 0;
  std::string ThunderBallThunderboltRes;
  float ThunderBallExplodeInterval = 0, ThunderBallExplodeRange = 0;
  std::string ThunderBallExplodeRes;
  int32_t ThunderBallDmgUpBuffId = 0, GemThunderBallDizzyBuffId = 0;
  std::string GemThunderBallDivisionRes;
  float GemThunderBallDivisionDelay = 0, GemThunderBallDivisionDmgFactor = 0;

  // Raised by cards and gems. A "DmgFactor" is a share of origin_damage(); while it is 0 the effect is off.
  bool enable_pull_effect = false;
  float ThunderBallLightingChainDmgFactor = 0;
  int32_t DivisionCount = 0;  // balls that an ending ball leaves
  bool ThunderBallDivisionNotSmall = false;
  float ThunderBallStartBlackHoleDmgFactor = 0, ThunderBallEndBlackHoleDmgFactor = 0;
  float ThunderBallThunderboltChance = 0, ThunderBallThunderboltDmgFactor = 0;
  float ThunderBallExploadeDmgFactor = 0, ThunderBallExploadeDmgParam = 0;
  bool ThunderBallDmgUpBuff = false;
  float GemThunderBallDizzyChance = 0;
  int32_t GemThunderBallDivisionNum = 0;

  // What a ball sets off.
  void SpawnSmallBall(Vec2 at);
  void SpawnBlackHole(Vec2 at, float factor);
  void SpawnThunderBallThunderbolt(IAtkable& victim);
  void SpawnLightning(ThunderBall& ball, IAtkable& target);
  Task<> ShootGemDivision(LifeRef<ThunderBall> ball);
  void DragRangeTargets(Vec2 centre, float seconds);

 protected:
  void OnShown(const Shown& shown) override { shown.Get(Attr::RangeDamage, weaponDmgParam); }
  void OnEquip() override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Cast() override;
  Task<> Fire() override;
  WeaponType GetWeaponType() const override { return WeaponType::LinkLaser; }
  DESCRIBE_MORE(CastWeapon<VolleyData>, drag_effect_range, drag_effect_speed, LightningCount,
                LightningInterval, LightningRes, ThunderBallDivisionSmallRes, ThunderBallDivisionNormalRes,
                ThunderBallDivisionDuration, ThunderBallBlackHoleRes, BlackHoleDuration, BlackHoleRange,
                ThunderBallThunderboltRes, ThunderBallExplodeInterval, ThunderBallExplodeRange,
                ThunderBallExplodeRes, ThunderBallDmgUpBuffId, GemThunderBallDizzyBuffId,
                GemThunderBallDivisionRes, GemThunderBallDivisionDelay, GemThunderBallDivisionDmgFactor)
};
