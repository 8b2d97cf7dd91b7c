/*
 * Decides whether a free shop claim can be made now, from the claims left and the ad wait that
 * belongs to the slot's position; slots without a wait need only a claim.
 */
#include "data/shop/video_claims.h"

#include "data/offers/month_cards.h"
#include "tables/pass_tables.h"

std::optional<AdChances::Resource> VideoWaitOf(const DRDailyShop& slot) {
  constexpr int32_t kDiamondSlot = 1, kPetSlot = 3;
  if (slot.Position == kDiamondSlot) return AdChances::Resource::DailyShopDiamond;
  if (slot.Position == kPetSlot) return AdChances::Resource::DailyShopPet;
  return std::nullopt;
}

bool CanClaimNow(Claims claims, std::optional<AdChances::Resource> wait) {
  if (claims.plain > 0) return true;
  if (claims.video == 0) return false;
  return !wait || Global<AdChances>().Has(*wait) || Global<MonthCards>().HasPurchaseHighMonthCard();
}
