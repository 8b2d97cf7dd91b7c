#pragma once
// The skill through which an effect of the tower, the ruins or the gold mine acts. Its asset names a type of
// effect; the battle's active row of that type gives the quality and the numbers. One firing strengthens the
// owner or his neighbours, weakens a hero, or hurts the wall.
#include "battle/enemy_skills/enemy_base_weapon.h"

struct DRChallengeMonsterEffect;

struct EnemyClimbTowerData : EnemyWeaponData {
  int32_t SkillType = 0;   // ClimbTowerSkillType
  IntList buffs{0, 0, 0};  // by quality; the fury gives all of them
  DESCRIBE_MORE(EnemyWeaponData, SkillType, buffs)
};

class EnemyClimbTowerWeapon : public EnemySkill<EnemyClimbTowerData> {
 public:
  WeaponType GetWeaponType() const override { return WeaponType::ClimbTower; }
  float useDurationTime() const override;

 private:
  void OnData() override;
  void Shoot(float skillTime) override;
  void GetClimbTowerEnemyEffectTable();
  void SkillProcess();
  std::vector<Enemy*> EnemiesAround(Enemy& self, float radius) const;
  void GiveBuff(ActorBase& carrier);
  void Summon(int32_t enemyId);

  Row<DRChallengeMonsterEffect> dRChallengeMonsterEffect;
  bool IsEnemyRevive = false;  // it grants the revivals only once
  DESCRIBE_MORE(EnemySkill<EnemyClimbTowerData>)
};
