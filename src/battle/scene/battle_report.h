#pragma once
// What a battle reports to analytics: its start, its end, and the wall's hit points along the way.
#include "battle/battle.h"

class BattleReport : public LastingFeature<BattleReport> {
 public:
  struct WallRecord {
    double time = 0;  // seconds
    double hpRate = 0;
  };
  std::vector<WallRecord> LevelHpStateDict;  // one every ten seconds
  float DoubleTime = 0;                      // seconds that were played at double speed

  static void SendEnter();
  static void SendFinish();
  void LevelUpStateUpdate(float seconds);

 private:
  Ticker record_{10};

  LASTS(DoubleTime)
};
