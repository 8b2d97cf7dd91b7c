/*
 * Links award packs to their shop items and the player's purchases, to tell whether a pack is
 * bought and has days left. An award id leads through BTestShopId to the shop row and from there
 * to the goods record, whose buycount is compared with the number of reward days.
 */
#include "data/offers/award_offers.h"

#include "data/offers/recharge_rewards.h"
#include "tables/pass_tables.h"
#include "tables/shop_tables.h"
#include "user.pb.h"
#include "util/time_help.h"

namespace Utils::Game {

Row<DRShop> GetShopForArward(int32_t rewardId) {
  const auto award = Table::Load<DRAward>(rewardId);
  if (award && award->BTestShopId != 0) return Table::Load<DRShop>(award->BTestShopId);
  LogError("rewardId " + std::to_string(rewardId) + "： 不存在对应的shop表");
  return {};
}

Shared<const proto::user::Goods> GetRechargeServerData(int32_t rewardId) {
  const auto shop = GetShopForArward(rewardId);
  const auto& bought = Global<RechargeRewards>().BuyGoodInfo;
  return shop ? bought.Part(Find(bought->good(), shop->Id)) : nullptr;
}

eRechargeState GetTotalRechargeState(int32_t rewardId) {
  const auto goods = GetRechargeServerData(rewardId);
  if (!goods || goods->buycount() < 1) return eRechargeState::NoBuy;
  // A one-day pack is final at a buycount of 1; a three-day pack is BuyNoFinal at 1 and 2 and
  // final at 3. The award row exists here, since the goods were found through it.
  const auto days = std::ssize(RewardsByDay(*Table::Load<DRAward>(rewardId)));
  return goods->buycount() >= days ? eRechargeState::BuyAndFinal : eRechargeState::BuyNoFinal;
}

bool HasDayToCollect(int32_t rewardId) {
  // BuyNoFinal implies a goods record, so the second look-up can be dereferenced.
  return GetTotalRechargeState(rewardId) == eRechargeState::BuyNoFinal &&
         TimeHelp::CurTime() >= GetRechargeServerData(rewardId)->time();
}

std::vector<IntMap> RewardsByDay(const DRAward& pack) {
  if (pack.Type == 0) return {pack.Content};
  return {pack.Content, pack.Day2Content, pack.Day3Content};
}

std::vector<Row<DRAward>> FirstPurchaseAwards() {
  constexpr int32_t kFirst = 4, kLast = 6;  // group B begins with the second
  std::vector<Row<DRAward>> packs;
  for (int32_t id = kFirst + (Table::GetAbTest() == 1 ? 1 : 0); id <= kLast; ++id)
    if (const auto pack = Table::Load<DRAward>(id); pack && pack->BTestShopId != 0) packs.push_back(pack);
  return packs;
}

// Goes by ascending id; a pack that has not been bought counts as unfinished too.
Row<DRAward> FirstUnfinishedAward() {
  for (const auto& pack : FirstPurchaseAwards())
    if (GetTotalRechargeState(pack->Id) != eRechargeState::BuyAndFinal) return pack;
  return {};
}

}  // namespace Utils::Game
