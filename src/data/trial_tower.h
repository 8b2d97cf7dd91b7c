#pragma once
// The trial tower, fought with a line-up of its own.
#include "app/hub/held.h"

namespace proto::user {
class TrialInfo;
}  // namespace proto::user

class TrialTower : public Feature {
 public:
  Held<proto::user::TrialInfo> TrialInfo;
};
