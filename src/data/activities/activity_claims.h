#pragma once
// What was claimed in the activities that reward buying and training.
#include "data/core/held.h"

namespace proto::activity {
class ActivityTotalRechargeDatas;
class ActivityRoleCultivateDatas;
}  // namespace proto::activity
namespace proto::user {
class GachaTrialDatas;
}  // namespace proto::user

class ActivityClaims : public Feature {
 public:
  Held<proto::activity::ActivityTotalRechargeDatas> ActivityRechargeInfo;
  Held<proto::activity::ActivityRoleCultivateDatas> RoleCultivateInfo;
  Held<proto::user::GachaTrialDatas> TrailInfo;
};
