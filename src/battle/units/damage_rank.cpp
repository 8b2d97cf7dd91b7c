/*
 * Builds the ranking by inserting each hero into a list that is already sorted.
 */
#include "battle/units/damage_rank.h"

#include "battle/battle.h"
#include "battle/units/hero.h"
#include "battle/weapons/base_weapon.h"

std::vector<Hero*> HeroesByDamage() {
  const auto damage = [](const Hero* hero) { return hero->FirstWeapon()->TotalDamage; };
  std::vector<Hero*> ranking;
  for (const Ref<Hero>& hero : TheBattle().heroes) {
    if (!hero || !hero->FirstWeapon()) continue;
    // Goes behind equal values: damages of 50, 80 and 50 give 80, the first 50, the second 50.
    ranking.insert(std::ranges::upper_bound(ranking, damage(hero.Get()), std::greater(), damage), hero.Get());
  }
  return ranking;
}
