#pragma once
// A battle without waves whose hero holds his fire, so that all damage comes from what is being tried.
#include "battle/ui/hud_run.h"
#include "battle/weapons/weapon_run.h"
#include "tables/enemy_tables.h"

struct AllyRun : HudRun {
  using HudRun::HudRun;

  Hero& hero() const { return *TheBattle().controlHero; }
  void Begin() {
    Open();
    HoldFire();
  }
  void HoldFire() {
    for (BaseWeapon* weapon : BaseWeapon::HeroWeapons()) weapon->Disable = true;
  }
  // Dummies all over the field.
  void Crowd() {
    Edit<DREnemy>(kGrunt).Hp = 100000;  // or a weapon that is already at work would kill them on arrival
    for (float y = 2; y < 10; y += 1.5f)
      for (float x = -3; x <= 3; x += 1.5f) crowd.push_back(Dummy({x, y}));
  }
  int64_t Harm() const {
    int64_t lost = 0;
    for (const LifeRef<Enemy>& dummy : crowd) lost += WeaponRun::Lost(*dummy);
    return lost;
  }

  std::vector<LifeRef<Enemy>> crowd;
};
