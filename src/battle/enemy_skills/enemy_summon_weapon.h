#pragma once
// The enemy skill that calls further enemies onto the field, each announced by an effect.
#include "battle/enemy_skills/enemy_base_weapon.h"

struct DREnemy;
struct DRWaves;

// Shows the effect and creates the enemy at its hit event. The enemy counts as living from now on, and no
// longer if it fails to arrive. It comes even if its summoner dies meanwhile.
void SummonEnemy(Row<DREnemy> row, Row<DRWaves> wave, Vec2 at, std::string_view effect);

struct EnemySummonData : EnemyWeaponData {
  int32_t SummonID = 0;  // a row of Enemy
  int32_t SummonAmount = 0;
  // With FixeSummon they appear in a rectangle of half-width MinRange and half-height MaxRange, FixedPos away
  // from the summoner. Otherwise between those distances from the summoner (useSelfPos) or from the boss
  // fence.
  bool FixeSummon = false;
  bool useSelfPos = false;
  float MinRange = 0, MaxRange = 0;
  Vec2 FixedPos;
  DESCRIBE_MORE(EnemyWeaponData, SummonID, SummonAmount, FixeSummon, useSelfPos, MinRange, MaxRange, FixedPos)
};

class EnemySummonWeapon : public EnemySkill<EnemySummonData> {
 public:
  bool IsCanSummon = true;  // some hits switch it off; those already called still come

  WeaponType GetWeaponType() const override { return WeaponType::EnemySummon; }

 private:
  bool WantsToCast() override { return IsCanSummon; }
  void Shoot(float skillTime) override;
  void UpdateAlways() override;
  void SummonOne();
  std::optional<Vec2> ChoosePosition() const;

  int32_t waitCreator = 0;  // called, but not announced yet
  Vec2 OwnerPos;            // at the last cast
  DESCRIBE_MORE(EnemySkill<EnemySummonData>)
  LASTS_MORE(EnemyBaseWeapon, IsCanSummon, waitCreator, OwnerPos)
};
