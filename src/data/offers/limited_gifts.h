#pragma once
// Gifts on offer for a short time.
#include "data/core/held.h"

namespace proto::user {
class LimitGifts;
}  // namespace proto::user

class LimitedGifts : public Feature {
 public:
  Held<proto::user::LimitGifts> LimitGiftInfo;
};
