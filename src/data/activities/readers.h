#pragma once
// Parse the JSON of login answers, pushes and storage objects into the activities features. The tables in
// app/hub/ call them, so that they need none of the features' headers.
#include <string>

namespace Readers {

void ActivityInfoList(const std::string& json);
void ActivitySignInData(const std::string& json);
void ActivityCardInfo(const std::string& json);
void RoleCultivateInfo(const std::string& json);
void TrailInfo(const std::string& json);
void PayBackInfo(const std::string& json);
void PaybackUpdate(const std::string& json);
void ActivityRechargeInfo(const std::string& json);
void LuckyDrawInfo(const std::string& json);
void HalloweenInfo(const std::string& json);
void DragonTreasureInfo(const std::string& json);
void ActivitySignInAward(const std::string& json);
void ActivityRechargeAward(const std::string& json);
void ActivityTaskAward(const std::string& json);
void ActivityDiamondCostAward(const std::string& json);

}  // namespace Readers
