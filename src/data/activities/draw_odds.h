#pragma once
// The chances of a draw activity's prizes, as its tips screen lists them.
#include <string>
#include <vector>

#include "tables/parts.h"

struct DrawProbabilityData {
  int32_t ItemID = 0;  // below 1: a prize that the player has yet to choose
  int32_t Num = 0;
  float Proba = 0;  // 0 to 1
};

// A titled group, such as one floor of the dragon's tower.
struct DrawProbabilityItem {
  std::string title;  // already in the player's language
  std::vector<DrawProbabilityData> datas;
};

struct DrawActivityDetails {
  std::string ActivityDescKey;
  std::vector<DrawProbabilityData> datas{};  // listed first, without a title
  std::vector<DrawProbabilityItem> Items{};
};

// What UIDrawActivityTips shows. A draw screen fills it when it opens.
DrawActivityDetails& DrawDetails();

// Each prize with its share of the weights; empty when nothing has weight.
std::vector<DrawProbabilityData> Odds(const std::vector<WeightedItem>& prizes);

// What the cell at `index` pays; empty for an empty cell.
IntMap PrizeAt(const std::vector<WeightedItem>& cells, int32_t index);

// The cells of a wheel or floor. An unreadable entry stays as an empty cell, since the server names
// positions.
template <class R>
std::vector<WeightedItem> PrizeCells(const R& row, StringList R::* column) {
  return ReadParts<WeightedItem>(row, column, {.keep = true});
}
