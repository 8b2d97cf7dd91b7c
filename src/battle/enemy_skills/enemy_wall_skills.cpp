/*
 * Implements a strike for a share of the wall's maximum hit points, and a sacrifice that buffs the
 * wall, launches its last skills and kills its owner. The sacrifice equips those skills in OnData
 * and counts their launches through a callback.
 */
#include "battle/enemy_skills/enemy_wall_skills.h"

#include "battle/battle.h"
#include "battle/core/factors.h"
#include "battle/enemies/enemy.h"
#include "battle/enemy_skills/enemy_weapon_controler.h"
#include "battle/units/wall.h"

REGISTER(EnemyWallHpRateDmgData);
REGISTER(EnemyWallHpRateDmgWeapon);
REGISTER(EnemyKillData);
REGISTER(EnemyKillWeapon);

void EnemyWallHpRateDmgWeapon::Shoot(float) {
  if (CanEmitter()) ActWithEffect([this] { WallHpRateHurt(); });
}

void EnemyWallHpRateDmgWeapon::WallHpRateHurt() {
  if (!TheBattle().CheckWallVaild()) return;
  Wall& wall = *TheBattle().wall;
  const int64_t maximum = wall.MaxHp();
  // An enemy with 300 of 1200 hit points deals 500 to a wall with a maximum of 2000; a fixed
  // percentage of 5 deals 100.
  const int32_t damage =
      data->IsEnemyHpPercentage
          ? Trunc(double(std::max<int64_t>(owner()->Hp, 0)) * double(maximum) / double(owner()->MaxHp()))
          : Trunc(double(data->WallHurtPercentage) * double(maximum) / 100);
  wall.TakeDamage(*owner(), damage, this, PopTextType::None);
  // The maximum never drops below 1.
  if (data->IsDownWallMaxHP) wall.SetWallMaxHp(std::max<int64_t>(maximum - damage, 1));
}

void EnemyKillWeapon::OnData() {
  if (!enemy()) return;
  // Equipped ahead as trigger skills, so they stay out of the ordinary turn.
  for (int32_t skill : data->skills) enemy()->Weapon()->EquipWeaponASync(skill, {}, true);
}

void EnemyKillWeapon::Shoot(float skillTime) {
  EnemyBaseWeapon::Shoot(skillTime);
  if (!CanEmitter()) return;  // killed while it wound up
  SkillIndex = 0;
  if (TheBattle().CheckWallVaild() && ReachesWall()) TheBattle().wall->AddBuff(data->Buffs, owner());
  // Without skills no callback would come, so the enemy dies at once.
  if (data->skills.empty()) return enemy()->Kill();
  // With three skills the third launch kills.
  const auto launched = [self = Ref<EnemyKillWeapon>(this)] {
    if (self && ++self->SkillIndex == self->data->skills.size()) self->enemy()->Kill();
  };
  for (int32_t skill : data->skills) enemy()->Weapon()->ManualTriggerWeapon(skill, false, launched);
}
