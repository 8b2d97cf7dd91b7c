// The void shop and the crystal shop. Each Monday every position gets one of its offers in the table
// VoidShop.
#include "engine/core/text.h"
#include "framework/constants.h"
#include "localserver/checks.h"
#include "localserver/limits.h"
#include "localserver/wallet.h"
#include "protocol/flat_json.h"
#include "shop.pb.h"
#include "tables/hero_tables.h"
#include "tables/item_tables.h"
#include "tables/patterns.h"
#include "tables/recharge_tables.h"
#include "util/time_help.h"

namespace localserver {
namespace {

using namespace proto::shop;

// Runs two weekly shops through one set of templates, told apart by a Kind that names the table
// type, the currency and the actions. Handle refuses a purchase if the stored offers have run out,
// lets CurrentShop draw new ones when the week is over, and then acts on them. Offers, prices and
// buy counts live in the player's shop message, which is also the answer. The exchange of
// keepsakes is an extra action of the crystal shop.
struct Kind {
  int32_t type;  // DRVoidShop::Type
  int32_t currency;
  ShopAction get, buy;
};
constexpr Kind kVoid{1, Const::VoidItemId, VACUITY_GET, VACUITY_BUY};
constexpr Kind kCrystal{2, Const::CrystalItemId, CRYSTAL_GET, CRYSTAL_BUY};

template <class Shop>
Shop& CurrentShop(CallContext& call, Kind kind) {
  Shop& shop = call.player.Change<Shop>();
  // The end of the week itself already belongs to the next one. A new record has a refresh time of
  // 0 and so is filled at once.
  if (call.now < shop.refresh_time()) return shop;
  // This also drops the buy counts, so the limits start again with the new offers.
  shop.Clear();
  shop.set_refresh_time(Utils::TimeHelp::PeriodEnd(Period::week, call.now));
  for (const DRVoidShop* row : Utils::Table::Group(&DRVoidShop::Type, kind.type)) {
    const auto* offer = PickByWeight(call.random, row->Items, [](auto& entry) { return entry.second; });
    Require(offer, errors::ConfigError);
    // An offer "7_5_30_2" sells 5 of item 7 for 30, at most 2 times a week.
    const auto parts = engine::Split(offer->first, '_');  // item, count, price, limit
    Require(parts.size() == 4, errors::ConfigError);
    // Positions must be unique within a type: a second row would add its item to the same slot and
    // overwrite price and limit.
    auto& slot = (*shop.mutable_list())[row->Position];
    (*slot.mutable_item())[std::string(parts[0])] = ParseNumber(parts[1]);
    slot.set_price(ParseNumber(parts[2]));
    slot.set_limit_times(ParseNumber(parts[3]));
  }
  return shop;
}

template <class Shop>
void Buy(CallContext& call, Shop& shop, Kind kind, const std::string& extra) {
  const TextMap request = ParseTexts(extra);
  const int32_t count = ParseNumber(request.Get("num"));
  auto* slot = Find(*shop.mutable_list(), ParseNumber(request.Get("pos")));
  Require(slot && count > 0);
  // Subtracting avoids the overflow that adding a huge count to buy_times could cause. With a
  // limit of 5 and 3 bought, 2 more pass and 3 are refused.
  Require(count <= slot->limit_times() - slot->buy_times(), errors::TimesMaxLimit);
  slot->set_buy_times(slot->buy_times() + count);
  Spend(call, Times({{kind.currency, slot->price()}}, count), "VoidShop");
  IntMap goods;
  for (auto& [id, amount] : InOrder(slot->item())) goods.Set(ParseNumber(id), amount);
  GrantAward(call, Times(goods, count), "VoidShop");
}

// Turns heroes' keepsakes into crystals, at each hero's ExchangeRate. `extra` lists "item id,count".
void ExchangeKeepsakes(CallContext& call, const std::string& extra) {
  StringList entries;
  try {
    engine::ReadRecord(extra, entries);
  } catch (const std::exception&) {
    throw Refusal(errors::BadInput);
  }
  IntMap crystals;
  for (const std::string& entry : entries) {
    const auto parts = engine::Split(entry, ',');
    Require(parts.size() == 2);
    const DRItem& keepsake = RowOf<DRItem>(ParseNumber(parts[0]));
    const int32_t count = ParseNumber(parts[1]);
    const DRRole& hero = RowOf<DRRole>(keepsake.RoleId);
    // A rate below 1 counts as 1: three keepsakes give 3 crystals at a rate of 0 and 30 at a rate
    // of 10.
    AddGoods(crystals, Times({{kCrystal.currency, std::max(hero.ExchangeRate, 1)}}, count));
    Spend(call, {{keepsake.Id, count}}, "CrystalExchange");
  }
  GrantAward(call, crystals, "CrystalExchange");
}

template <class Request, class Shop, class Answer, Kind kind>
std::string Handle(CallContext& call) {
  const auto request = call.Read<Request>();
  // Must be read before CurrentShop, which moves refresh_time on and so hides that the offers have
  // changed.
  const bool seen = call.now < call.player.Get<Shop>().refresh_time();
  Require(seen || request.action() != kind.buy, errors::OutDate);  // Monday has brought other goods
  Shop& shop = CurrentShop<Shop>(call, kind);
  if (request.action() == kind.buy)
    Buy(call, shop, kind, request.extra());
  else if (request.action() == CRYSTAL_CHANGE && kind.type == kCrystal.type)
    ExchangeKeepsakes(call, request.extra());
  else
    Require(request.action() == kind.get);
  Answer answer;
  *answer.mutable_shop() = shop;
  return ToJson(answer);
}

constexpr CallRow kCalls[] = {
    {"rpc_vacuity_shop", Handle<ReqVacuityShop, VacuityShop, RspVacuityShop, kVoid>},
    {"rpc_crystal_shop", Handle<ReqCrystalShop, CrystalShop, RspCrystalShop, kCrystal>},
};

}  // namespace

SERVER_GROUP(.calls = kCalls);

}  // namespace localserver
