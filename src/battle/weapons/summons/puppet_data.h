#pragma once
// The data asset of the puppet summon weapon and of the weapon that its puppets carry.
#include "battle/weapons/weapon_data.h"

struct PuppetData : BaseWeaponScriptableData {
  int32_t FireBuffID = 0, EnemyAtkDownBuffID = 0, EnemyStopMoveBuffID = 0;
  int32_t AttractBuffID = 2460, PuppetBabyBuffID = 2484;
  int32_t EnemyAmount = 10;   // enemies that a puppet taunts
  float AttractInterval = 2;  // seconds between two taunts
  float PuppetAttractSpeed = 1.5f;
  int32_t WindBladePassAmount = 2;
  float FireDmgRange = 3;  // radius
  int32_t PuppetBabyMaxAmount = 3;
  float PuppetBabyDuration = 5, PuppetChainDuration = 3, PuppetDebrisDuration = 3;
  float PuppetSummmonDealy = 0.5f;  // seconds between the summoning effect and the puppet
  Vec2 PuppetChainPos;
  std::vector<Vec2> PuppetPosList = std::vector<Vec2>(3);  // where the chained puppets stand
  std::string PuppetBabyResName = "Hero_PuppetBaby";
  std::string WindbladeResName = "Hero_PuppetWindBlade";
  std::string PuppetChainResName = "Hero_PuppetChain";
  std::string PuppetDebrisResName = "Hero_PuppetDebris";
  std::string PuppetFireResName = "Summon_FirePuppet";
  std::string PuppetDmgResName = "Hero_PuppetDamageEffect";
  std::string PuppetSummmonResName = "Hero_PuppetSummonEffect";
  std::string PuppetHitResName = "Hero_PuppetHit";
  std::string FireBurstResName = "FireBurst";
  DESCRIBE_MORE(BaseWeaponScriptableData, FireBuffID, EnemyAtkDownBuffID, EnemyStopMoveBuffID, AttractBuffID,
                PuppetBabyBuffID, EnemyAmount, AttractInterval, PuppetAttractSpeed, WindBladePassAmount,
                FireDmgRange, PuppetBabyMaxAmount, PuppetBabyDuration, PuppetChainDuration,
                PuppetDebrisDuration, PuppetSummmonDealy, PuppetChainPos, PuppetPosList, PuppetBabyResName,
                WindbladeResName, PuppetChainResName, PuppetDebrisResName, PuppetFireResName,
                PuppetDmgResName, PuppetSummmonResName, PuppetHitResName, FireBurstResName)
};
