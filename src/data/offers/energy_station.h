#pragma once
// The energy station serves a bonus at fixed times of the day. Each waits for the player until it expires.
#include "data/core/held.h"

namespace proto::user {
class EnergyStationInfo;
class IntervalEnergyBonus;
}  // namespace proto::user

class EnergyStation : public Feature {
 public:
  static constexpr int64_t kAllBonuses = 0;

  Held<proto::user::EnergyStationInfo> Info;

  Task<bool> RepEnergyInfo(bool overlay = true);
  Task<bool> RepEnergyInfoReward(int64_t uid);  // claims one bonus, or kAllBonuses

  std::vector<Shared<const proto::user::IntervalEnergyBonus>> Waiting() const;  // not the expired
  int64_t NextBonusAt() const;                                                  // Unix seconds
  bool IsRed() const;  // one waits, or has been served since the record came

 private:
  int64_t answered_at_ = 0;  // the record's time until the next bonus counts from here
};
