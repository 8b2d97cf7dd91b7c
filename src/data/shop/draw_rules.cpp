/*
 * Works out the state and price of draws from a shop row, the stored pool and the time, without
 * changing anything itself. A row's store type leads to its pool group, and the row id to the pool
 * within it; many rules take that pool and treat null as a pool that has not been used. Prices try
 * tickets first, then diamonds, then gold. The caller passes in the time and the way to count
 * owned items, so the rules depend on no player state of their own.
 */
#include "data/shop/draw_rules.h"

#include <cmath>

#include "consts.pb.h"
#include "data/offers/ad_totals.h"
#include "framework/constants.h"
#include "shop.pb.h"
#include "tables/pass_tables.h"
#include "tables/shop_tables.h"
#include "util/contains.h"
#include "util/table.h"
#include "util/time_help.h"

using namespace proto::shop;
using Const::TableDefine::CurrencyType;
using Const::TableDefine::StoreType;

namespace {

// In the order of PoolGroup.
constexpr struct {
  // Each entry pairs the reading and the writing accessor of one group, so both forms of GroupIn
  // share this table. PoolGroup starts at 1, hence the index of group minus 1; a new group must be
  // added at the matching place.
  const Gacha& (ShopInfo::*read)() const;
  Gacha* (ShopInfo::*write)();
} kGroups[] = {
    {&ShopInfo::equip_gacha, &ShopInfo::mutable_equip_gacha},
    {&ShopInfo::chip_gacha, &ShopInfo::mutable_chip_gacha},
    {&ShopInfo::role_gacha, &ShopInfo::mutable_role_gacha},
    {&ShopInfo::pet_gacha, &ShopInfo::mutable_pet_gacha},
    {&ShopInfo::activity_gacha, &ShopInfo::mutable_activity_gacha},
};

// By BoxIndex: the hours between two free opens, and the video privilege that shortens them.
constexpr struct {
  // The key of the table constant that holds the hours, not the hours themselves.
  int32_t hours;
  ActorAttribute shortened;
} kFreeOpens[] = {
    {proto::consts::SupplyBoxAdTime, ActorAttribute::DemonTreasureADTime},
    {proto::consts::LargeBoxAdOpenCdTime, ActorAttribute::DemonKingCollectionADTime},
};

// Ignores the noise of binary fractions: 900 × 0.8 is 720, not 721.
int32_t RoundUp(double price) { return int32_t(std::ceil(price - 1e-3)); }

// The first ten that are paid for without tickets may have a price of their own.
int32_t PriceOfTen(const DRShop& row, const GachaUnit* pool) {
  // The first price wins over TenTimesPrice as long as the first paid ten are still to come.
  // Without either, ten draws cost ten times the single price.
  if (pool && !pool->first_ten_box() && pool->first_price() > 0) return pool->first_price();
  return row.TenTimesPrice > 0 ? row.TenTimesPrice : RoundUp(double(row.Price) * kTenDraw);
}

}  // namespace

// Any store type not named here belongs to the activity group, so a new type with a group of its
// own needs a case.
PoolGroup GroupOfStore(int32_t storeType) {
  switch (StoreType(storeType)) {
    case StoreType::TimelessSupplyBox:
    case StoreType::NormalSupplyBox:
      return PoolGroup::Equip;
    case StoreType::SpecialRecruit:
      return PoolGroup::Chip;
    case StoreType::RoleRecruit:
      return PoolGroup::Role;
    case StoreType::PetChip:
      return PoolGroup::Pet;
    default:
      return PoolGroup::Activity;
  }
}

const Gacha& GroupIn(const ShopInfo& shop, PoolGroup group) { return (shop.*kGroups[int(group) - 1].read)(); }

Gacha& GroupIn(ShopInfo& shop, PoolGroup group) { return *(shop.*kGroups[int(group) - 1].write)(); }

const GachaUnit* FindPool(const ShopInfo& shop, const DRShop& row) {
  return Find(GroupIn(shop, GroupOfStore(row.Type)).gachas(), row.Id);
}

