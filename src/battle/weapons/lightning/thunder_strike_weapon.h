#pragma once
// The hero drums down a series of bolts, each on the enemy nearest to the wall. A bolt stuns its target and
// splashes those around it. Cards add bolts, explosions, charged ground, thunder balls and follow-up bolts;
// with a gem every kill shortens the cooldown of all heroes.
#include "battle/weapons/casting_weapon.h"

class ThunderStrikeWeapon : public CastWeapon<VolleyData> {
 public:
  // Set in the template.
  float area_range = 1;  // radius of the splash
  float area_dmg_factor = 0;
  std::string area_dmg_res;
  int32_t DeafultDizzyBuffId = 0, ThunderStrikeDizzyBuffId = 0, ThunderStrikeAreaBuffId = 0;
  std::string ThunderStrikeAreaRes, ThunderStrikeBallRes, ThunderStrikeSingleRes;
  std::string ThunderStrikeSuperRes, ThunderStrikeSuperAreaRes;
  float ThunderStrikeAreaDuration = 3;
  int32_t ThunderStrikeBallCount = 0;

  // Raised by cards and gems. A "Factor" is a share of origin_damage(), a "Param" a bonus on top.
  float ThunderStrikeMainDmgParam = 0;
  bool ThunderStrikeSuper = false;
  bool ThunderStrikeDizzy = false;           // the splash stuns, too
  bool ThunderStrikeSputterTimesUp = false;  // it hurts twice
  float ThunderStrikeSputterRangeUpParam = 0;
  bool ThunderStrikeExplode = false;
  float ThunderStrikeExplodeDmgFactor = 0, ThunderStrikeExplodeDmgParam = 0,
        ThunderStrikeExplodeRangeParam = 0;
  bool ThunderStrikeArea = false;
  float ThunderStrikeAreaDmgFactor = 0, ThunderStrikeAreaDmgParam = 0;
  bool ThunderStrikeBall = false;
  int32_t ThunderStrikeBallPassthrogh = 0;
  float ThunderStrikeBallDmgFactor = 0;
  bool ThunderStrikeEnemyDieStrike = false;  // a kill calls another bolt
  float EnemyDieStrikeDmgFactor = 0;
  float ThunderStrikeChanceStrikeChance = 0, ThunderStrikeChanceStrikeDmgFactor = 0;
  float GemThunderStrikeKillEnemyCDTime = 0;  // share of their cooldown that a kill saves all heroes

  void AfterStrike(Vec2 at, bool killed);  // what a bolt leaves behind

 protected:
  void OnShown(const Shown& shown) override { shown.Get(Attr::DamageDistance, area_range); }
  void OnEquip() override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Cast() override;
  Task<> Fire() override;
  WeaponType GetWeaponType() const override { return WeaponType::LinkLaser; }

 private:
  void SpawnBullet(IAtkable& target);
  void SpawnArea(Vec2 at);
  void SpawnBall(Vec2 at);
  void SpawnStrikeSingle(Vec2 at, float factor);
  void SetAllHeroCooldown();
  DESCRIBE_MORE(CastWeapon<VolleyData>, area_range, area_dmg_factor, area_dmg_res, DeafultDizzyBuffId,
                ThunderStrikeDizzyBuffId, ThunderStrikeAreaBuffId, ThunderStrikeAreaRes, ThunderStrikeBallRes,
                ThunderStrikeSingleRes, ThunderStrikeSuperRes, ThunderStrikeSuperAreaRes,
                ThunderStrikeAreaDuration, ThunderStrikeBallCount)
};
