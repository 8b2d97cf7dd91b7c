#pragma once
// Draws that battles and screens share. They take the numbers of what is fought; for what is only shown, hand
// over the other stream: Utils::RandomList(greetings, App::Current().show).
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

// A place in the list, drawn by weight; none when nothing has any.
std::optional<size_t> RandomWeight(std::span<const int32_t> weights, engine::Random& from = Fight());

// An element; an empty value when there is none.
template <class T>
T RandomList(const std::vector<T>& list, engine::Random& from = Fight()) {
  return list.empty() ? T() : list[size_t(from.Below(int32_t(list.size())))];
}
// So many different elements, or all, in the order drawn.
template <class T>
std::vector<T> NoRepeatRandom(int32_t count, std::vector<T> list, engine::Random& from = Fight()) {
  const size_t n = std::min(size_t(std::max(count, 0)), list.size());
  for (size_t i = 0; i < n; ++i) std::swap(list[i], list[i + size_t(from.Below(int32_t(list.size() - i)))]);
  list.resize(n);
  return list;
}

// Anywhere in a circle; on a ring about zero, whose inner places are likelier.
engine::Vec2 RandomCirclePos(float radius, engine::Vec2 center, engine::Random& from = Fight());
engine::Vec2 RandomPosInRange(float maxRange, float minRange, engine::Random& from = Fight());
// In the rectangle of this half width and height.
engine::Vec2 RandomRectPos(float radiusX, float radiusY, engine::Vec2 center, engine::Random& from = Fight());

}  // namespace Utils
