#pragma once
// The trial tower, fought with a line-up of its own.
#include "data/core/held.h"

namespace proto::user {
class TrialInfo;
}  // namespace proto::user

class TrialTower : public Feature {
 public:
  Held<proto::user::TrialInfo> TrialInfo;
};
