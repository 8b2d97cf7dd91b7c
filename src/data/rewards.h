#pragma once
// What the server has just granted, for whoever shows it.
#include "app/global.h"

class Rewards : public Feature {
 public:
  Event<IntMap> RewardNotice;  // item id → count
};
