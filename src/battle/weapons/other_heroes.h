#pragma once
// The team mates of a weapon's hero, for weapons that support them.
#include <vector>

class BaseWeapon;
class Hero;

std::vector<Hero*> OtherHeroes(const BaseWeapon& weapon);
Hero* RandomOtherHero(const BaseWeapon& weapon);  // null if he fights alone
