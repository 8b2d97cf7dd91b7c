#pragma once
// What a box or a recruit pool can give, read from its tree of Drop rows. The odds page and the embedded
// server use the same tiers, so the shown chances are the real ones.
//
// Each choice of the root row is a tier; a root that lists items itself is one tier. A row with neither
// choices nor items is filled by rule from its DropIDWeight1, "kind;grade;count[;highest tier]":
//
//   500000;3;1     every hero of rank 3              200000;3;5   five keepsakes of any hero of rank 3
//   300000;2;1;1   every green piece up to tier 1    400000, 600000, 800000: relics, chips, pets by quality
//   level
//
// New heroes and lines therefore join their pools by themselves. Branches without any goods are left out.
#include <optional>

#include "engine/core/app.h"
#include "engine/core/ordered_map.h"
#include "tables/parts.h"

struct DrawTier {
  struct Line {
    int32_t item = 0, count = 0;
    int64_t weight = 0;  // within the tier
  };
  int32_t weight = 0;
  std::string title;  // text key; may be empty
  std::vector<Line> lines;
};
const std::vector<DrawTier>& TiersOf(int32_t drop);                     // empty for an unknown row
std::optional<ItemCount> DrawFrom(int32_t drop, engine::Random& from);  // one draw; none from an empty pool

struct DrawCardsDataTemNew {
  int32_t id = 0, nums = 0, rate = 0;
};

// A pool as screens show it.
struct DrawCardsData {
  engine::OrderedMap<int32_t, IntMap> itemlist{};  // tier, from 1 → item id → count
  FloatList probility{};                           // of each tier, 0 to 1
  IntStringMap titleDic{};
  std::vector<DrawCardsDataTemNew> id_rateList{};
};

// `drop` is the Content of a DRShop or DRActivityGacha row. Both return nullopt when there is no such row.
std::optional<DrawCardsData> GetDrawCardsData(int32_t drop);
// For a row that lists its items itself: one tier with the key 0, and a chance for each line of id_rateList.
std::optional<DrawCardsData> GetDrawCardsDataXXX(int32_t drop);