const std::vector<const DRBoxPrivilege*>& GetBoxPrivilegeList(int32_t type) {
  return Utils::Table::Group(&DRBoxPrivilege::Type, type);
}

bool Accepts(const DRShop& row, CurrencyType currency) {
  return Contains(row.CurrencyType, int32_t(currency));
}

int32_t CurrencyOf(const DRShop& row) {
  if (Accepts(row, CurrencyType::Diamond)) return Const::DiamondID;
  return Accepts(row, CurrencyType::Gold) ? Const::GoldID : 0;
}

// Takes the first ticket kind, in the order of the row, that covers the whole count: with one
// ticket per draw and 9 owned, ten draws fall through to diamonds or gold. If the row accepts
// neither, the last ticket kind tried is returned although the player is short of it, so a result
// with tickets set does not mean that it can be paid.
DrawCost DrawPrice(const DRShop& row, int32_t count, const GachaUnit* pool,
                   const std::function<int64_t(int32_t)>& owned) {
  DrawCost tickets;
  if (Accepts(row, CurrencyType::Item)) {
    for (auto& [ticket, each] : row.ItemId) {
      tickets = {ticket, each * count, true};
      if (owned(ticket) >= tickets.amount) return tickets;
    }
  }
  const int32_t currency = CurrencyOf(row);
  if (currency == 0) return tickets;
  // Special prices exist for exactly ten draws; any other count pays the single price times the
  // count.
  if (count != kTenDraw) return {currency, RoundUp(double(row.Price) * count)};
  return {currency, PriceOfTen(row, pool)};
}

// A ten-draw price of 2700 at a discount of 0.9 gives 2430.
DrawCost DiscountPrice(const DRShop& row, const GachaUnit* pool, double discount) {
  return {CurrencyOf(row), RoundUp(PriceOfTen(row, pool) * discount)};
}

int32_t RerollsLeft(const DRRandomGacha& row, const RandomGachaData& slot) {
  const bool drawsLeft = slot.unit().daily_count() < row.GachaTimes;
  return drawsLeft ? std::max(0, row.RefreshTimes - slot.refresh_times()) : 0;
}

int32_t DrawsLeftToday(const DRShop& row, const GachaUnit* pool, int64_t now) {
  using namespace Utils::TimeHelp;
  // The stored count is valid only if it was reset today. With a limit of 50 and 20 draws counted,
  // 30 are left today, but 50 if the reset dates from yesterday.
  const bool today = pool && pool->reset_time() >= PeriodStart(Period::day, now);
  return std::max(0, row.Num - (today ? pool->daily_count() : 0));
}

// With a threshold of 60 and 45 draws counted, 15 remain. Without a pool or a count for this
// threshold, the full threshold remains.
int32_t DrawsToGuarantee(const GachaUnit* pool, int32_t threshold) {
  const int32_t* drawn = pool ? Find(pool->buy_counts(), threshold) : nullptr;
  return threshold - (drawn ? *drawn : 0);
}

bool IsLimitedEdition(const GachaUnit* pool, int64_t now) { return pool && pool->end_time() > now; }

// Compares addresses, so the row must be the table's own and not a copy. A row that is not found
// gets a place after the last one.
int32_t BoxIndex(const DRShop& row) {
  const auto& boxes = Utils::Table::Group(&DRShop::Type, row.Type);
  return int32_t(std::ranges::find(boxes, &row) - boxes.begin()) + 1;
}

int64_t FreeOpenAt(const DRShop& row, const GachaUnit* pool,
                   const proto::activity::AdvertisementTotal& videos) {
  // Nothing has been opened yet, so the box is free at once.
  if (!pool) return 0;
  const auto place = size_t(BoxIndex(row) - 1);
  if (place >= std::size(kFreeOpens)) return pool->free_time();
  const auto [hours, shortened] = kFreeOpens[place];
  // The privilege takes whole hours off the wait: 24 hours less 4 puts the next open 20 hours
  // after free_time. A privilege larger than the wait makes it 0, not negative.
  const int32_t wait = Const::GetTableConst(hours) - GetFreeTimes(videos, shortened);
  return pool->free_time() + std::max(wait, 0) * Utils::TimeHelp::hour;
}
