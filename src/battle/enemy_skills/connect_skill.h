#pragma once
// The enemy skill that links enemies: by a line through some of them, or by projectiles that hop from one to
// the next. Both hurt the hero's side where they touch it, so they count once a linked enemy is at the wall.
#include "battle/enemy_skills/enemy_base_weapon.h"
#include "battle/projectiles/damage_collision.h"

struct ConnnectSkillData : EnemyWeaponData {
  bool LineType = false;  // a line instead of projectiles
  int32_t Amount = 1;     // other enemies on the line, or projectiles
  int32_t LinkRange = 0;  // radius around the owner
  float LinkDmgInterval = 0;
  int32_t BallisticTransferCount = 0;  // hops after the first target
  float BallisticShootInterval = 0;
  DESCRIBE_MORE(EnemyWeaponData, LineType, Amount, LinkRange, LinkDmgInterval, BallisticTransferCount,
                BallisticShootInterval)
};

class ConnnectSkillWeapon : public EnemySkill<ConnnectSkillData> {
 public:
  WeaponType GetWeaponType() const override { return WeaponType::EnemyConnectSkill; }
  IAtkable* GetNewTarget() const;  // a random other enemy near the owner; may be null

 private:
  void OnData() override { _amount = data->Amount; }
  void Shoot(float skillTime) override;
  void ShootLineLink();
  Task<> ShootBallistic();
  DESCRIBE_MORE(EnemySkill<ConnnectSkillData>)
};

class ConnectLine : public DamageCollision {
 public:
  Ref<engine::Line> line;
  Ref<engine::EdgeCollider> colliderEdge;

  void InitData(ConnnectSkillWeapon& weapon, std::vector<LifeRef<IAtkable>> targets);

 private:
  void CustomUpdate(float seconds) override;
  void Follow();  // ends it when fewer than two of its enemies live

  std::vector<LifeRef<IAtkable>> ConnectTartes;
  DESCRIBE_MORE(DamageCollision, line, colliderEdge)
};

class ConnectBallistic : public DamageCollision {
 public:
  void InitSkillData(ConnnectSkillWeapon& skill, const LifeRef<IAtkable>& target);

 private:
  void CustomUpdate(float seconds) override;
  bool Hop();  // false when its hops are used up or nobody is left

  Ref<ConnnectSkillWeapon> weapon;
  LifeRef<IAtkable> curTarget;
  int32_t curTransferCount = 0;
  DESCRIBE_MORE(DamageCollision)
};
