#pragma once
// The hero draws and slashes; each slash falls on the enemy nearest to the wall and cuts those around it. It
// is the weapon against shields: cards break several layers at once, hurt more for each, hold shielded
// enemies and throw blade lights from a broken shield. Another calls a warrior's soul at an interval, which
// dives on an enemy and raises spikes from the ground.
#include "battle/weapons/casting_weapon.h"

class KatanaWeapon : public CastWeapon<VolleyData> {
 public:
  // ---- Set in the template. A "Factor" is a share of origin_damage(), a "Param" a bonus on top.
  float take_dmg_delay = 0.5f;  // seconds into the slash animation
  int32_t KatanaShieldEnemyFreezeBuffID = 0, BleedingBuffID = 0;
  float BleedingChance = 0;                 // of each hit; raised by a gem
  float KatanaShieldBrokenDmgUpFactor = 0;  // added by a slash that breaks a shield
  int32_t KatanaShieldBrokenMaxCount = 0;   // layers that one slash can break
  std::string KatanaShieldBrokenEffectRes, KatanaShieldBrokenNormalEffectRes;  // several layers; one
  std::string KatanaShieldBrokenSpawnBulletRes;                                // a blade light
  int32_t KatanaShieldBrokenSpawnBulletLimit = 0;

  std::string KatanaSwordLightRes, KatanaSwordSoulRangeRes;  // the soul; its spikes
  float KatanaSwordLightCD = 0;                              // seconds between two souls
  float KatanaSwordLightRangeFactor = 0;                     // of the spikes
  float KatanaSoulInAirTime = 1;
  // Seconds from its dive to the cut, the spikes, the crack in the ground and the camera shake.
  float KatanaSoulDmgDelay = 0.25f, KatanaSoulExplosionDmgDelay = 0.4f, GroundEffectDelay = 0.5f,
        CameraShakeDelay = 0.25f;
  // The hero's buff when a soul meets a shield: plain, with more stacks, stronger, and both.
  int32_t KatanaShieldDefenseDmgUpBuffID = 0, KatanaShieldDefenseDmgUpBuffTimesUpBuffID = 0,
          KatanaShieldDefenseDmgUpBuffDmgUpBuffId = 0, KatanaShieldDefenseDmgUpBuffDmgUpAndTimesBuffId = 0;

  // ---- Raised by cards and gems
  float KatanaAllDmgUpParam = 0;
  float added_range = 0;
  bool KatanaShieldEnemyFreeze = false;
  float KatanaBloodDmgUpParam = 0;          // what it has above 1 is added against bleeding enemies; 0: off
  bool KatanaShieldBrokenRangeDmg = false;  // a slash may break several layers
  float KatanaShieldBrokenRangeDmgChance = 0, KatanaShieldBrokenRangeDmgFactor = 0;
  float KatanaShieldBrokenDmgUpByAmountFactor = 0;     // bonus for each layer
  float KatanaShieldBrokenSpawnBulletDmgFactor = 0;    // 0: no blade lights
  int32_t KatanaShieldBrokenSpawnBulletNeedCount = 0;  // layers for each further one
  int32_t KatanaShieldBrokenSpawnBulletPassThrough = 0;
  float KatanaShieldBrokenSpawnBulletDmgParam = 0;
  float KatanaSwordLightFactor = 0;    // of the soul's cuts
  int32_t KatanaSwordLightAmount = 0;  // rounds of its spikes
  bool KatanaShieldDefenseDmgUpBuff = false, KatanaShieldDefenseDmgUpBuffTimesUp = false,
       KatanaShieldDefenseDmgUpBuffDmgUp = false;

  float KatanaRange() const { return range() + added_range; }  // diameter of a slash

  // What its entities set off.
  void SpawnShieldBrokenBullet(Vec2 start, int32_t layers);
  void SpawnCallSoulRange(Vec2 at);
  void AddKatanaShieldDefenseBuff();
  // For developers: how the damage of an entity came about.
  void LogDamage(std::string_view title, int32_t dmg, std::string_view formula, float factor) const;

 protected:
  void OnShown(const Shown& shown) override;
  void OnEquip() override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Cast() override;
  Task<> Fire() override;

 private:
  void SpawnCallSoul();

  int32_t KatanaSwordLightSound = 0;
  DESCRIBE_MORE(CastWeapon<VolleyData>, take_dmg_delay, KatanaShieldEnemyFreezeBuffID, BleedingBuffID,
                BleedingChance, KatanaShieldBrokenDmgUpFactor, KatanaShieldBrokenMaxCount,
                KatanaShieldBrokenEffectRes, KatanaShieldBrokenNormalEffectRes,
                KatanaShieldBrokenSpawnBulletRes, KatanaShieldBrokenSpawnBulletLimit, KatanaSwordLightRes,
                KatanaSwordSoulRangeRes, KatanaSwordLightCD, KatanaSwordLightRangeFactor, KatanaSoulInAirTime,
                KatanaSoulDmgDelay, KatanaSoulExplosionDmgDelay, GroundEffectDelay, CameraShakeDelay,
                KatanaShieldDefenseDmgUpBuffID, KatanaShieldDefenseDmgUpBuffTimesUpBuffID,
                KatanaShieldDefenseDmgUpBuffDmgUpBuffId, KatanaShieldDefenseDmgUpBuffDmgUpAndTimesBuffId)
};
