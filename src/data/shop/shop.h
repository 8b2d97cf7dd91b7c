#pragma once
// The shop, its draws and daily goods.
#include "data/core/held.h"

namespace proto::shop {
class ShopInfo;
}  // namespace proto::shop

class Shop : public Feature {
 public:
  Held<proto::shop::ShopInfo> ShopInfo;
};
