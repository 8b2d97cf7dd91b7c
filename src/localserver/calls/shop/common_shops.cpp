// Shops whose goods are rows of ActivityGoods: those of activities, the common shop and the guild's. Limits
// start again with the shop's RefreshType, and with each run of its activity.
#include "data/shop/daily_goods.h"
#include "data/shop/exchange_shops.h"
#include "engine/core/text.h"
#include "localserver/calls/guild/guild_state.h"
#include "localserver/checks.h"
#include "localserver/limits.h"
#include "localserver/schedule.h"
#include "localserver/wallet.h"
#include "shop.pb.h"
#include "tables/activity_shop_tables.h"
#include "util/time_help.h"

namespace localserver {
namespace {

using namespace proto::shop;

constexpr int32_t kGuildLevelCondition = 4;  // a key of ActivityGoods.Unlock

// Both maps are keyed by shop and belong together: the counts of a shop mean nothing without the
// start of their period.
struct CommonShops {
  engine::OrderedMap<int32_t, int64_t> since;  // shop → start of the period that is counted
  engine::OrderedMap<int32_t, IntMap> bought;  // shop → goods → times
  DESCRIBE(since, bought)
};

// The time in which the present limits count; its end is 0 when they never start again.
Window CountedTime(CallContext& call, const DRActivityShop& shop) {
  Window time;
  // The common shop and the guild's are open at all times and keep the empty window. Any other
  // shop must have a running activity, so this also refuses purchases once the run is over.
  if (shop.Id != kCommonShopId && shop.Id != kGuildCommonShopId) {
    const auto run = ActivityWindow(call, Const::TableDefine::FestivalActivityType::Shop, shop.Id);
    Require(run.has_value(), errors::OutDate);
    time = *run;
  }
  const auto period = Period(shop.RefreshType);
  // With any other refresh type the limits last for the whole run, or forever in the two permanent
  // shops.
  if (period != Period::day && period != Period::week && period != Period::month) return time;
  const int64_t end = Utils::TimeHelp::PeriodEnd(period, call.now);
  // The counted time is the overlap of run and period. A run from 500 to 900 with a day from 400
  // to 800 gives 500 to 800. A run end of 0 means no end, so the period's end is taken alone.
  return {std::max(time.begin, Utils::TimeHelp::PeriodStart(period, call.now)),
          time.end > 0 ? std::min(time.end, end) : end};
}

// Clears the counts lazily, at the first look after a new period or run has begun. The reference
// points into the player's record, so raising a count through it is stored.
IntMap& Bought(CallContext& call, const DRActivityShop& shop) {
  const int64_t begin = CountedTime(call, shop).begin;
  auto& shops = call.player.Change<CommonShops>();
  // Only a later start clears the counts. If the clock is set back, the start is earlier than the
  // stored one and the purchases still count.
  if (shops.since[shop.Id] < begin) {
    shops.since.Set(shop.Id, begin);
    shops.bought.Set(shop.Id, {});
  }
  return shops.bought[shop.Id];
}

// The display and the purchase both take the price from here, so what is shown is what is charged.
int32_t PriceOf(const DRActivityGoods& goods) { return Discounted(goods.Price, goods.Discount); }

std::string Describe(CallContext& call, const DRActivityShop& shop) {
  CommonShopRes answer;
  CommonShopInfo& info = *answer.mutable_shopinfo();
  info.set_id(std::to_string(shop.Id));
  info.set_reset_time(CountedTime(call, shop).end);
  const IntMap& bought = Bought(call, shop);
  for (const DRActivityGoods* row : Utils::Table::Group(&DRActivityGoods::ShopID, shop.Id)) {
    CommonShopGoodsInfo& goods = (*info.mutable_goods())[std::to_string(row->Id)];
    goods.set_id(std::to_string(row->Id));
    goods.set_buy_times(bought.Get(row->Id));
    goods.set_discount(row->Discount);
    goods.set_price(PriceOf(*row));
    for (auto& [item, count] : row->Item) (*goods.mutable_items())[std::to_string(item)] = count;
  }
  return ToJson(answer);
}

std::string Buy(CallContext& call, const DRActivityGoods& goods, int32_t count) {
  const auto& shop = RowOf<DRActivityShop>(goods.ShopID, errors::ConfigError);
  // The shop's id comes from the goods row and not from the player, so a missing shop is an error
  // in the tables.
  if (shop.Id == kGuildCommonShopId)
    Require(OwnGuild(call).level() >= goods.Unlock.Get(kGuildLevelCondition), errors::LevelNotEnough);
  const IntMap price = Times({{goods.CoinId, PriceOf(goods)}}, count);
  int32_t& bought = Bought(call, shop)[goods.Id];
  // With a limit of 5 and 3 bought, 2 more pass and 3 do not. Subtracting on the right keeps a
  // huge count from overflowing, as adding it to the times bought could.
  Require(count <= goods.Lmt_Times - bought, errors::TimesMaxLimit);
  bought += count;
  Spend(call, price, "CommonShop");
  GrantAward(call, Times(goods.Item, count), "CommonShop");
  // Describes the shop after the count was raised, so the answer already shows the new number of
  // purchases.
  return Describe(call, shop);
}

std::string HandleCommonShop(CallContext& call) {
  const auto request = call.Read<CommonShopReq>();
  if (request.action() == COMMONSHOP_GET)
    return Describe(call, RowOf<DRActivityShop>(ParseNumber(request.extra())));
  // A purchase sends the goods row and the number of times, as in "1203,2"; a request to look
  // sends the shop's id alone.
  const auto parts = engine::Split(request.extra(), ',');
  Require(request.action() == COMMONSHOP_BUY && parts.size() == 2);
  return Buy(call, RowOf<DRActivityGoods>(ParseNumber(parts[0])), ParseNumber(parts[1]));
}

constexpr CallRow kCalls[] = {{"rpc_common_shop", HandleCommonShop}};

}  // namespace

SERVER_GROUP(.calls = kCalls);

}  // namespace localserver
