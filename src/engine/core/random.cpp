/*
 * Advances a 64-bit state by a constant and mixes the result, so equal states give equal
 * sequences.
 */
#include "engine/core/random.h"

namespace engine {

uint64_t Random::Next() {
  uint64_t z = (state += 0x9e3779b97f4a7c15);
  z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9;
  z = (z ^ (z >> 27)) * 0x94d049bb133111eb;
  return z ^ (z >> 31);
}
int32_t Random::Below(int32_t n) { return n > 0 ? int32_t(Next() % uint64_t(n)) : 0; }
int32_t Random::Range(int32_t from, int32_t to) {
  // The span is counted in 64 bits, as it can exceed an int32_t.
  return to <= from ? from : int32_t(from + int64_t(Next() % uint64_t(int64_t(to) - from + 1)));
}
float Random::Range(float from, float to) {
  return from + (to - from) * float(double(Next() >> 40) / 0xffffff);
}

}  // namespace engine
