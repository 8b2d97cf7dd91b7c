#pragma once
// Funds that pay back by player level.
#include "data/core/held.h"

namespace proto::user {
class UserFrunds;
}  // namespace proto::user

class Funds : public Feature {
 public:
  Held<proto::user::UserFrunds> UserFrundsInfo;
};
