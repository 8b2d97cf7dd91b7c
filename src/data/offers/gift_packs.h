#pragma once
// Gift packs for sale.
#include "data/core/held.h"

namespace proto::user {
class GiftBags;
}  // namespace proto::user

class GiftPacks : public Feature {
 public:
  Held<proto::user::GiftBags> GiftBagsInfo;
};
