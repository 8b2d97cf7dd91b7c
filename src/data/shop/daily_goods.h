#pragma once
// Prices and free claims of the daily shop and the gold stall. Cells, red dots and the embedded server share
// these rules.
#include "engine/core/ordered_map.h"
#include "framework/enumerations/shop.h"

struct DRDailyShop;
struct DRShop;
namespace proto::activity {
class AdvertisementTotal;
}
namespace proto::shop {
class DailyShopItem;
class ShopInfo;
}  // namespace proto::shop

std::vector<const DRShop*> ShownRows(Const::TableDefine::StoreType type);  // in display order
IntMap PriceOfRow(const DRShop& row);  // in gold when the row says so, else in diamonds

// `tenths` is the share to pay; 0 means no discount.
inline int32_t Discounted(int32_t price, int32_t tenths) {
  return tenths > 0 ? int32_t(int64_t(price) * tenths / 10) : price;
}
int32_t DailyPrice(const proto::shop::DailyShopItem& goods);
int32_t CurrencyOf(const DRDailyShop& slot);  // the item id of diamonds or gold; 0 for a free slot

// What is left today. The plain claims come first, those for a video after them.
struct Claims {
  int32_t plain = 0, video = 0;
  int32_t Left() const { return plain + video; }
};
// All purchases of a paid slot count as plain.
Claims ClaimsOf(const proto::shop::DailyShopItem& goods, const proto::activity::AdvertisementTotal& videos);
// Of a gold row; none when it is not given away. Once they are used, it costs its Price in diamonds.
Claims ClaimsOf(const DRShop& gold, const proto::shop::ShopInfo& shop,
                const proto::activity::AdvertisementTotal& videos, int64_t now);
