#pragma once
// How much energy there can be, and what the player can buy today. The embedded server applies the same
// rules.
#include <cstdint>

namespace proto::user {
class UserEnergeInfo;
}

// One of the two ways to buy some.
struct EnergyOffer {
  int32_t energy = 0, diamonds = 0;
  int32_t left = 0;  // purchases today
};
// The next purchase after those of `today`.
EnergyOffer NextDiamondOffer(const proto::user::UserEnergeInfo& today);
EnergyOffer NextVideoOffer(const proto::user::UserEnergeInfo& today);

int32_t EnergyCap(float privilege);  // beyond it none grows
int32_t EnergyInterval();            // seconds for one point
