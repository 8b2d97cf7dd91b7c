#pragma once
// Deterministic random numbers, the same on every machine (splitmix64).
#include <cstdint>

namespace engine {

struct Random {
  uint64_t state;
  uint64_t Next();
  int32_t Below(int32_t n);                 // 0 to n - 1; 0 when n <= 0
  int32_t Range(int32_t from, int32_t to);  // both included
  float Range(float from, float to);        // both included
  bool Chance(float probability) { return Range(0.0f, 1.0f) < probability; }
};

}  // namespace engine
