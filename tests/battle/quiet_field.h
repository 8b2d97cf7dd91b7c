#pragma once
// A battle in which nothing happens by itself: no waves come, and the hero holds his fire.
#include "battle/battle_run.h"
#include "battle/core/battle_entity_pool.h"
#include "battle/enemies/enemy.h"
#include "battle/units/hero.h"
#include "battle/weapons/base_weapon.h"

struct QuietField : BattleRun {
  explicit QuietField(const IntList& levelBuffs = {}) {
    Start({.heroes = {kFireBird}, .terms = levelBuffs, .waves = false});
    weapon().stopEmitter = true;
  }
  static Hero& hero() { return *TheBattle().controlHero; }
  static BaseWeapon& weapon() { return *hero().FirstWeapon(); }

  // A hit without a weapon. An enemy as the attacker has no chances or factors of its own.
  static int32_t Hit(ActorBase& target, ActorBase& atker, int32_t damage,
                     PopTextType type = PopTextType::None) {
    return target.TakeDamage(atker, damage, nullptr, type);
  }
  static void Slay(Enemy& enemy) { Hit(enemy, hero(), 100'000'000); }

  // The objects of a class that are out of the pool.
  template <class T>
  static std::vector<T*> Shown(const Object& below = TheBattle().object()) {
    auto all = below.AllBelow<T>(false);
    std::erase_if(all, [](T* entity) { return entity->poolState; });
    return all;
  }
};
