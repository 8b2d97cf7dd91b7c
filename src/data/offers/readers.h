#pragma once
// Parse the JSON of login answers, pushes and storage objects into the offers features. The tables in
// app/hub/ call them, so that they need none of the features' headers.
#include <string>

namespace Readers {

void LimitGiftInfo(const std::string& json);
void BattlePassInfoAnswer(const std::string& json);
void BattlePassInfo(const std::string& json);
void AdTotalInfoAnswer(const std::string& json);
void CoiledRechargeDataAnswer(const std::string& json);
void SeasonInfoAnswer(const std::string& json);
void NewbieRechargeInfo(const std::string& json);
void RechargeSign(const std::string& json);
void ManyDaysLimitsPackge(const std::string& json);
void CoiledRechargeData(const std::string& json);
void SeasonInfo(const std::string& json);
void GiftBagsInfo(const std::string& json);
void MonthCardsInfo(const std::string& json);
void BuyGoodInfo(const std::string& json);
void UserFrundsInfo(const std::string& json);

}  // namespace Readers
