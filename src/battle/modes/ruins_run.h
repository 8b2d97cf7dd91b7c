#pragma once
// A battle in the ruins: the heroes, cards and wall carry over from the last one, and capsules add bonuses.
#include "battle/battle.h"

namespace proto::user {
class RuinsClientData;
}  // namespace proto::user

class RuinsRun : public BattleFeature {
 public:
  IntList curBattle4_2Skills;  // base skills and picked cards, in the order gained
  void AddRuins4_2Skill(const IntList& skills);
  void InitRunisData();
  Task<> LoadRuinsSkill();  // brings in the heroes one after another, then their cards
  bool TeamArrives() const { return team_arrives_; }  // that is still going on
  // Counts the skill levels and applies the capsules that depend on them. Call it once, when the choices are
  // over. With `IsDelay` the heroes on the field take the new bonuses half a second later.
  void RefreshRuinsSkill(bool IsDelay);
  // What the next battle starts with. After a defeat it is what this one started with.
  proto::user::RuinsClientData GetCurRuinsClientData(bool pass) const;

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

 private:
  void InitRuins4_2Skill();
  void InitRuinsBuffs(bool IsLoadHeroAfter);
  void ModifyRunisSkill(int32_t skillValueId);
  Task<> RefreshHeroes();

  bool team_arrives_ = false;
};
