#pragma once
// The sign-in of festivals and events: each day on which the player logs in unlocks the next day's reward.
#include <optional>

#include "data/core/held.h"
#include "data/player/milestone.h"
#include "framework/enumerations/activities.h"

struct DRActivitySignIn;
namespace proto::activity {
class ActivitySignData;
class SignData;
}  // namespace proto::activity

using SignDataPtr = Shared<const proto::activity::SignData>;

struct ActivitySignRecord {
  int32_t activity = 0;
  SignDataPtr data{};  // null when the server sent none
};

// Without a record no day is reached. The embedded server uses the same rule.
ClaimState StateOfDay(const DRActivitySignIn& day, const proto::activity::SignData* data);

class ActivitySignIns : public Feature {
 public:
  Held<proto::activity::ActivitySignData> ActivitySignInData;

  ActivitySignRecord RecordOf(int32_t activity) const;
  // The first running sign-in that has a record, of one host or of any.
  ActivitySignRecord GetActivitySignInData(std::optional<Const::TableDefine::ActivityType> host = {}) const;

  Task<bool> RepActivitySignInData();
  // Claims the row `id`. Returns the activity's new record, or null when nothing was stored.
  Task<SignDataPtr> RepReceiveActivitySignIn(int32_t actId, int32_t id);
};
