#pragma once
// The ruins of this season.
#include "data/core/held.h"

namespace proto::user {
class RuinsInfo;
}  // namespace proto::user

class Ruins : public Feature {
 public:
  Held<proto::user::RuinsInfo> ruinsInfo;
};
