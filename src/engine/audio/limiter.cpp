/*
 * Scales left and right by one shared gain, which drops at once when a peak would pass the ceiling
 * and then creeps back towards 1.
 */
#include "engine/audio/limiter.h"

#include <algorithm>
#include <cmath>

namespace engine {

void Limiter::Apply(float* samples, size_t count) {
  constexpr float kCeiling = 0.97f, kRecovery = 1 / 8000.0f;  // of what is missing, with each sample
  for (size_t i = 0; i + 1 < count; i += 2) {
    const float peak = std::max(std::abs(samples[i]), std::abs(samples[i + 1]));
    gain_ += (1 - gain_) * kRecovery;
    // A peak of 2 sets the gain to 0.485.
    if (peak * gain_ > kCeiling) gain_ = kCeiling / peak;
    samples[i] *= gain_;
    samples[i + 1] *= gain_;
  }
}

}  // namespace engine
