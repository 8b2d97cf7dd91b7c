#pragma once
// The enemy skill that marks a circle, a rectangle or a sector on the ground and strikes it when the warning
// has filled. The enemy is slowed or held meanwhile. It hurts the wall or a summon, never a hero.
#include "battle/actors/range_detect.h"
#include "battle/enemy_skills/enemy_base_weapon.h"

class Effect;

struct EnemyAreaInstantData : EnemyWeaponData {
  AreaInstantType AreaType = AreaInstantType::Circular;
  float shapeX = 0;                  // radius, or length of a rectangle
  float shapeY = 0;                  // width of a rectangle, opening of a sector
  bool targetRound = false;          // it strikes at the target instead of around the enemy
  bool RectShapeEffectMove = false;  // the effect slides along the rectangle
  bool WarningFollow = false;        // the warning moves with the enemy
  int32_t HurtCount = 1;             // strikes, all at the same moment

  AreaShape Shape() const { return {AreaType, shapeX, shapeY, targetRound, WarningFollow}; }
  DESCRIBE_MORE(EnemyWeaponData, AreaType, shapeX, shapeY, targetRound, RectShapeEffectMove, WarningFollow,
                HurtCount)
};

class EnemyAreaInstantWeapon : public EnemySkill<EnemyAreaInstantData> {
 public:
  WeaponType GetWeaponType() const override { return WeaponType::EnemyAreaInstant; }
  float useDurationTime() const override { return UseTime; }

 protected:
  void Emitter() override;

 private:
  void ManyTimesDmg();
  void ProcessEffectDmg();
  void ShowStrike(Effect& effect);
  void Hurt(Vec2 point);
  Vec2 StrikePoint() const;
  Vec2 GetAtkPosition() const;

  Vec2 PerAtkPosition;  // where the warning points; zero without one
  std::optional<Vec2> lockedPoint;
  DESCRIBE_MORE(EnemySkill<EnemyAreaInstantData>)
};
