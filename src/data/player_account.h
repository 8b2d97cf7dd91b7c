#pragma once
// What the server has on record about the account itself.
#include "app/hub/held.h"

namespace proto::user {
class UserInfo;
}  // namespace proto::user

class PlayerAccount : public Feature {
 public:
  Held<proto::user::UserInfo> UserInfo;
};
