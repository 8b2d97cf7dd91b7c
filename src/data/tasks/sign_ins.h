#pragma once
// Rewards for coming back.
#include "data/core/held.h"

namespace proto::user {
class NoviceSign;
class SignInAward;
}  // namespace proto::user

class SignIns : public Feature {
 public:
  Held<proto::user::NoviceSign> NewbieInfo;
  Held<proto::user::SignInAward> SignInAward;
};
