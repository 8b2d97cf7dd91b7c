#pragma once
// The shop, its draws and daily goods.
#include "data/core/held.h"

namespace proto::shop {
class ShopInfo;
enum ShopAction : int;
}  // namespace proto::shop

class Shop : public Feature {
 public:
  Held<proto::shop::ShopInfo> ShopInfo;

  Task<bool> BuyShop(proto::shop::ShopAction action, int32_t id, int32_t shopType = 0);
};
