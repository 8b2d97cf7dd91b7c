#pragma once
// The player's heroes.
#include "app/hub/held.h"

namespace proto::inventory {
class RoleList;
}  // namespace proto::inventory

class Heroes : public Feature {
 public:
  Held<proto::inventory::RoleList> RoleInfo;
};
