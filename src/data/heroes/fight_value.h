#pragma once
// Keeps a copy of the hero's attack on the server, where guild lists and rankings show it as the player's
// fight value. It is written only when the attack has changed.
#include "data/core/global.h"

class FightValue : public Feature {
 public:
  void GuildDataUpdate();                       // each frame; checks every few seconds outside battle
  void CheckRoleFightValue(int32_t value = 0);  // 0: the hero's current attack
  void UpdateRoleFightValue();

 private:
  static constexpr double kInterval = 5;  // seconds; the first check comes after twice as long

  PerLogin<int32_t> LastFightValue{0};
  PerLogin<double> curFinghtInterval{-kInterval};
};
