/*
 * Works out which shop rows are shown, what they cost and how many claims are left. A limit comes
 * from the table, free slots and gold add the extra times of a privilege, and the uses on record
 * are taken off. Both ClaimsOf functions leave that last step to Remaining.
 */
#include "data/shop/daily_goods.h"

#include "data/offers/ad_totals.h"
#include "data/shop/draw_rules.h"
#include "framework/constants.h"
#include "shop.pb.h"
#include "tables/pass_tables.h"
#include "tables/shop_tables.h"
#include "util/collections.h"
#include "util/table.h"
#include "util/time_help.h"

using Const::TableDefine::CurrencyType;
using Const::TableDefine::ShopRspType;
using proto::activity::AdvertisementTotal;

namespace {

// Plain claims are used up first. Limit 5, plain 2 and 1 used leave {1, 3}; with 3 used it is {0,
// 2}.
Claims Remaining(int32_t limit, int32_t plain, int32_t used) {
  const int32_t plainLeft = std::max(0, std::min(plain, limit) - used);
  return {plainLeft, std::max(0, limit - used) - plainLeft};
}

}  // namespace

std::vector<const DRShop*> ShownRows(Const::TableDefine::StoreType type) {
  std::vector<const DRShop*> rows = Utils::Table::Group(&DRShop::Type, int32_t(type));
  std::erase_if(rows, [](const DRShop* row) { return row->IsShow != 1; });
  Utils::Collections::StableSort(rows, &DRShop::Sort);
  return rows;
}

IntMap PriceOfRow(const DRShop& row) {
  return {{CurrencyOf(row) == Const::GoldID ? Const::GoldID : Const::DiamondID, int32_t(row.Price)}};
}

int32_t DailyPrice(const proto::shop::DailyShopItem& goods) {
  return Discounted(goods.price(), goods.discount());
}

// 0 stands for free, and ClaimsOf relies on it to tell free slots from paid ones.
int32_t CurrencyOf(const DRDailyShop& slot) {
  if (CurrencyType(slot.Type) == CurrencyType::Free) return 0;
  return CurrencyType(slot.Type) == CurrencyType::Gold ? Const::GoldID : Const::DiamondID;
}

Claims ClaimsOf(const proto::shop::DailyShopItem& goods, const AdvertisementTotal& videos) {
  const auto slot = Utils::Table::Load<DRDailyShop>(goods.shop_id());
  if (!slot) return {};
  // In a paid slot every chance is plain, so the second number is 0.
  if (CurrencyOf(*slot) != 0) return Remaining(slot->Chance, slot->Chance, goods.buy_count());
  const bool privileged = slot->Position == 1 && ShopRspType(slot->ShopType) == ShopRspType::EquipShopType;
  const int32_t extra = privileged ? GetFreeTimes(videos, ActorAttribute::ShopFreeDiamondCount) : 0;
  // NoAd means that the slot has no plain claim of its own.
  return Remaining(slot->Chance + extra, extra + (slot->NoAd ? 0 : 1), goods.buy_count());
}

Claims ClaimsOf(const DRShop& gold, const proto::shop::ShopInfo& shop, const AdvertisementTotal& videos,
                int64_t now) {
  using namespace Utils::TimeHelp;
  if (!Accepts(gold, CurrencyType::Free)) return {};
  const auto& record = shop.daily_shop_gold();
  const int32_t* counted = Find(record.free_counts(), gold.Id);
  // A count from before today's start is stale and reads as 0.
  const int32_t used = counted && record.reset_time() >= PeriodStart(Period::day, now) ? *counted : 0;
  const auto extra = GetFreeTimes(videos, ActorAttribute::ShopFreeGoldCount);
  // A row with Num 0 still grants one claim; the extra times raise both the limit and its plain
  // share.
  return Remaining(std::max(gold.Num, 1) + extra, extra + 1, used);
}
