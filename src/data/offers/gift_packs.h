#pragma once
// Daily, weekly and monthly gift packs, and the ladder that counts those bought.
#include "data/core/held.h"
#include "data/player/milestone.h"

struct DRGiftBag;
namespace proto::user {
class GiftBags;
}  // namespace proto::user

// Rules that the embedded server shares.
bool IsVideoPack(const DRGiftBag& pack);
IntMap ShownAwards(const DRGiftBag& pack);  // what its cell shows
bool PackOffered(const DRGiftBag& pack, int32_t passedLevel);
int32_t PacksLeft(const proto::user::GiftBags& bags, const DRGiftBag& pack, int64_t now);  // in this period
std::vector<Milestone> RefillLadder(const proto::user::GiftBags& bags);  // the current cycle
int32_t RefillCycleStart(const proto::user::GiftBags& bags);             // the count at which it began

class GiftPacks : public Feature {
 public:
  Held<proto::user::GiftBags> GiftBagsInfo;

  std::vector<const DRGiftBag*> GetGiftBag() const;           // those offered at the player's progress
  std::vector<const DRGiftBag*> PacksOf(int32_t type) const;  // of those, in the order of their shop rows
  int32_t Left(const DRGiftBag& pack) const;
  bool HasVideoPackLeft(int32_t type) const;

  Task<bool> PrcBuyGiftBag(int32_t cid) { return Claim("rpc_gift_bag_buy", cid); }  // after its video
  Task<bool> PrcReceiveAccRefill(int32_t cid) { return Claim("rpc_top_up_accumulate", cid); }

 private:
  Task<bool> Claim(std::string call, int32_t id);
};
