#pragma once
// The rewards for a number of draws from an activity's pool.
#include "data/player/milestone.h"

namespace proto::shop {
class GachaUnit;
}

// Empty when the pool's schedule has no such rewards.
std::vector<Milestone> GachaTimesLadder(const proto::shop::GachaUnit& pool);
