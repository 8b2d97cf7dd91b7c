#pragma once
// What the game remembers about the player on the server, beside the server's own records: counters, most of
// them for a day, and choices.
#include "data/core/stored_record.h"

struct ServerStorageData {
  int64_t LastClearTime = 0;  // of the counters of the day
  int32_t levelDoubleRewardCount = 0, levelPassDoubleIntervalCount = 0;
  int32_t TrySWeaponIntervalCount = 0, TrySWeaponCount = 0;
  int32_t TryOtherWeaponIntervalCount = 0, TryOtherWeaponCount = 0;
  int32_t IntensifierDrawADCount = 0, turntableADCount = 0;
  int32_t turnTableAccAdCount = 0;  // in all
  int32_t levelDiamondBoxCount = 0, levelBoxTripleCount = 0, AdEquipLimitTimes = 0;
  int32_t SuppressingFireCount = 0, FollowUsAwardTimes = 0, TodayADCount = 0;
  LongList WatchADTimestampList;  // of the last ten
  int32_t TalentAdTotalTimes = 0, TalentAdCdTimes = 0;
  int64_t LastTalentAdTime = 0;
  int32_t AchLevelAdTotalTimes = 0, AchLevelAdCdTimes = 0;
  int64_t LastAchLevelTime = 0;
  int32_t ChapterBoxAdTotalTimes = 0, ChapterBoxAdCdTimes = 0;
  int64_t LastChapterBoxAdTime = 0, DailyShopDiamondAd = 0, DailyShopPetAd = 0;
  int32_t HandbookTotalTimes = 0, HandbookCdTimes = 0;
  int64_t LastHandbookTime = 0, FreeGoldAd = 0, LimitGiftAd = 0;
  bool vpnUser = false;
  std::string gaid;  // advertising id
  int32_t HeadIconId = 0, HeadIconFrameId = 0;
  bool beginPlot = false;    // the opening story has been played
  bool TestAccount = false;  // nothing is sent to analytics
  bool friendsGiftTaken = false;
  IntList fightLevels;     // normal levels entered
  int32_t fail_times = 0;  // in a row
  int32_t FightValue = 0;
  int32_t GemSet = 0;  // see Gems::ActiveSet
  DESCRIBE(LastClearTime, levelDoubleRewardCount, levelPassDoubleIntervalCount, TrySWeaponIntervalCount,
           TrySWeaponCount, TryOtherWeaponIntervalCount, TryOtherWeaponCount, IntensifierDrawADCount,
           turntableADCount, turnTableAccAdCount, levelDiamondBoxCount, levelBoxTripleCount,
           AdEquipLimitTimes, SuppressingFireCount, FollowUsAwardTimes, TodayADCount, WatchADTimestampList,
           TalentAdTotalTimes, TalentAdCdTimes, LastTalentAdTime, AchLevelAdTotalTimes, AchLevelAdCdTimes,
           LastAchLevelTime, ChapterBoxAdTotalTimes, ChapterBoxAdCdTimes, LastChapterBoxAdTime,
           DailyShopDiamondAd, DailyShopPetAd, HandbookTotalTimes, HandbookCdTimes, LastHandbookTime,
           FreeGoldAd, LimitGiftAd, vpnUser, gaid, HeadIconId, HeadIconFrameId, beginPlot, TestAccount,
           friendsGiftTaken, fightLevels, fail_times, FightValue, GemSet)
};

// Milestones that analytics hears of once.
struct MaiDianStorage {
  float AccAD = 0;
  double AccAdRevenue = 0, AccAdRevenueNew001Value = 0, AccAdRevenueNew005Value = 0;
  float AccPurchases = 0;
  bool Send_newuser24_level1_livingTime8min = false, Send_newuser24_equipPurple_first = false,
       Send_newuserToday_challenge1_success = false, Send_newuserToday_SpecialTalent_unlock1 = false,
       Send_newuser24_SlevelBox_firstBuy = false, Send_newuser24_Inapppurchases_0_99 = false,
       newuser24_Inapppurchases_success = false;
  int32_t AccPurchasesStep = 0, AccAdRevenueStep = 0;
  bool sendNewUser = false;  // the first login is over
  bool hasPay = false, GetHeroFive = false;
  DESCRIBE(AccAD, AccAdRevenue, AccAdRevenueNew001Value, AccAdRevenueNew005Value, AccPurchases,
           Send_newuser24_level1_livingTime8min, Send_newuser24_equipPurple_first,
           Send_newuserToday_challenge1_success, Send_newuserToday_SpecialTalent_unlock1,
           Send_newuser24_SlevelBox_firstBuy, Send_newuser24_Inapppurchases_0_99,
           newuser24_Inapppurchases_success, AccPurchasesStep, AccAdRevenueStep, sendNewUser, hasPay,
           GetHeroFive)
};

class ServerStorage : public Feature {
 public:
  StoredRecord<ServerStorageData> StorageData{"ServerStorageDataKey"};
  StoredRecord<MaiDianStorage> MaiDianStorageData{"MaiDianFunction"};

  // Counting writes the record: Count(&ServerStorageData::fail_times).
  void Count(int32_t ServerStorageData::* what);
  void Clear(int32_t ServerStorageData::* what);
  void AddTurnTableADCount();

  void ClearDay();  // the counters of the day
  bool DayIsOld() const;

  void InitHeadIconData();  // a new player has the first one
  void ChangeHeadIconId(int32_t id) { Choose(&ServerStorageData::HeadIconId, id); }
  void ChangeHeadIconFrameId(int32_t id) { Choose(&ServerStorageData::HeadIconFrameId, id); }
  Event<> UpdateTopPrefabHead;

 private:
  void Choose(int32_t ServerStorageData::* what, int32_t id);
};
