#pragma once
// The effects that strengthen all enemies in the tower, the gold mine and the ruins. The mode fills the list;
// each effect gives every enemy a skill (enemy_skills/enemy_climb_tower_weapon.h).
#include "battle/battle.h"

struct DRChallengeData;
struct DRChallengeMonsterEffect;

// The column ChallengeMonsterEffect.Type.
enum class ClimbTowerSkillType {
  EnmeyMaxHpUp = 1,
  EnmeySpeedUp,
  EnemyFreezeDurationDown,
  EnemyRevive,  // param1 times, with the share param2 of its hit points
  EnemybeatbackDiff,
  EnemyMiss,     // param1: chance
  EnemyWallDmg,  // param1: damage
  EnemyburnDurationDown,
  EnemypalsyDurationDown,
  EnemydizzyDurationDown,
  EnemyShield,  // param1: charges
  EnemyFireDmgDown,
  EnemyIceDmgDown,
  EnemyHpRecover,
  EnemyElectricalDmgDown,
  EnemyWindDmgDown,
  Enemydivision,         // param1 enemies of the row param2
  EnemyAroundHpRecover,  // param1: chance, param2: radius
  EnemyAroundShield,     // the same
  EnemyDmgHpRecover,     // param1: chance, param2: factor on its attack
  EnemyFreeze,
  EnemyCrazySpeed,
  EnemyHpDownSpeedUp,
  EnemyDmgDown,
  EnemyDmgShield,  // this and the three below, param1: chance
  HeroCoolDownUp,
  HeroDmgDown,
  HeroDizzy,
  EnemyFury = 1000
};

class EnemyEffects : public LastingFeature<EnemyEffects> {
 public:
  std::vector<Row<DRChallengeMonsterEffect>> RandomEnemyEffects;  // in the tower the first one is the fury
  bool IsTriggerTowerFury = false;
  float furyWait = 0;  // seconds on this floor without it; the HUD counts them

  void SetTowerFury(bool on);             // off: a new floor begins
  IntList GetTowerEffectWeapons() const;  // the weapons that the effects give every enemy
  IntList FuryWeapons() const;            // those of the fury, once it has begun; summons rage, too

  // The tower draws its effects on the first floor; each floor raises them to its qualities.
  void GetRandomEnemyEffectTable(const DRChallengeData& floor, bool first_floor);
  void AddGoldModeBuffEffect();                            // those of the chosen difficulty
  void RuinsRandomEnemyEffects(const IntList& qualities);  // one of each; no fury, and they never rise

  void SaveTowerEnemyEffects() const;  // into the fight's save, after every change of the list
  bool LoadTowerEnemyEffects();        // false, and no change, unless the fight is being continued

 private:
  void SetEffects(const IntList& ids);
  void Draw(const IntList& qualities, bool with_fury);
  void Upgrade(const IntList& qualities);
  LASTS(furyWait)
};
