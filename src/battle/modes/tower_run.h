#pragma once
// The tower climb: floors that are fought one after another in the same battle, with the same heroes and
// wall.
#include "battle/battle.h"

struct DRChallengeData;

class TowerRun {
 public:
  int32_t TowerFloorCount = 1;  // the current floor of this run
  int32_t HighestCount = 0;     // the same, counted on from the player's record
  Row<DRChallengeData> curTowerTable;

  void InitTowerData();  // every battle calls it; other modes stay on floor 1
  bool HasNextFloor() const { return total_floors_ < max_floors_; }
  int32_t FloorsClimbed() const;  // in this run; the floor on which it ends counts if it was won
  int32_t FloorsOfAllRuns() const { return highest_before_ + FloorsClimbed(); }
  void UpdateNextFloorData();

 private:
  void UpdateTotalTowerFloorCount();

  int32_t passed_before_ = 0;
  int32_t highest_before_ = 0;
  int32_t total_floors_ = 0;
  int32_t max_floors_ = 0;
};
