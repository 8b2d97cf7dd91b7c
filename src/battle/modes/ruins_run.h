#pragma once
// A battle in the ruins: the heroes, cards and wall carry over from the last one, and capsules add bonuses.
#include "battle/battle.h"

class RuinsRun : public BattleFeature {
 public:
  IntList curBattle4_2Skills;  // base skills and picked cards, in the order gained
  void AddRuins4_2Skill(const IntList& skills);
  void InitRunisData();
  Task<> LoadRuinsSkill();  // brings in the heroes one after another, then their cards

  // How many of those skills there are, in all and for each element; at most ten.
  int32_t curSkillTotalLevel = 0;
  int32_t curEnergySkillLevel = 0, curIceSkillLevel = 0, curPhysicalSkillLevel = 0;
  int32_t curFireSkillLevel = 0, curLightingSkillLevel = 0, curWindSkillLevel = 0;
  void InitSkillLevel();

  int32_t RuinsHighestCount = 0;
  int64_t RuinsWallCurHp = 0;  // carried over; 0: a fresh wall

  // Set by capsules, read by the wall, weapons and hits. All 0 in other modes.
  float WallDmgDownParam = 0;
  float TriggerRoaringFlameBuffParam = 0;
  int32_t RuinsWallHpBuff1 = 0, RuinsWallHpBuff2 = 0, RoaringFlameBuffId = 0;
  int32_t DisabiltyBuffId = 0, WeakBuffId = 0, FastLightningBuffId = 0, RuinsVertigoBuffId = 0;
  int32_t HeavyHammerBuffId = 0, HeavyHammerProba = 0, RuinsCriticalHitBuffId = 0;
};
