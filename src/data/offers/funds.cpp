/*
 * Works out what each fund step pays at a given level and sends claims and purchases to the
 * server. The record maps a shop id to its tier, and each tier lists the steps already claimed on
 * it. A single claim or purchase replaces one tier, claiming a whole fund replaces the record, and
 * a change of the record reports to analytics whether a paid tier is owned.
 */
#include "data/offers/funds.h"

#include "data/core/ask.h"
#include "data/offers/pass_rules.h"
#include "data/player/wallet.h"
#include "platform/analytics.h"
#include "tables/gift_pack_tables.h"
#include "user.pb.h"
#include "util/contains.h"
#include "util/table.h"

using proto::user::UserFrunds;

int32_t FundShopId(const DRFund& step, int32_t gear) {
  // Gear 0 is free, 1 and 2 are paid; at() throws for any other.
  return std::array{step.FreeShopId, step.T1ShopId, step.T2ShopId}.at(gear);
}

bool OwnsFundGear(const UserFrunds& funds, const DRFund& step, int32_t gear) {
  return gear == 0 || Find(funds.user_frunds(), FundShopId(step, gear));
}

ClaimState FundState(const UserFrunds& funds, const DRFund& step, int32_t gear, int32_t level) {
  // Claimed is tested first and so holds whatever the level. An unclaimed step that requires level
  // 10 is Claimable at level 12 if the gear is owned, otherwise Open.
  const auto* tier = Find(funds.user_frunds(), FundShopId(step, gear));
  if (tier && Contains(tier->get_rewards(), step.Id)) return ClaimState::Claimed;
  return level >= step.require && OwnsFundGear(funds, step, gear) ? ClaimState::Claimable : ClaimState::Open;
}

void Funds::Start() { UserFrundsInfo.Changed.Add(this, &Funds::CheckUserFrundsEvent); }

bool Funds::GetFundResult(const DRFund& step) const {
  for (int32_t gear = 0; gear < kPassGears; ++gear)
    if (FundState(*UserFrundsInfo, step, gear, Global<Wallet>()->level) == ClaimState::Claimable) return true;
  return false;
}

bool Funds::OpenFrunds() const {
  // Gear 0 counts as owned by everyone, and a claim can enter a free tier in the map, so only
  // gears 1 and 2 prove a purchase.
  return !UserFrundsInfo->user_frunds().empty() &&
         std::ranges::any_of(Utils::Table::LoadAll<DRFund>(), [this](const DRFund& step) {
           return OwnsFundGear(*UserFrundsInfo, step, 1) || OwnsFundGear(*UserFrundsInfo, step, 2);
         });
}

void Funds::CheckUserFrundsEvent() {
  ChannelLogic::SetShuShuUserProperties("current_pass", OpenFrunds() ? "True" : "False", "user_set");
}

Task<bool> Funds::RpcReceiveUserFrunds(int32_t step, int32_t shop) {
  proto::user::GetFrund request;
  request.set_award_id(step);
  request.set_shop_id(shop);
  return AskTier({"rpc_frund_award", request, true}, shop);
}

Task<bool> Funds::PrcBuyUserFrunds(int32_t shop) { return AskTier({"rpc_frund_buy", shop, true}, shop); }

Task<bool> Funds::AskTier(Call call, int32_t shop) {
  const auto tier = co_await Ask<proto::user::UserFrund>(call);
  // The answer holds this tier alone, so the others stay as they are; a failed call changes
  // nothing.
  if (tier) UserFrundsInfo.Change([&](auto& funds) { (*funds.mutable_user_frunds())[shop] = *tier; });
  co_return tier.has_value();
}

Task<bool> Funds::RpcNewReceiveUserFrunds(int32_t type) {
  const auto funds = co_await Ask<UserFrunds>({"rpc_onekey_frund_award", type, true});
  if (funds) UserFrundsInfo.Store(*funds);
  co_return funds.has_value();
}
