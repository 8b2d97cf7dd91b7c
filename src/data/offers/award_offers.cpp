#include "data/offers/award_offers.h"

#include "data/offers/recharge_rewards.h"
#include "tables/pass_tables.h"
#include "tables/shop_tables.h"
#include "user.pb.h"

namespace Utils::Game {

Row<DRShop> GetShopForArward(int32_t rewardId) {
  const auto award = Table::Load<DRAward>(rewardId);
  if (award && award->BTestShopId != 0) return Table::Load<DRShop>(award->BTestShopId);
  LogError("rewardId " + std::to_string(rewardId) + "： 不存在对应的shop表");
  return {};
}

std::shared_ptr<const proto::user::Goods> GetRechargeServerData(int32_t rewardId) {
  const auto shop = GetShopForArward(rewardId);
  const auto& bought = Global<RechargeRewards>().BuyGoodInfo;
  return shop ? bought.Part(Find(bought->good(), shop->Id)) : nullptr;
}

eRechargeState GetTotalRechargeState(int32_t rewardId) {
  constexpr int32_t kDaysOfLongOffer = 3;
  const auto goods = GetRechargeServerData(rewardId);
  if (!goods || goods->buycount() < 1) return eRechargeState::NoBuy;
  const int32_t days = Table::Load<DRAward>(rewardId)->Type == 0 ? 1 : kDaysOfLongOffer;
  return goods->buycount() >= days ? eRechargeState::BuyAndFinal : eRechargeState::BuyNoFinal;
}

}  // namespace Utils::Game
