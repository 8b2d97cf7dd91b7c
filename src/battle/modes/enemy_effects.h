#pragma once
// The effects that strengthen all enemies in the tower, the gold mine and the ruins. The mode fills the list;
// each effect gives every enemy a skill (enemy_skills/enemy_climb_tower_weapon.h).
#include "battle/battle.h"

struct DRChallengeData;
struct DRChallengeMonsterEffect;

inline constexpr int32_t kFuryEffectType = 1000;  // ChallengeMonsterEffect.Type

class EnemyEffects {
 public:
  std::vector<Row<DRChallengeMonsterEffect>> RandomEnemyEffects;  // in the tower the first one is the fury
  bool IsTriggerTowerFury = false;

  void SetTowerFury(bool on) { IsTriggerTowerFury = on; }
  IntList GetTowerEffectWeapons() const;  // the weapons that the effects give every enemy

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
};
