#pragma once
// Energy, which grows with time and is spent on levels.
#include "app/hub/held.h"

namespace proto::user {
class UserEnergeInfo;
}  // namespace proto::user

class Energy : public Feature {
 public:
  Held<proto::user::UserEnergeInfo> EnergeInfo;
};
