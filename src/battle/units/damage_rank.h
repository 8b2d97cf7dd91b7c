#pragma once
// The ranking of the battle's heroes for the pause page, the result pages and the damage meter.
#include <vector>

class Hero;

// By the total damage of their first weapon, highest first; ties keep the line-up's order. Heroes whose
// weapon has not arrived are left out.
std::vector<Hero*> HeroesByDamage();
