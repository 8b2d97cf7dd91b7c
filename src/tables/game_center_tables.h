#pragma once
// Rows of the game-center, invitation and mail tables.
#include "tables/game_data_row_base.h"

struct DRGameCenterNew : GameDataRowBase {
  int32_t Like = 0;  // likes needed
  IntMap Reward;
  DESCRIBE(Like, Reward)
};

struct DRGameCenterSign : GameDataRowBase {
  int32_t Days = 0;
  IntMap Reward;
  DESCRIBE(Days, Reward)
};

struct DRGameCenterTask : GameDataRowBase {
  int32_t type = 0;     // unused
  int32_t Require = 0;  // unused
  int32_t Target = 0;
  std::string Desc;  // unused
  IntMap Reward;
  DESCRIBE(type, Require, Target, Desc, Reward)
};

struct DRInvite : GameDataRowBase {
  int32_t type = 0;  // 1: listed on the share page
  IntMap Item;
  int32_t count = 0;  // invitations needed
  int32_t level = 0;  // unused
  DESCRIBE(type, Item, count, level)
};
