/*
 * Hands each JSON text to the feature that keeps its record. Most functions go through Into, whose
 * template argument names both the feature and the member to fill, so that argument alone decides
 * where the data lands. The activity list and the payback update instead call a method of their
 * feature, because more has to happen than filling one record.
 */
#include "data/activities/readers.h"

#include "activity.pb.h"
#include "data/activities/activities.h"
#include "data/activities/activity_claims.h"
#include "data/activities/activity_sign_ins.h"
#include "data/activities/cards_and_votes.h"
#include "data/activities/dragon_treasure.h"
#include "data/activities/lucky_draw.h"
#include "data/activities/payback.h"
#include "data/activities/resident_awards.h"
#include "data/activities/wheel_draw.h"
#include "data/core/into.h"
#include "data/shop/exchange_shops.h"
#include "user.pb.h"

// The order matters: the exchange shops load for the activities that are listed, so the list has
// to be read before they come into being.
void Readers::ActivityInfoList(const std::string& json) {
  Global<Activities>().Read(json);
  Global<ExchangeShops>();  // once it exists, it loads the shops of the listed activities
}
void Readers::ActivitySignInData(const std::string& json) {
  Into<&ActivitySignIns::ActivitySignInData>(json);
}
void Readers::ActivityCardInfo(const std::string& json) { Into<&CardsAndVotes::ActivityCardInfo>(json); }
void Readers::RoleCultivateInfo(const std::string& json) { Into<&ActivityClaims::RoleCultivateInfo>(json); }
void Readers::TrailInfo(const std::string& json) { Into<&ActivityClaims::TrailInfo>(json); }
// Fills the record and does not go through UpdatePayback, so the event, red dot and pop-up of that
// method belong to PaybackUpdate alone.
void Readers::PayBackInfo(const std::string& json) { Into<&Payback::PayBackInfo>(json); }
void Readers::PaybackUpdate(const std::string& json) { Global<Payback>().UpdatePayback(json); }
void Readers::ActivityRechargeInfo(const std::string& json) {
  Into<&ActivityClaims::ActivityRechargeInfo>(json);
}
void Readers::LuckyDrawInfo(const std::string& json) { Into<&LuckyDraw::LuckyDrawInfo>(json); }
void Readers::HalloweenInfo(const std::string& json) { Into<&WheelDraw::HalloweenInfo>(json); }
void Readers::DragonTreasureInfo(const std::string& json) { Into<&DragonTreasure::DragonTreasureInfo>(json); }
// This and the three readers below fill separate members of ResidentAwards, one for each track, so
// a text for one track is not written to the records of the others.
void Readers::ActivitySignInAward(const std::string& json) {
  Into<&ResidentAwards::ActivitySignInAward>(json);
}
void Readers::ActivityRechargeAward(const std::string& json) {
  Into<&ResidentAwards::ActivityRechargeAward>(json);
}
void Readers::ActivityTaskAward(const std::string& json) { Into<&ResidentAwards::ActivityTaskAward>(json); }
void Readers::ActivityDiamondCostAward(const std::string& json) {
  Into<&ResidentAwards::ActivityDiamondCostAward>(json);
}
