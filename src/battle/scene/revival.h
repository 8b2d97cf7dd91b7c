#pragma once
// What happens when the controlled hero dies: the player may pay for a revive, or the battle is lost.
#include <optional>

#include "battle/battle.h"
#include "data/levels/resurrection_type.h"

class Revival {
 public:
  int32_t EquipResurrectionCount = 0;      // revives granted by equipment that are spent
  int32_t CurBattleResurrectionCount = 0;  // revives of any kind
  int32_t CurBattleResurrectionLevel = 0;  // the hero's level at the last one

  void OpenResurrectionPage();  // or ends the battle, when the player cannot revive
  void Resurrection(ResurrectionType type, float rate = 0);  // `rate`: hit points of an Equip revive

  // The kind of a revive that the server has counted and the hero has not had: its answer was lost.
  std::optional<ResurrectionType> OwedRevive() const;

  static int32_t ResurrectionCount();  // paid revives of this level, as the server counts them
  static int32_t ResurrectionToday();  // revives paid with an ad today
  static bool HasAdResurrection();
  static int32_t GetResurrectionNeed(bool coin);  // the next price in revive coins or diamonds

 private:
  static bool CanRevive(bool asked_before);  // then the wave has started over, and its time does not count
  static void ResurrectionRampage();
};
