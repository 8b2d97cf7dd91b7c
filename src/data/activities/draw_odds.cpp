#include "data/activities/draw_odds.h"

#include "engine/core/app.h"

DrawActivityDetails& DrawDetails() { return engine::App::State<DrawActivityDetails>(); }

std::vector<DrawProbabilityData> Odds(const std::vector<WeightedItem>& prizes) {
  int64_t sum = 0;
  for (const WeightedItem& prize : prizes) sum += prize.Weight;
  std::vector<DrawProbabilityData> odds;
  if (sum < 1) return odds;
  for (const WeightedItem& prize : prizes)
    odds.push_back({prize.Item, prize.Count, float(prize.Weight) / float(sum)});
  return odds;
}
