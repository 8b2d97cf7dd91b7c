#pragma once
// Analytics events that mark milestones: what a new account does on its first day, and sums of purchases and
// video revenue. Call them whenever the thing happens; they decide whether to send, and remember it in
// ServerStorage::MaiDianStorageData.
#include <cstdint>

struct DREquipment;

int64_t AccountCreateTime();  // Unix seconds; 0 before the login
bool InOneDay();              // the account is at most 24 hours old

void AFMD_NewUserAdCount();  // a video has been watched
void AFMD_NewUserLevel(int64_t playerLevel);
void AFMD_NewUserLivingTime(int32_t fightSeconds);
void AFMD_NewUserPassLevel(int32_t level);
void AFMD_NewUserEquipment(const DREquipment& row, bool worn);
void AFMD_NewUserPassChallenge(int32_t id);
void AFMD_NewUserSpecialTalent();
void AFMD_NewUserFirstBuyBox();
void AFMD_NewUserInappurchases(float dollars);  // after each purchase
void AFMD_AccAdRevenue(double dollars);         // after each video
