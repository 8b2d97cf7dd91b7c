/*
 * Turns prize weights into chances, reads what a cell pays, and holds the details for the tips
 * screen.
 */
#include "data/activities/draw_odds.h"

#include "engine/core/app.h"

DrawActivityDetails& DrawDetails() { return engine::App::State<DrawActivityDetails>(); }

std::vector<DrawProbabilityData> Odds(const std::vector<WeightedItem>& prizes) {
  int64_t sum = 0;
  for (const WeightedItem& prize : prizes) sum += prize.Weight;
  std::vector<DrawProbabilityData> odds;
  // Also prevents a division by zero below.
  if (sum < 1) return odds;
  // Weights of 1 and 3 give 0.25 and 0.75.
  for (const WeightedItem& prize : prizes)
    odds.push_back({prize.Item, prize.Count, float(prize.Weight) / float(sum)});
  return odds;
}

IntMap PrizeAt(const std::vector<WeightedItem>& cells, int32_t index) {
  // at() throws for an index outside the cells; a negative one becomes a huge size_t and throws
  // too.
  const WeightedItem& cell = cells.at(size_t(index));
  return cell.Item > 0 ? IntMap{{cell.Item, cell.Count}} : IntMap();
}
