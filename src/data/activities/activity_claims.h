#pragma once
// What was claimed in the activities that reward buying and training, and which trial levels the
// player has cleared. Operations return false after a failure, which the player has been told.
#include "data/core/held.h"
#include "data/player/milestone.h"

struct DRActivityList;
namespace proto::activity {
class ActivityTotalRechargeData;
class ActivityTotalRechargeDatas;
class ActivityRoleCultivateDatas;
}  // namespace proto::activity
namespace proto::user {
class GachaTrialDatas;
}  // namespace proto::user
struct DRGachaTrail;

// The steps of a recharge activity of either kind, in table order. `paid` is null before the first purchase.
std::vector<Milestone> RechargeLadderOf(const DRActivityList& activity,
                                        const proto::activity::ActivityTotalRechargeData* paid);

// The trial levels of a group form a chain: each opens when the one before it has been cleared.
const DRGachaTrail* TrialBefore(const DRGachaTrail& trial);  // null for the first
bool IsTrialCleared(const proto::user::GachaTrialDatas& record, const DRGachaTrail& trial);
bool IsTrialUnlocked(const proto::user::GachaTrialDatas& record, const DRGachaTrail& trial);

class ActivityClaims : public Feature {
 public:
  Held<proto::activity::ActivityTotalRechargeDatas> ActivityRechargeInfo;
  Held<proto::activity::ActivityRoleCultivateDatas> RoleCultivateInfo;
  Held<proto::user::GachaTrialDatas> TrailInfo;

  std::vector<Milestone> RechargeLadder(const DRActivityList& activity) const;
  Task<bool> RepReceiveActivityRechargeAward(int32_t actId, int32_t id);

  // Targets are levels of the activity's hero; the progress is 0 while the player does not own him.
  std::vector<Milestone> CultivationLadder(const DRActivityList& activity) const;
  Task<bool> ReqReceiveRoleCultivateAward(int32_t actId, int32_t rewardId);

  Task<bool> ReqGachaTrailInfo();

  void Start() override;
};
