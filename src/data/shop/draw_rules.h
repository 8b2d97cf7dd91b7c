#pragma once
// The rules of a draw that labels, buttons, red dots and the embedded server share: where a pool's state is
// stored, what a draw costs, and how many are left.
#include <functional>

#include "engine/core/ordered_map.h"
#include "framework/enumerations/shop.h"

struct DRBoxPrivilege;
struct DRRandomGacha;
struct DRShop;
namespace proto::activity {
class AdvertisementTotal;
}
namespace proto::shop {
class Gacha;
class GachaUnit;
class RandomGachaData;
class ShopInfo;
}  // namespace proto::shop

inline constexpr int32_t kTenDraw = 10;  // also the most that one call draws

// The five groups of pools in ShopInfo. The first four have box levels, and are numbered as BoxPrivilegeType.
enum class PoolGroup { Equip = 1, Chip = 2, Role = 3, Pet = 4, Activity = 5 };
PoolGroup GroupOfStore(int32_t storeType);
const proto::shop::Gacha& GroupIn(const proto::shop::ShopInfo& shop, PoolGroup group);
proto::shop::Gacha& GroupIn(proto::shop::ShopInfo& shop, PoolGroup group);
const proto::shop::GachaUnit* FindPool(const proto::shop::ShopInfo& shop, const DRShop& row);  // may be null

// The levels of a BoxPrivilegeType, from level 1 on.
const std::vector<const DRBoxPrivilege*>& GetBoxPrivilegeList(int32_t type);

bool Accepts(const DRShop& row, Const::TableDefine::CurrencyType currency);
int32_t CurrencyOf(const DRShop& row);  // the item id of diamonds or gold; 0 when it takes neither

struct DrawCost {
  int32_t item = 0, amount = 0;  // item 0: the row names no price
  bool tickets = false;
  IntMap Price() const { return {{item, amount}}; }
};
// Tickets when the player has all that are needed or the pool takes nothing else; otherwise diamonds or gold.
// `pool` may be null.
DrawCost DrawPrice(const DRShop& row, int32_t count, const proto::shop::GachaUnit* pool,
                   const std::function<int64_t(int32_t item)>& owned);
// Of ten draws, off the price that they have at the moment; tickets do not count.
DrawCost DiscountPrice(const DRShop& row, const proto::shop::GachaUnit* pool, double discount);
// How often the daily discount can still be rolled again: not at all once its draws are used up.
int32_t RerollsLeft(const DRRandomGacha& row, const proto::shop::RandomGachaData& slot);

int32_t DrawsLeftToday(const DRShop& row, const proto::shop::GachaUnit* pool, int64_t now);
int32_t DrawsToGuarantee(const proto::shop::GachaUnit* pool, int32_t threshold);
bool IsLimitedEdition(const proto::shop::GachaUnit* pool, int64_t now);  // it has an end, which lies ahead

// The place of a supply box among the rows of its store type, from 1.
int32_t BoxIndex(const DRShop& row);
// When a normal supply box can next be opened for a video, in Unix seconds.
int64_t FreeOpenAt(const DRShop& row, const proto::shop::GachaUnit* pool,
                   const proto::activity::AdvertisementTotal& videos);
