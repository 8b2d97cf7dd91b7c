#pragma once
// The hero attacks in person: she vanishes, copies of her dash to the enemies nearest to the wall, strike,
// jump on to further ones and come back. Cards add copies and jumps, small spears around a strike, a great
// spear where a copy turns back, damage along the dash, and a periodic rank of spears that rises from the
// wall and carries the damage that the strikes have saved up.
#include "battle/weapons/casting_weapon.h"

class EnergySpearCopy;

class EnergySpearWeapon : public CastWeapon<VolleyData> {
 public:
  // Set in the template.
  int32_t DefaultJumpCount = 2;      // further enemies of a copy
  std::string EnergySpearBulletRes;  // a small spear
  int32_t DizzyBuffId = 2455;
  std::string EnergySpearEndRes, EnergySpearEndStartEffectRes;  // the great spear and its flash
  float EnergySpearEndScaleTime = 0.5f;                         // seconds in which it grows
  std::string EnergySpearMultipleBulletRes, EnergySpearEndHeroReleaseEffectRes;  // the rank and its flash
  float MultipleBulletTime = 5;                                                  // seconds between two ranks
  int32_t col_count = 5;
  float row_space = 1, col_space = 1;
  Vec2 origin_pos;  // the middle of the first row

  // Raised by cards and gems. A "DmgFactor" is a share of the weapon's damage, and while it is 0 the effect
  // is off. A "Param" is a bonus on top.
  int32_t AddJumpCount = 0;
  int32_t EnergySpearBulletCount = 0;  // small spears of a burst
  float EnergySpearBulletChance = 0, EnergySpearBulletDmgFactor = 0, EnergySpearBulletDmgParam = 0;
  float EnergySpearEndHitDmgFactor = 0, EnergySpearEndHitDmgParam = 0;  // where a copy turns back
  float GemEnergySpearKillEnemyDropDmgFactor = 0;                       // where it kills
  float EnergySpearPathDmgFactor = 0;
  int32_t row_count = 1, row_count_add = 0;
  float EnergySpearMultipleBulletDmgFactor = 0;
  float EnergySpearDmgSaveFactor = 0;        // share of a strike that is saved for the next rank
  int32_t EnergySpearDmgSaveLimitCount = 0;  // up to so many times origin_damage()
  float EnergySpearDmgSaveLimitParam = 0;
  // Every so many strikes a copy throws so many aimed spears.
  int32_t EnergySpearHitCountSpawnBullet_Skin_HitCount = 0,
          EnergySpearHitCountSpawnBullet_Skin_BulletCount = 0;
  float EnergySpearHitCountSpawnBullet_Skin_DmgFactor = 0;

  float EnergySpearDmgSaveNum = 0;  // saved so far

  int32_t GetRowCount() const { return row_count + row_count_add; }
  // What a copy tells its weapon.
  void AfterStrike(EnergySpearCopy& copy, int32_t strikes, Vec2 at, bool killed);
  void TurnedBack(Vec2 at);
  void CopyEnded();
  void WeaponDestoryEvent() override { ShowRoleAnim(true); }

 protected:
  void OnShown(const Shown& shown) override { shown.Get(Attr::JumpTimes, DefaultJumpCount); }
  void OnEquip() override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Cast() override;
  Task<> Fire() override;
  float& ExplodeField() override { return _explodeDmgParam; }

 private:
  bool CopiesOut() const;
  void ShowRoleAnim(bool show);
  void SpawnCopy(LifeRef<IAtkable> target);
  Task<> SpawnBullet(LifeRef<EnergySpearCopy> copy);
  Task<> ShootToEnemyBullet(LifeRef<EnergySpearCopy> copy);
  void ThrowSpear(const std::string& res, Vec2 start, Vec2 direction, int32_t dmg);
  void SpawnEnd(Vec2 at, int32_t dmg);
  void SpawnMultipleBullet();

  std::vector<LifeRef<EnergySpearCopy>> copies_;
  DESCRIBE_MORE(CastWeapon<VolleyData>, DefaultJumpCount, EnergySpearBulletRes, DizzyBuffId,
                EnergySpearEndRes, EnergySpearEndStartEffectRes, EnergySpearEndScaleTime,
                EnergySpearMultipleBulletRes, EnergySpearEndHeroReleaseEffectRes, MultipleBulletTime,
                col_count, row_space, col_space, origin_pos)
  LASTS_MORE(BaseWeapon, EnergySpearDmgSaveNum)
};
