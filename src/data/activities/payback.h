#pragma once
// The payback activity: a purchase earns a chance, good for a limited time, to stake diamonds on a wheel that
// returns a multiple of them.
#include "data/core/held.h"

struct DRPaybackGacha;
namespace proto::activity {
class ActivityPaybackChance;
class ActivityPaybackData;
class ActivityPaybackDatas;
class ActivityPaybackGachaRes;
class ActivityPaybackGachas;
}  // namespace proto::activity

inline constexpr int32_t kOpenChance = 0, kUsedChance = 1;  // the status of a chance
bool CanUse(const proto::activity::ActivityPaybackChance& chance, int64_t now);
int32_t GetTimes(const proto::activity::ActivityPaybackGachas* tier);  // unused chances that still run
int32_t PayoutOf(const DRPaybackGacha& result, int32_t stake);         // in diamonds

class Payback : public Feature {
 public:
  Held<proto::activity::ActivityPaybackDatas> PayBackInfo;

  Task<bool> RepActivityPaybackData();
  // Uses a chance of the tier `rewardId`. Returns null after a failure. Hold the rewards to show them later.
  Task<Shared<const proto::activity::ActivityPaybackGachaRes>> RepReceiveActivityPaybackAward(
      int32_t actId, int32_t rewardId, int32_t costNum);
  void UpdatePayback(const std::string& json);  // the server's push

  Shared<const proto::activity::ActivityPaybackData> GetOpenPayBackGachas() const;  // may be null
};
