#pragma once
// Where an enemy's projectile comes from, and its numbers. An enemy's skills are destroyed with it, so a bomb
// or a bullet hands this on to the explosion or the trap that it leaves behind.
#include "battle/core/battle_entity_pool.h"
#include "battle/projectiles/base_weapon_entity.h"

struct SkillSource {
  Ref<BaseWeapon> skill;  // may have turned null
  LifeRef<ActorBase> owner;
  int32_t damage = 0;
  float range = 0;

  static SkillSource Of(BaseWeapon& skill);
  static SkillSource Of(const BaseWeaponEntity& entity);

  // Takes an entity from the pool, places it, starts it against the hero's side and hands it to `init(T&)`.
  template <class T, class Init>
  void Leave(std::string_view res, Vec2 at, Init init) const {
    BattleEntityPool::Get<T>(res, EntityType::Weapon, BattleEntityPool::Whole(),
                             [source = *this, at, init](T& entity) {
                               source.Start(entity, at);
                               init(entity);
                             });
  }
  void Start(BaseWeaponEntity& entity, Vec2 at) const;
};
