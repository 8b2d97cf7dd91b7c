#pragma once
// Energy, which grows with time and is spent on levels. How much there is stands in the wallet.
#include "data/core/held.h"
#include "data/player/energy_rules.h"

namespace proto::user {
class UserEnergeInfo;
}  // namespace proto::user

class Energy : public Feature {
 public:
  Held<proto::user::UserEnergeInfo> EnergeInfo;  // last refill, and what was bought today

  int32_t EnergeMax() const;       // beyond it none grows
  int32_t EnergeInterval() const;  // seconds for one point

  // The two ways to buy some today.
  EnergyOffer DiamondOffer() const;
  EnergyOffer VideoOffer() const;

  // "gem" for diamonds, "ad" after a video has been watched. False: refused, which the player has been told.
  Task<bool> PrcBuyEnerge(std::string type);

  void UpdateEnergeGain();  // in every frame: asks for what has grown

 private:
  proto::user::UserEnergeInfo Today() const;
  void Take(const std::string& json);
  PerLogin<int64_t> asked_{0};  // when it last did, in milliseconds of the device's clock
  PerLogin<int64_t> had_{0};    // in the last frame
};
