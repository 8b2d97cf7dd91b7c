#pragma once
// Unused. Goods of a shop, with what counts towards a sure prize. One of the three rows is there.
#include "util/table.h"

struct DRDailyShop;
struct DRGiftBag;
struct DRShop;

struct ShopModel {
  int32_t DiscountIndes = -1, Index = 0;
  Row<DRShop> ShopTable{};
  Row<DRGiftBag> GiftBagTable{};
  Row<DRDailyShop> DailyShopTable{};
  int32_t CurPurchaseNum = 0, SmallGuaranteeNum = 0, BigGuaranteeNum = 0;
  int64_t FreeTime = 0;

  void PurchaseShop(int32_t num) {
    CurPurchaseNum += num;
    SmallGuaranteeNum += num;
    BigGuaranteeNum += num;
  }
  void RefreshGuaranteeNum(bool small, bool big) {
    if (small) SmallGuaranteeNum = 0;
    if (big) BigGuaranteeNum = 0;
  }
};
