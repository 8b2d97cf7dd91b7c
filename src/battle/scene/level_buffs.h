#pragma once
// The special rules of a level (rows of LeveBuff): stronger heroes, faster enemies, falling meteorites.
// Enemies walk `Datas` and apply the types that concern them; this feature applies the battle's own. The
// others have names and no effect, so a row of such a type is logged.
#include <optional>

#include "battle/battle.h"

struct DRLeveBuff;

enum class LevelBuffType {
  Strong = 1,
  Shield,
  PickRangeLvUp,
  Surprise,
  BeFullOfGo,
  BloodyBattle,
  Braver,
  StageComeback,
  GoForwardBravely,
  Brainwave,
  APowerfulBlow,
  HealingPower,
  AHeadOnBlow,
  SurpriseStart,
  CantTouchMe,
  FlakJacket,
  DoubleIQ,
  HandSpeedFirst,
  DoubleSurprise,
  FieldRecovery,
  TemporaryWeapons,
  TemporaryClothes,
  GunHardHide = 100,
  TheFlightOfTime,
  DisasterComes,
  Teeter,
  PainIsUnavoidable,
  CrossFire,
  HandsTiedAndFeetTied,
  KeepWalking,
  DangerEverywhere,
  GrowingCrises,
  VeteranSoldiers,
  Rage,
  CrisisEffect,
  Evolution,
  EternalNight,
  Gemini,
  DullnessIQ,
  Osteoporosis,
  ChasingMark,
  SuperDefense,
  GiveDyingKicks,
  SuperImpact,
  NeverRetreat,
  DifficultyChoosing,
  UnfamiliarTechnology,
  VenomDrench
};

struct LevelBuffData {
  int32_t ID = 0;
  LevelBuffType type{};
  float Param1 = 0;
  float Param2 = 0;
  Row<DRLeveBuff> LevelBuff;
};

// The battle's own share of the buffs.
struct LevelRules {
  int32_t TimeSpeed = 0;  // added to the speed of the fight clock
  int32_t BrokenBoxDropProbability = 100;
  bool DoubleBoss = false;
  bool DifficultyChoosing = false;  // for an offer of weapons, which no mode makes
  bool EquipSlotReduce = false;

 protected:
  struct Trap {
    std::string_view ResName;
    float DmgRate;  // percent of the maximum hit points
    float IntervalTime;
    double NextTime;
  };
  std::optional<Trap> meteorite_, venom_;
  bool randomCreateElite_ = false;
};

class LevelBuffs : public BattleFeature, public LevelRules {
 public:
  std::vector<LevelBuffData> Datas;
  void SetTerms(const IntList& terms, const IntList& more = {});  // replaces the list
  void AddLevelBuff(int32_t id);                                  // an unknown id is logged and skipped

  void InitLevelBuffData();  // derives the LevelRules from the list; needs the controlled hero
  void LevelBuffUpdate(float seconds);
  static Vec2 GetLevTrapPosition();

 private:
  void UpdateTrap(Trap& trap);
  static void CreateRandomEnemy();

  Ticker random_enemy_{60, {.keep_rest = false}};
};
