#pragma once
// The daily discount: ten draws from a pool that the server picks each day, at a discount that it rolls. The
// player may pay to roll both again. Each offer is a slot, known by its DRRandomGacha id.
#include "data/shop/shop.h"

namespace proto::shop {
class RandomGachaData;
class RandomGachaInfoRes;
}  // namespace proto::shop

class DiscountDraws : public Feature {
 public:
  Held<proto::shop::RandomGachaInfoRes> DailyDiscountInfo;

  struct Slot {
    int32_t id = 0;
    Shared<const proto::shop::RandomGachaData> gacha;  // null: no slot is open
  };
  Slot GetOpenRandomGacha() const;  // the last one that is open now

  // False or null after a failure, which the player has been told.
  Task<bool> InitDailyDiscountInfo(bool overlay = true);
  Task<bool> RandomDailyDiscountInfo(int32_t id);
  Task<DrawAnswer> RpcRandomGacha(int32_t id);  // only the rewards of the answer are set
};
