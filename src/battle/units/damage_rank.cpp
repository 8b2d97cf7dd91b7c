#include "battle/units/damage_rank.h"

#include "battle/battle.h"
#include "battle/units/hero.h"
#include "battle/weapons/base_weapon.h"

std::vector<Hero*> HeroesByDamage() {
  std::vector<Hero*> ranking;
  for (const Ref<Hero>& hero : TheBattle().heroes)
    if (hero && hero->FirstWeapon()) ranking.push_back(hero.Get());
  std::stable_sort(ranking.begin(), ranking.end(), [](const Hero* a, const Hero* b) {
    return a->FirstWeapon()->TotalDamage > b->FirstWeapon()->TotalDamage;
  });
  return ranking;
}
