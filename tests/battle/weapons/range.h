#pragma once
#include "battle/weapons/weapon_run.h"

// Dummies that no knock-back moves, in a run whose weapon has a damage factor of 1.
struct Range : WeaponRun {
  std::vector<Enemy*> dummies;

  Range(int32_t role, std::initializer_list<Vec2> places) : WeaponRun(role) {
    weapon().weaponDmgParam = 1;
    weapon()._knockBack = 0;
    weapon().ReadyIn(1e6);
    for (Vec2 at : places) dummies.push_back(&Dummy(at));
  }
  std::vector<int64_t> LossesAfter(double seconds) {
    Play(seconds);
    std::vector<int64_t> losses;
    for (const Enemy* dummy : dummies) losses.push_back(Lost(*dummy));
    return losses;
  }
};
