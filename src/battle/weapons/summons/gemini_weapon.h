#pragma once
// Twins take turns. The devil fires fans of hate bullets at random enemies; after five such launches the
// angel sets a tornado on one, which wanders through the crowd. Cards let bullets slow and the tornado
// weaken, let each consume the other's debuff for more damage, and add frost claws, energy balls that cross
// the field, and angel babies that strengthen the other heroes.
#include <map>

#include "battle/weapons/casting_weapon.h"

class AngelBaby;

struct GeminiData : BaseWeaponScriptableData {
  int32_t HateShootAmount = 5;   // hate launches before each tornado
  int32_t HateBulletAmount = 2;  // bullets of a fan
  int32_t PassthoughAmount = 3;
  // The second of a pair lasts longer.
  int32_t AtkDownBuffID = 0, AtkDownBuff2ID = 0, SpeedDownBuffID = 0, SpeedDownBuff2ID = 0;
  int32_t AtkUpBuffID = 0, CDCutDownBuffID = 0, AmiableBuffID = 0, AngleBabyBuffID = 0;  // for heroes
  std::string NotUpClawResName = "Hero_FrostClaw";
  std::string EnergyBallResName = "Hero_GeminiEnergyBall";
  float EnergyBallSpeed = 5, EnergyBallDmgInterval = 0.2f, EnergyBallDmgRange = 2;
  std::string GoodFaithResName = "Hero_GeminiGoodFaith";
  float GoodFaithSpeed = 5, GoodFaithDuration = 10, GoodFaithDmgInterval = 0.3f;
  float GoodFaithRangeDmgParam = 0.5f;
  std::string AngelBabyResName = "Hero_GeminiAngelBaby";
  float AngelBabyDuration = 6;  // of one stack
  DESCRIBE_MORE(BaseWeaponScriptableData, HateShootAmount, HateBulletAmount, PassthoughAmount, AtkDownBuffID,
                AtkDownBuff2ID, SpeedDownBuffID, SpeedDownBuff2ID, AtkUpBuffID, CDCutDownBuffID,
                AmiableBuffID, AngleBabyBuffID, NotUpClawResName, EnergyBallResName, EnergyBallSpeed,
                EnergyBallDmgInterval, EnergyBallDmgRange, GoodFaithResName, GoodFaithSpeed,
                GoodFaithDuration, GoodFaithDmgInterval, GoodFaithRangeDmgParam, AngelBabyResName,
                AngelBabyDuration)
};

class GeminiWeapon : public CastWeapon<GeminiData> {
 public:
  struct Debuff {
    ActorAttribute lengthened_by;
    int32_t id = 0;  // 0 until its card is taken
    float chance = 0;
    float consume_bonus = 0;  // extra damage of the hit that removes it; 0: hits leave it
  };

  // Raised by cards and gems; the projectiles read them when they hit.
  Debuff AtkDown{ActorAttribute::AtkDownDurationUp};          // laid by the tornado, consumed by bullets
  Debuff SpeedDown{ActorAttribute::SlowDownSpeedDurationUp};  // the other way round
  bool IsAgainSearchEnemy = false;                            // a bullet turns to a new enemy after a hit
  int32_t AngelDollMaxAmount = 0;
  bool IsAngelBless = false;

  void Lay(const Debuff& debuff, IAtkable& victim);              // by its chance
  static float Consume(const Debuff& debuff, IAtkable& victim);  // returns the bonus, or 0
  float DoubleBonus(IAtkable& victim) const;                     // against one that holds both
  void ShootNotUpHate(Vec2 from);
  void CreateFrostClaw();
  bool CardHelps(int32_t type) const override;

 protected:
  void OnLevel() override;
  void OnEquip() override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Cast() override;
  Task<> Fire() override;
  WeaponType GetWeaponType() const override { return WeaponType::FreezingCannon; }

 private:
  bool HateIsNext() const { return _ShootHateCount < data->HateShootAmount; }
  void ShootHate();
  void ShootGoodFaith();
  void ShootAngelBaby();
  void ShootEnergyBall();
  void RecyclingBuff();

  int32_t _ShootHateCount = 0;  // since the last tornado
  int32_t HateBulletAmount = 0;
  float goodFaithDmgParam = 0;
  float _AddBuffDuration = 0, _getBuffProb = 0;
  float doubleDmgParam = 0, ClawDmgParam = 0, knockBackBaseParam = 0;
  float AngelDollProbability = 0;
  std::map<int32_t, LifeRef<AngelBaby>> AngelBabys;  // by the role of their hero
  bool energy_balls_ = false, amiable_ = false;      // the two periodic actions have begun
  int32_t EnergyBallAmount = 0;
  float EnergyBallDmgParam = 0;
  int32_t NotUpHateAmount = 0;
  float NotUpHateDmgParam = 0;
  int32_t amiableBuffMaxCount = 0;
  DESCRIBE_MORE(CastWeapon<GeminiData>)
  LASTS_MORE(BaseWeapon, _ShootHateCount)
};
