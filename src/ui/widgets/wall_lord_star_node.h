#pragma once
// A row of star slots with the first few lit, for wall lords and war machines.
#include "framework/objects/component_base.h"

class WallLordStarNode : public GameComponent {
 public:
  void SetStar(int32_t curStar, int32_t TotalStar = 5);

  std::vector<Ref<Object>> Stars, StarShows;  // the slots, and the lit star in each
  DESCRIBE(Stars, StarShows)
};
