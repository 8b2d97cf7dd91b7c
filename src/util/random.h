#pragma once
// Random helpers. They use the fight's random stream by default; for purely visual choices pass the other
// one: Utils::RandomList(greetings, App::Current().show).
#include <algorithm>
#include <optional>
#include <span>
#include <utility>
#include <vector>

#include "engine/core/app.h"
#include "engine/core/math.h"

namespace Utils {

inline engine::Random& Fight() { return engine::App::Current().fight; }

int32_t RandomInt(int32_t min, int32_t max, engine::Random& from = Fight());   // max is excluded
bool Probability(int32_t prob, int32_t rate, engine::Random& from = Fight());  // prob out of rate

// Returns an index drawn by weight, or nullopt when all weights are 0.
std::optional<size_t> RandomWeight(std::span<const int32_t> weights, engine::Random& from = Fight());

// Returns a random element, or a default value for an empty list.
template <class T>
T RandomList(const std::vector<T>& list, engine::Random& from = Fight()) {
  return list.empty() ? T() : list[size_t(from.Below(int32_t(list.size())))];
}
// Returns an index of a list. The last one is drawn only when it is alone.
inline size_t RandomButLast(size_t count, engine::Random& from = Fight()) {
  return size_t(RandomInt(0, std::max(int32_t(count) - 1, 1), from));
}
// So many different elements, or all, in the order drawn.
template <class T>
std::vector<T> NoRepeatRandom(int32_t count, std::vector<T> list, engine::Random& from = Fight()) {
  const size_t n = std::min(size_t(std::max(count, 0)), list.size());
  for (size_t i = 0; i < n; ++i) std::swap(list[i], list[i + size_t(from.Below(int32_t(list.size() - i)))]);
  list.resize(n);
  return list;
}
template <class T>  // unused: nothing in the game calls this
void RandomizeList(std::vector<T>& list, engine::Random& from = Fight()) {
  const auto count = int32_t(list.size());
  list = NoRepeatRandom(count, std::move(list), from);
}
// Returns the value of a random entry, or a default value for an empty map. Unused: nothing calls it.
template <class Map>
auto RandomDict(const Map& map, engine::Random& from = Fight()) {
  using Value = decltype(map.begin()->second);
  return map.empty() ? Value() : std::next(map.begin(), from.Below(int32_t(map.size())))->second;
}
// Between the first two entries. Logs an error and returns 0 for a shorter list.
float RandomFloatFromList(std::span<const float> list, engine::Random& from = Fight());
// Unused: nothing in the game calls this.
inline engine::Vec2 RandomAngleToDir(float angle, engine::Random& from = Fight()) {
  return engine::Direction(from.Range(0.0f, angle));
}

// Random points: inside a circle; on a ring around the origin, denser towards its inner edge.
engine::Vec2 RandomCirclePos(float radius, engine::Vec2 center, engine::Random& from = Fight());
engine::Vec2 RandomPosInRange(float maxRange, float minRange, engine::Random& from = Fight());
// In the rectangle of this half width and height.
engine::Vec2 RandomRectPos(float radiusX, float radiusY, engine::Vec2 center, engine::Random& from = Fight());

}  // namespace Utils
