#pragma once
// Offers of the table Award, such as the first purchase: which product buys one, and how far the player is.
#include "util/shared.h"
#include "util/table.h"

struct DRAward;
struct DRShop;
namespace proto::user {
class Goods;
}

namespace Utils::Game {

enum class eRechargeState { NoBuy, BuyNoFinal, BuyAndFinal };

Row<DRShop> GetShopForArward(int32_t rewardId);  // null, with an error in the log, when nothing buys it
Shared<const proto::user::Goods> GetRechargeServerData(int32_t rewardId);  // null: never bought
eRechargeState GetTotalRechargeState(int32_t rewardId);
bool HasDayToCollect(int32_t rewardId);  // one that was paid for has come

std::vector<IntMap> RewardsByDay(const DRAward& pack);  // one day, or three
std::vector<Row<DRAward>> FirstPurchaseAwards();        // those offered to this player's A/B group
Row<DRAward> FirstUnfinishedAward();                    // of those; null when all are finished

}  // namespace Utils::Game
