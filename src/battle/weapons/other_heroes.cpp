/*
 * Collects the battle's heroes except empty references and the weapon's own hero; whether a mate
 * is still alive is not checked here.
 */
#include "battle/weapons/other_heroes.h"

#include "battle/battle.h"
#include "battle/units/hero.h"
#include "battle/weapons/base_weapon.h"
#include "util/random.h"

std::vector<Hero*> OtherHeroes(const BaseWeapon& weapon) {
  std::vector<Hero*> others;
  for (const Ref<Hero>& hero : TheBattle().heroes)
    if (hero && hero.Get() != weapon.owner()) others.push_back(hero.Get());
  return others;
}

Hero* RandomOtherHero(const BaseWeapon& weapon) { return Utils::RandomList(OtherHeroes(weapon)); }
