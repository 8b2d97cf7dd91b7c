#pragma once
// The weapons that treasure pots and weapon chests may hand out in this battle. The pool is built at the
// first request; each request then leaves out what the hero cannot take any more.
#include <vector>

#include "util/table.h"

struct DRWeapon;
enum class WeaponGroupType;

class RandomWeaponPool {
 public:
  // A weapon of this group, or of any for `None`; evolved if it can evolve now. Missing when there is none.
  Row<DRWeapon> GetRandomWeapon(WeaponGroupType type);

 private:
  void InitRandomPools();
  void AddDataToPools(Row<DRWeapon> weapon, bool force = false);
  void AddWithPartners(int32_t weaponId, bool force = false);

  std::vector<Row<DRWeapon>> RandomWeaponPools;
};
