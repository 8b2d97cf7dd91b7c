#pragma once
// Talents bought with demon crystals.
#include "data/core/held.h"

namespace proto::user {
class EvolveData;
}  // namespace proto::user

class Talents : public Feature {
 public:
  Held<proto::user::EvolveData> EvolveInfo;
};
