#pragma once
// Talents bought with demon crystals.
#include "app/hub/held.h"

namespace proto::user {
class EvolveData;
}  // namespace proto::user

class Talents : public Feature {
 public:
  Held<proto::user::EvolveData> EvolveInfo;
};
