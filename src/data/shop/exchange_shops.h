#pragma once
// Shops that take a currency of their own.
#include "data/core/held.h"

namespace proto::shop {
class VacuityShop;
class CrystalShop;
}  // namespace proto::shop

class ExchangeShops : public Feature {
 public:
  Held<proto::shop::VacuityShop> VacuityShopInfo;
  Held<proto::shop::CrystalShop> CrystalShopInfo;
};
