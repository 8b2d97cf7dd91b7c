#pragma once
// The player's heroes.
#include "data/core/held.h"

namespace proto::inventory {
class RoleList;
}  // namespace proto::inventory

class Heroes : public Feature {
 public:
  Held<proto::inventory::RoleList> RoleInfo;
};
