// Funds: selling their paid tiers and paying out the steps that the player's level has reached.
#include "data/offers/funds.h"

#include "data/offers/pass_rules.h"
#include "localserver/checks.h"
#include "localserver/records.h"
#include "localserver/wallet.h"
#include "tables/gift_pack_tables.h"
#include "tables/shop_tables.h"
#include "user.pb.h"
#include "util/goods.h"

namespace localserver {
namespace {

using proto::user::UserFrunds;

// Marks a reward as claimed and adds it to `due`, if it can be claimed.
void Collect(CallContext& call, const DRFund& step, int32_t gear, IntMap& due) {
  // Steps that cannot be claimed are passed over silently, so callers may offer any step and gear
  // and look at due afterwards.
  auto& funds = call.player.Change<UserFrunds>();
  if (FundState(funds, step, gear, PlayerLevel(call)) != ClaimState::Claimable) return;
  (*funds.mutable_user_frunds())[FundShopId(step, gear)].add_get_rewards(step.Id);
  AddGoods(due, PresentsOf(step, gear));
}

void Pay(CallContext& call, const IntMap& due) {
  // Nothing collected means that no offered step was claimable, whatever the cause, so one error
  // covers all cases.
  Require(!due.empty(), errors::NoRewardFind);
  GrantAward(call, due, "Fund");
}

std::string ClaimOne(CallContext& call) {
  const auto request = call.Read<proto::user::GetFrund>();
  const DRFund& step = RowOf<DRFund>(request.award_id());
  IntMap due;
  // The request names a shop product instead of a gear. If the product does not belong to this
  // step, no gear matches, due stays empty and Pay refuses.
  for (int32_t gear = 0; gear < kPassGears; ++gear)
    if (FundShopId(step, gear) == request.shop_id()) Collect(call, step, gear, due);
  Pay(call, due);
  // The entry must exist here: Pay lets through only a filled due, and Collect fills it after
  // writing to the entry of this same product.
  return ToJson(*Find(call.player.Get<UserFrunds>().user_frunds(), request.shop_id()));
}

std::string ClaimAll(CallContext& call) {
  IntMap due;
  // The payload is a fund's Type. Rewards of all its steps and gears are added up and granted in
  // one go.
  for (const DRFund* step : Utils::Table::Group(&DRFund::Type, PayloadNumber(call)))
    for (int32_t gear = 0; gear < kPassGears; ++gear) Collect(call, *step, gear, due);
  Pay(call, due);
  return Record<UserFrunds>(call);
}

bool Sell(CallContext& call, const DRShop& row) {
  const auto sells = [&](const DRFund& step) { return step.T1ShopId == row.Id || step.T2ShopId == row.Id; };
  if (!Utils::Table::FindItem<DRFund>(sells)) return false;
  auto& funds = call.player.Change<UserFrunds>();
  // The entry is stored under the product's id, so its mere presence means bought, and one
  // purchase serves all steps that share the product.
  Require(!Find(funds.user_frunds(), row.Id), errors::AlreadyBought);
  (*funds.mutable_user_frunds())[row.Id].set_buy_time(call.now);
  return true;
}

// Unlocks a paid tier without money, so it is for developers only.
std::string UnlockTier(CallContext& call) {
  RequireDeveloper();
  const DRShop& row = RowOf<DRShop>(PayloadNumber(call));
  // Sell returns false for a product that belongs to no fund, which is refused here; after a
  // success the entry read below is sure to exist.
  Require(Sell(call, row));
  return ToJson(*Find(call.player.Get<UserFrunds>().user_frunds(), row.Id));
}

constexpr CallRow kCalls[] = {
    {"rpc_frund_buy", UnlockTier}, {"rpc_frund_award", ClaimOne}, {"rpc_onekey_frund_award", ClaimAll}};
constexpr CallRow kAfterPurchase[] = {{"UserFrunds", Record<UserFrunds>}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .sell = Sell, .after_purchase = kAfterPurchase);

}  // namespace localserver
