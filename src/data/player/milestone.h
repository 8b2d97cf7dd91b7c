#pragma once
// One step of a reward ladder: medals collected, draws made, days signed in. A feature turns its table rows
// into these once; its red-dot rule and its screen (ui/widgets/milestone_bar.h, task_list.h) both read them.
#include <algorithm>
#include <span>
#include <utility>

#include "engine/core/ordered_map.h"

enum class ClaimState { Claimable, Open, Claimed };  // in the order in which lists show them

struct Milestone {
  int32_t id = 0;
  float target = 0, progress = 0;
  bool claimed = false;
  IntMap rewards;

  ClaimState State() const {
    if (claimed) return ClaimState::Claimed;
    return progress >= target ? ClaimState::Claimable : ClaimState::Open;
  }
};

inline bool AnyClaimable(std::span<const Milestone> ladder) {
  return std::ranges::count(ladder, ClaimState::Claimable, &Milestone::State) > 0;
}

// How far `value` has come on the way between two marks, 0 to 1.
inline float Between(float previous, float target, float value) {
  if (value >= target) return 1;
  return value <= previous ? 0 : (value - previous) / (target - previous);
}

// How much of a bar is filled, 0 to 1. The steps stand at equal distances on it, whatever their targets.
inline float Filled(std::span<const Milestone> ladder) {
  float previous = 0, steps = 0;
  for (const Milestone& step : ladder)
    steps += Between(std::exchange(previous, step.target), step.target, step.progress);
  return ladder.empty() ? 0 : steps / float(ladder.size());
}
