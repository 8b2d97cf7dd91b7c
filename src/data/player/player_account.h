#pragma once
// What the server has on record about the account itself.
#include "data/core/held.h"
#include "gameserver/client.h"

namespace proto::user {
class UserInfo;
}  // namespace proto::user

class PlayerAccount : public Feature {
 public:
  Held<proto::user::UserInfo> UserInfo;
  PerLogin<gameserver::User> User;  // id and name
  Event<gameserver::User> UserUpdate;
};
