#pragma once
// Daily, weekly and monthly gift packs, and the ladder that counts the days on which one was bought.
#include "data/core/held.h"
#include "data/player/milestone.h"

struct DRGiftBag;
namespace proto::user {
class GiftBags;
}  // namespace proto::user

// Rules that the embedded server shares.
bool IsVideoPack(const DRGiftBag& pack);
bool PackOffered(const DRGiftBag& pack, int32_t passedLevel);
int32_t PacksLeft(const proto::user::GiftBags& bags, const DRGiftBag& pack, int64_t now);  // in this period
std::vector<Milestone> RefillLadder(const proto::user::GiftBags& bags);  // the current cycle

class GiftPacks : public Feature {
 public:
  Held<proto::user::GiftBags> GiftBagsInfo;

  std::vector<const DRGiftBag*> GetGiftBag() const;  // those offered at the player's progress
  int32_t Left(const DRGiftBag& pack) const;

  Task<bool> PrcBuyGiftBag(int32_t cid) { return Claim("rpc_gift_bag_buy", cid); }  // after its video
  Task<bool> PrcReceiveAccRefill(int32_t cid) { return Claim("rpc_top_up_accumulate", cid); }

 private:
  Task<bool> Claim(std::string call, int32_t id);
};
