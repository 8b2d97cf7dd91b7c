#pragma once
// The parameters of the pop-ups that the ruins map opens, and the way back to the map.
#include <vector>

#include "framework/action.h"

struct DataUIExploreEvent {
  int32_t cellPosId = 0;
};
struct DataUIExploreSupply {
  int32_t cellId = 0;
  IntList subEventTableIds;
};
struct DataUIExploreShop {
  int32_t cellPosId = 0;
};
struct DataUIExploreCapsule {
  std::vector<IntList> CapsuleList;  // the capsules offered in each round
  Action<IntList> selFinalCallback;  // gets one id a round
  int32_t cellPosId = 0;
};
// UIExploreCapsuleObtain takes an IntList of capsules.

// The player stands on the cell: what it offered has been taken, even if the answer was lost.
bool IsCellDone(int32_t cellPosId);
void ResetRuinsMap();  // rebuilds the map from the held record, if it is open
