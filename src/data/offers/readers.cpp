/*
 * Gives each kind of JSON text a plain function that stores it in the feature that holds the
 * record. All of them go through Into, whose first argument names the target field. The functions
 * that end in Answer also name the response message that the text holds.
 */
#include "data/offers/readers.h"

#include "activity.pb.h"
#include "data/core/into.h"
#include "data/offers/ad_totals.h"
#include "data/offers/funds.h"
#include "data/offers/gift_packs.h"
#include "data/offers/limited_gifts.h"
#include "data/offers/month_cards.h"
#include "data/offers/passes.h"
#include "data/offers/recharge_rewards.h"
#include "user.pb.h"

void Readers::LimitGiftInfo(const std::string& json) { Into<&LimitedGifts::LimitGiftInfo>(json); }
// The same field as BattlePassInfo below, but from the answer to a request. The season and the
// recharge streak come in both forms too, so the caller must choose the one that fits its text.
void Readers::BattlePassInfoAnswer(const std::string& json) {
  Into<&Passes::BattlePassInfo, proto::activity::RspBattlePass>(json);
}
void Readers::BattlePassInfo(const std::string& json) { Into<&Passes::BattlePassInfo>(json); }
void Readers::AdTotalInfoAnswer(const std::string& json) {
  Into<&AdTotals::AdTotalInfo, proto::activity::RspAdvertisementTotal>(json);
}
void Readers::CoiledRechargeDataAnswer(const std::string& json) {
  Into<&RechargeRewards::CoiledRechargeData, proto::activity::RspCoiledRecharge>(json);
}
void Readers::SeasonInfoAnswer(const std::string& json) {
  Into<&Passes::SeasonInfo, proto::activity::RspSeasonPass>(json);
}
void Readers::NewbieRechargeInfo(const std::string& json) {
  Into<&RechargeRewards::NewbieRechargeInfo>(json);
}
// This and ManyDaysLimitsPackge hold the same message type. Unlike RechargeRewards::StorePackage,
// these two don't look at the id in the text, so the caller must know which package it has.
void Readers::RechargeSign(const std::string& json) { Into<&RechargeRewards::RechargeSign>(json); }
void Readers::ManyDaysLimitsPackge(const std::string& json) {
  Into<&RechargeRewards::ManyDaysLimitsPackge>(json);
}
void Readers::CoiledRechargeData(const std::string& json) {
  Into<&RechargeRewards::CoiledRechargeData>(json);
}
void Readers::SeasonInfo(const std::string& json) { Into<&Passes::SeasonInfo>(json); }
void Readers::GiftBagsInfo(const std::string& json) { Into<&GiftPacks::GiftBagsInfo>(json); }
void Readers::MonthCardsInfo(const std::string& json) { Into<&MonthCards::MonthCardsInfo>(json); }
void Readers::BuyGoodInfo(const std::string& json) { Into<&RechargeRewards::BuyGoodInfo>(json); }
void Readers::UserFrundsInfo(const std::string& json) { Into<&Funds::UserFrundsInfo>(json); }
