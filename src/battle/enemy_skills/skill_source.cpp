/*
 * The two Of overloads take the skill, owner, damage and range from a weapon or from an entity in
 * play, and Start writes them onto a new entity before switching on its updates.
 */
#include "battle/enemy_skills/skill_source.h"

#include "battle/actors/actor_base.h"
#include "battle/weapons/base_weapon.h"

SkillSource SkillSource::Of(BaseWeapon& skill) {
  return {skill, skill.owner(), skill.damage(), skill.range()};
}

SkillSource SkillSource::Of(const BaseWeaponEntity& entity) {
  return {entity.parent, entity.owner, entity.damage, entity.range};
}

void SkillSource::Start(BaseWeaponEntity& entity, Vec2 at) const {
  entity.object().SetPosition(at);
  entity.SetVisible(true);
  entity.ResetEffect(true);
  entity.SetActorType(false);
  entity.parent = skill;
  entity.owner = owner;
  entity.damage = damage;
  entity.range = range;
  entity.IsInit = true;
  entity.OpenUpdate = true;
}
