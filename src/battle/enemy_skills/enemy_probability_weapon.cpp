/*
 * Buffs the targets of a cast and then has the enemies among them launch further skills. OnData
 * copies the buffs and the neighbour limit from the asset and lets guild boss effects override the
 * copies, so the asset itself stays unchanged. Shoot and ChooseTargets read those copies, so
 * OnData has to run before a cast.
 */
#include "battle/enemy_skills/enemy_probability_weapon.h"

#include "battle/battle.h"
#include "battle/core/factors.h"
#include "battle/effects/effect.h"
#include "battle/enemies/enemy.h"
#include "battle/enemy_skills/enemy_weapon_controler.h"
#include "battle/projectiles/hits.h"
#include "battle/units/wall.h"
#include "tables/guild_tables.h"

REGISTER(EnemyProbabilityGetBuffOrSkillData);
REGISTER(EnemyProbabilityGetBuffOrSkillWeapon);

namespace {

// Rows of GuildBossEffect.
constexpr int32_t kOtherFirstBuff = 10201;
constexpr int32_t kOtherEnemyAmount = 10202;

}  // namespace

void EnemyProbabilityGetBuffOrSkillWeapon::OnData() {
  buffs = data->buffs;
  EnemyAmount = data->EnemyAmount;
  for (const DRGuildBossEffect* effect : bossEffects) {
    // Only the first buff is replaced: {5, 6} with param1 7 becomes {7, 6}. An empty list stays
    // empty.
    if (effect->Id == kOtherFirstBuff && !buffs.empty()) buffs[0] = Trunc(effect->param1);
    if (effect->Id == kOtherEnemyAmount) EnemyAmount = Trunc(effect->param1);
  }
}

Hits EnemyProbabilityGetBuffOrSkillWeapon::ChooseTargets() const {
  if (data->SkillTarget == EnemySkillTarget::Enemy) return Neighbours(EnemyAmount, tableData->AttackRange);
  Hits targets;
  if (data->SkillTarget == EnemySkillTarget::Own) targets.Add(owner());
  if (data->SkillTarget == EnemySkillTarget::Wall) targets.Add(TheBattle().wall.Get());
  return targets;
}

void EnemyProbabilityGetBuffOrSkillWeapon::Shoot(float) {
  if (!CanEmitter()) return;
  PlayEffect(tableData->WeaponRes, {.at = owner()->HeadPos() - Vec2{0, data->offsetY}, .owner = *this});
  const Hits targets = ChooseTargets();
  // Every target gets its buffs before the first skill is launched.
  for (IAtkable* target : targets)
    for (int32_t buff : buffs) target->AddBuffCustom(buff, this);
  for (IAtkable* target : targets) {
    const Enemy* caster = target->AsEnemy();
    // Targets that are not enemies, such as the wall, take the buffs but launch nothing.
    if (!caster || !caster->Weapon()) continue;
    for (int32_t skill : data->skills) caster->Weapon()->ManualTriggerWeapon(skill);
  }
}
