#pragma once
// The daily challenges and resource levels.
#include "data/core/held.h"

namespace proto::user {
class DailyInfo;
}  // namespace proto::user

class DailyLevels : public Feature {
 public:
  Held<proto::user::DailyInfo> DailyInfo;
};
