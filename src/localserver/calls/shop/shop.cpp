// The shop tab: daily goods, gold, diamond packs, chapter gifts and the ladder of video gifts.
#include "activity.pb.h"
#include "consts.pb.h"
#include "data/shop/daily_goods.h"
#include "data/shop/draw_rules.h"
#include "framework/constants.h"
#include "inventory.pb.h"
#include "localserver/calls/shop/pools.h"
#include "localserver/checks.h"
#include "localserver/functions.h"
#include "localserver/heroes.h"
#include "localserver/limits.h"
#include "localserver/records.h"
#include "localserver/schedule.h"
#include "localserver/store.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "shop.pb.h"
#include "tables/activity_tables.h"
#include "tables/equipment_tables.h"
#include "tables/item_tables.h"
#include "tables/pass_tables.h"
#include "tables/patterns.h"
#include "tables/rewarded_ad_tables.h"
#include "tables/shop_tables.h"
#include "task.pb.h"
#include "user.pb.h"
#include "util/contains.h"
#include "util/random.h"

namespace localserver {
namespace {

using namespace proto::shop;
using Const::TableDefine::AdResType;
using Const::TableDefine::CurrencyType;
using Const::TableDefine::ShopRspType;
using Const::TableDefine::StoreType;
using proto::activity::AdvertisementTotal;

// Answers the shop calls and hands out what the store has sold. The handlers for daily goods and
// gold first run UpdateShop, which renews pools, shelves and day counts in the player's ShopInfo,
// so that the steps after it work on today's state. They then check limits, take the price and
// grant the goods, and answer from the same record. Sell is shared: BuyPack calls it after
// charging diamonds or gold, and SERVER_GROUP registers it as the sell hook. Renew repeats the
// update on a new day or after a main level and pushes the record.
struct DiscountOdds {
  int32_t tenths, weight;
};
// The weights add up to 100, so each reads as a percentage: 45 draws in 100 give 10 tenths, 5 in
// 100 give 5 tenths.
constexpr DiscountOdds kDiscounts[] = {{10, 45}, {9, 20}, {8, 18}, {7, 12}, {5, 5}};

// UpdateShop walks this list, so a type added here also needs its branch in DailyShopOf, or every
// update is refused.
constexpr ShopRspType kDailyShops[] = {ShopRspType::EquipShopType, ShopRspType::PetShopType,
                                       ShopRspType::ChipShopType};

// The first diamond pack of each size in a month counts twice.
Counter DoubledPack(const DRShop& pack) { return {"DoubledDiamonds", pack.Id, Period::month}; }

int32_t LevelReached(CallContext& call) { return call.player.Get<proto::user::LevelInfo>().level_now(); }

DailyShop& DailyShopOf(CallContext& call, ShopRspType type) {
  ShopInfo& shop = call.player.Change<ShopInfo>();
  if (type == ShopRspType::PetShopType) return *shop.mutable_pet_daily_shop();
  if (type == ShopRspType::ChipShopType) return *shop.mutable_chip_daily_shop();
  // The type may be cast straight from a request, so a value outside the three daily shops has to
  // be refused here.
  Require(type == ShopRspType::EquipShopType);
  return *shop.mutable_daily_shop();
}

// Whether he wears a better piece in the same place.
bool IsOutclassed(CallContext& call, const DREquipment& piece) {
  const auto& owned = call.player.Get<Pieces<proto::inventory::InventoryEquip>>().all;
  return std::ranges::any_of(owned, [&](const auto& entry) {
    // A worn piece without a table row is passed over. The quality must be strictly higher, so a
    // piece of equal quality does not keep the goods off the shelf.
    const auto row = Utils::Table::Load<DREquipment>(entry.second.cid());
    return entry.second.use() != 0 && row && row->Part == piece.Part && row->Quality > piece.Quality;
  });
}

// Does the function take the goods and, if they are tickets, does one of their pools run? Would he wear a
// piece, and does he lack the hero of a keepsake?
bool IsOfUse(CallContext& call, const DRDailyShop& slot) {
  const auto goods = Utils::Table::Load<DRShop>(slot.Id);
  // An Unlock of 0 sets no condition. Because a slot without a Shop row is dropped here,
  // FillShelves can dereference the row of each candidate unchecked.
  if (!goods || (slot.Unlock > 0 && !TakesMaterials(call, Const::TableDefine::Function(slot.Unlock))))
    return false;
  const auto item = Utils::Table::Load<DRItem>(goods->Content);
  if (item && item->RoleId > 0 && FindHero(call, item->RoleId)) return false;
  const auto piece = Utils::Table::Load<DREquipment>(goods->Content);
  if (piece && IsOutclassed(call, *piece)) return false;
  const auto takesIt = [&](const DRShop& pool) { return pool.ItemId.Has(goods->Content); };
  const auto runs = [&](const DRShop& pool) {
    return takesIt(pool) && FindPool(call.player.Get<ShopInfo>(), pool);
  };
  const auto& rows = Utils::Table::LoadAll<DRShop>();
  // Goods that no pool takes pass at once. Tickets need one running pool: if two pools take them
  // and one has closed, they are still offered.
  return std::ranges::none_of(rows, takesIt) || std::ranges::any_of(rows, runs);
}

// Each position that is empty, or holds what an update has removed or moved, gets one of the DailyShop rows
// that are of use; without any it is cleared. Goods and price are in the Shop row of the same id.
void FillShelves(CallContext& call, ShopRspType type) {
  std::map<int32_t, std::vector<const DRDailyShop*>> candidates;
  for (const DRDailyShop* slot : Utils::Table::Group(&DRDailyShop::ShopType, int32_t(type)))
    if (IsOfUse(call, *slot)) candidates[slot->Position].push_back(slot);

  auto& items = *DailyShopOf(call, type).mutable_shop_items();
  // Here erase returns the iterator after the removed entry, so both branches advance the loop by
  // one.
  for (auto item = items.begin(); item != items.end();)
    item = candidates.contains(item->first) ? std::next(item) : items.erase(item);
  for (auto& [position, rows] : candidates) {
    DailyShopItem& item = items[position];
    const auto held = Utils::Table::Load<DRDailyShop>(item.shop_id());
    // Goods that still belong to this position stay, with their price, discount and buy count,
    // even if they are no longer among the candidates. So repeated updates within a day do not
    // redraw a filled slot.
    if (held && held->Position == position && held->ShopType == int32_t(type)) continue;
    const DRDailyShop& slot = *Utils::RandomList(rows, call.random);
    const DRShop& goods = *Utils::Table::Load<DRShop>(slot.Id);
    // Without this the buy count and the rewards of the former goods would carry over, since the
    // new reward is only added to the map.
    item.Clear();
    item.set_shop_id(slot.Id);
    (*item.mutable_rewards())[std::to_string(goods.Content)] = goods.ShopNum;
    // Goods without a currency get no price and no discount; BuySlot skips the payment for them by
    // the same test.
    if (CurrencyOf(slot) == 0) continue;
    item.set_price(int32_t(goods.Price));
    item.set_discount(PickByWeight(call.random, kDiscounts, &DiscountOdds::weight)->tenths);
  }
}

// Brings the whole record up to now.
void UpdateShop(CallContext& call) {
  // The pools must come first: FillShelves asks which of them run, and outdated ones would offer
  // tickets for a pool that has closed.
  UpdatePools(call);
  for (ShopRspType type : kDailyShops) {
    DailyShop& daily = DailyShopOf(call, type);
    if (!InThisPeriod(call, Period::day, daily.reset_time())) {
      daily.set_reset_time(call.now);
      daily.set_refresh_times(Const::GetTableConst(proto::consts::DailyShopRefreshTimes));
      daily.clear_ad_gift();
      daily.clear_shop_items();
    }
    // This runs on every update and not just on a new day, because a pool or function that opens
    // or closes changes which positions have goods of use.
    FillShelves(call, type);
  }
  ShopInfo& shop = call.player.Change<ShopInfo>();
  if (!InThisPeriod(call, Period::day, shop.daily_shop_gold().reset_time())) {
    shop.clear_daily_shop_gold();
    shop.mutable_daily_shop_gold()->set_reset_time(call.now);
  }
  // Rewritten on each update from the monthly counters, so the flag turns back to true in a new
  // month without a reset of its own.
  for (const DRShop* pack : Utils::Table::Group(&DRShop::Type, int32_t(StoreType::Diamond)))
    (*shop.mutable_season_double())[std::to_string(pack->Id)] = TimesUsed(call, DoubledPack(*pack)) == 0;
}

// The id comes from the client, so a row of another type or one that is not on show is refused
// before its price or goods are used.
const DRShop& ShownRow(int32_t id, StoreType type) {
  const DRShop& row = RowOf<DRShop>(id);
  Require(StoreType(row.Type) == type && row.IsShow == 1, errors::IllegalShop);
  return row;
}

void BuyGold(CallContext& call, int32_t id, bool free) {
  const DRShop& row = ShownRow(id, StoreType::Gold);
  ShopInfo& shop = call.player.Change<ShopInfo>();
  // Free claims are used up first, even when the request does not ask for one. Gold is paid for
  // only when none is left.
  if (ClaimsOf(row, shop, call.player.Get<AdvertisementTotal>(), call.now).Left() > 0) {
    ++(*shop.mutable_daily_shop_gold()->mutable_free_counts())[id];
  } else {
    // He asked for a free claim, so he is refused instead of being charged.
    Require(!free, errors::TimesMaxLimit);
    Require(!Accepts(row, CurrencyType::Money) && row.Price >= 1, errors::IllegalShop);
    Spend(call, PriceOfRow(row), "ShopBuyGold");
  }
  GrantAward(call, {{Const::GoldID, PatrolGold(call, row.ShopNum)}}, "ShopBuyGold");
}

bool GoodsAreDoubled(CallContext& call) {
  constexpr auto kKind = Const::TableDefine::FestivalActivityType::DoubleShop;
  // One open activity is enough. Several at once do not add up, since BuySlot multiplies by 2 or
  // by 1.
  return std::ranges::any_of(Utils::Table::Group(&DRActivityList::Type, int32_t(kKind)), [&](auto* row) {
    return ActivityWindow(call, kKind, row->RelatId).has_value();
  });
}

// `shown` is the slot as the client displayed it, or null if the call does not send it. Without it
// only the change of day can reveal that the goods are different.
void BuySlot(CallContext& call, ShopRspType type, int32_t position, const DailyShopItem* shown = nullptr) {
  DailyShopItem* item = Find(*DailyShopOf(call, type).mutable_shop_items(), position);
  Require(item);
  Require(ClaimsOf(*item, call.player.Get<AdvertisementTotal>()).Left() > 0, errors::TimesMaxLimit);
  if (const int32_t currency = CurrencyOf(RowOf<DRDailyShop>(item->shop_id()))) {
    // The price is compared too, as a refresh can draw the same goods with another discount: shown
    // at 8 tenths and now at 10, the purchase is refused.
    const bool same =
        !shown || (shown->shop_id() == item->shop_id() && DailyPrice(*shown) == DailyPrice(*item));
    Require(!call.new_day && same, errors::OutDate);  // the slot that he has confirmed held other goods
    Spend(call, {{currency, DailyPrice(*item)}}, "ShopDaily");
  }
  item->set_buy_count(item->buy_count() + 1);
  IntMap goods;
  for (auto& [id, count] : InOrder(item->rewards())) goods.Set(ParseNumber(id), count);
  // An activity doubles the goods but not the price, which has been taken above.
  GrantAward(call, Times(goods, GoodsAreDoubled(call) ? 2 : 1), "ShopDaily");
  CountTasks(call, proto::task::DailyShopBuyCount, 1);
}

// Clearing the shelf also forgets the buy counts, so goods that were sold out can be drawn and
// bought again. The video gifts and the reset time stay.
void RefreshGoods(CallContext& call, ShopRspType type) {
  DailyShop& daily = DailyShopOf(call, type);
  Require(daily.refresh_times() > 0, errors::TimesMaxLimit);
  daily.set_refresh_times(daily.refresh_times() - 1);
  daily.clear_shop_items();
  FillShelves(call, type);
}

// The strip shows the reward itself.
void ClaimVideoGift(CallContext& call, int32_t id) {
  const DRAdResource& step = RowOf<DRAdResource>(id);
  Require(AdResType(step.Type) == AdResType::Role);
  // Nothing is noted in this case, so today's ladder still begins at its first step.
  if (call.new_day) {  // the video was for yesterday's list
    Grant(call, step.Reward, "ShopAdGift");
    return;
  }
  DailyShop& daily = DailyShopOf(call, ShopRspType::EquipShopType);
  AdShopGift& taken = (*daily.mutable_ad_gift())[std::to_string(step.Type)];
  // Checked before the order of steps, so that a repeated claim is told that it was received and
  // not that a step is missing.
  Require(!Contains(taken.reward(), id), errors::AlreadyRecieved);
  const auto& steps = Utils::Table::Group(&DRAdResource::Type, step.Type);
  // The number of steps taken is the index of the next one: after two claims only steps[2] passes.
  // The rows are compared by address, so both lookups must hand out the same object.
  const auto next = size_t(taken.reward_size());
  Require(next < steps.size() && steps[next] == &step, errors::PreNotFinish);
  Require(call.now >= taken.last_time(), errors::IsCoolingDown);
  taken.add_reward(id);
  // Despite its name last_time holds the moment at which the next step opens: a claim at 1000 with
  // a CD of 60 stores 1060.
  taken.set_last_time(call.now + step.CD);
  Grant(call, step.Reward, "ShopAdGift");
}

std::string HandleShop(CallContext& call) {
  const auto request = call.Read<ReqShop>();
  const auto type = ShopRspType(request.shop_type());
  UpdateShop(call);
  switch (request.action()) {
    case GET:
      break;
    case BUY_GOLD:
      BuyGold(call, ParseNumber(request.extra()), request.free());
      break;
    case BUY_ITEM:
      BuySlot(call, type, ParseNumber(request.extra()), request.has_slot() ? &request.slot() : nullptr);
      break;
    case REFRESH_TIEM:
      RefreshGoods(call, type);
      break;
    case ADGIFT:
      ClaimVideoGift(call, ParseNumber(request.extra()));
      break;
    default:
      throw Refusal(errors::BadInput);
  }
  RspShop answer;
  *answer.mutable_shop_info() = call.player.Get<ShopInfo>();
  *answer.mutable_user_info() = call.player.Get<proto::user::UserInfo>();  // it replaces the client's
  return ToJson(answer);
}

// Returns false for a type that is not sold here, and nothing is granted then.
bool Sell(CallContext& call, const DRShop& row) {
  switch (StoreType(row.Type)) {
    case StoreType::ChapterGift: {
      Require(row.IsShow == 1, errors::IllegalShop);
      // Only the first entry of LevelLimit counts; an empty list sets no limit.
      Require(row.LevelLimit.empty() || LevelReached(call) >= row.LevelLimit[0], errors::ChapterLock);
      ShopInfo& shop = call.player.Change<ShopInfo>();
      Require(!Contains(shop.shop_level_buys(), row.Id), errors::AlreadyBought);
      shop.add_shop_level_buys(row.Id);
      GrantAward(call, row.Content2, "ChapterGift");
      return true;
    }
    case StoreType::Diamond: {
      // Read before CountUse, which would otherwise make the first pack look like a second one. A
      // ShopNum of 60 gives 120 the first time in a month and 60 after that.
      const int32_t times = TimesUsed(call, DoubledPack(row)) == 0 ? 2 : 1;
      // An order from an earlier month can still be doubled, but it does not use up the doubling
      // of this month.
      if (InThisPeriod(call, Period::month, OrderTime(call))) CountUse(call, DoubledPack(row));
      GrantAward(call, Times({{row.Content, row.ShopNum}}, times), "BuyDiamonds");
      return true;
    }
    case StoreType::SecretCardPools:  // the summon hub's packs
      GrantAward(call, {{row.Content, row.ShopNum}}, "BlindBoxGift");
      return true;
    default:
      return false;
  }
}

// A pack that is priced in diamonds or gold. What costs money goes through the store, never through here.
template <StoreType type>
std::string BuyPack(CallContext& call) {
  const DRShop& row = ShownRow(PayloadNumber(call), type);
  Require(CurrencyOf(row) != 0 && !Accepts(row, CurrencyType::Money), errors::IllegalShop);
  Spend(call, PriceOfRow(row), "ShopBuy");
  // The result can be ignored: ShownRow has fixed the type, and kCalls uses this template just for
  // types that Sell handles.
  Sell(call, row);
  return "{}";
}

std::string BuyGoldAlone(CallContext& call) {
  UpdateShop(call);
  // Passing false means that he accepts to pay; a free claim that is left is still used first.
  BuyGold(call, PayloadNumber(call), false);
  return ToJson(call.player.Get<ShopInfo>().daily_shop_gold());
}

std::string ShowDailyShop(CallContext& call) {
  UpdateShop(call);
  return ToJson(call.player.Get<ShopInfo>().daily_shop());
}

std::string RefreshDailyShop(CallContext& call) {
  UpdateShop(call);
  RefreshGoods(call, ShopRspType::EquipShopType);
  // This updates a second time, which leaves the slots just drawn as they are.
  return ShowDailyShop(call);
}

std::string BuyInDailyShop(CallContext& call) {
  UpdateShop(call);
  BuySlot(call, ShopRspType::EquipShopType, PayloadNumber(call));
  return ShowDailyShop(call);
}

std::string CurrentShop(CallContext& call) {
  UpdateShop(call);
  return Record<ShopInfo>(call);
}

// A player who stays on over midnight, or gets further, sees the new goods and pools without asking.
void Renew(CallContext& call) {
  if (!call.player.welcomed) return;
  UpdateShop(call);
  PushRecord(call, proto::consts::ShopUpdate, call.player.Get<ShopInfo>());
}

void AfterLevel(CallContext& call, TaskProgressStep step) {
  // Passing a main level can open functions that IsOfUse asks for; other counted steps leave the
  // shop alone.
  if (step.what == proto::task::PassMainLevel) Renew(call);
}

constexpr CallRow kCalls[] = {
    {"rpc_shop", HandleShop},
    {"rpc_shop_level_buy", BuyPack<StoreType::ChapterGift>},
    {"rpc_shop_buy", BuyPack<StoreType::Diamond>},
    {"rpc_shop_daily_gold", BuyGoldAlone},
    {"rpc_daily_shop_info", ShowDailyShop},
    {"rpc_daily_shop_refresh", RefreshDailyShop},
    {"rpc_daily_shop_buy", BuyInDailyShop},
};
constexpr CallRow kAfterPurchase[] = {{"ShopInfo", CurrentShop}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .new_day = Renew, .count = AfterLevel, .sell = Sell,
             .after_purchase = kAfterPurchase);

}  // namespace localserver
