/*
 * Draws numbers, indices and positions from the random stream passed in. Draws move that stream
 * on, so adding, dropping or reordering one changes what later callers get from it.
 */
#include "util/random.h"

#include <functional>

#include "tables/patterns.h"

using engine::Random;
using engine::Vec2;

namespace Utils {

int32_t RandomInt(int32_t min, int32_t max, Random& from) {
  return max <= min ? min : from.Range(min, max - 1);
}
// A prob of 0 never succeeds, and one equal to rate always does.
bool Probability(int32_t prob, int32_t rate, Random& from) { return from.Below(rate) < prob; }

std::optional<size_t> RandomWeight(std::span<const int32_t> weights, Random& from) {
  const int32_t* drawn = PickByWeight(from, weights, std::identity());
  return drawn ? std::optional(size_t(drawn - weights.data())) : std::nullopt;
}

Vec2 RandomCirclePos(float radius, Vec2 center, Random& from) {
  // Drawn in its own statement, because C++ leaves the order of evaluation within the expression
  // below open.
  const float angle = from.Range(0.0f, 360.0f);
  // The square root spreads the points evenly over the area instead of crowding them at the
  // centre.
  return center + engine::Direction(angle) * (radius * std::sqrt(from.Range(0.0f, 1.0f)));
}
Vec2 RandomPosInRange(float maxRange, float minRange, Random& from) {
  const float angle = from.Range(0.0f, 360.0f);
  return engine::Direction(angle) * from.Range(minRange, maxRange);
}

Vec2 RandomRectPos(float radiusX, float radiusY, Vec2 center, Random& from) {
  const float x = from.Range(-radiusX, radiusX);
  return center + Vec2{x, from.Range(-radiusY, radiusY)};
}

float RandomFloatFromList(std::span<const float> list, engine::Random& from) {
  if (list.size() >= 2) return from.Range(list[0], list[1]);
  engine::LogError(std::to_string(list.size()) + " count error");
  return 0;
}

}  // namespace Utils
