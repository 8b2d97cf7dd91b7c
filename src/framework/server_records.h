#pragma once
// Records that the client keeps on the game server for each player, as JSON by the names of their fields.
#include "engine/core/describe.h"

// Counters of advertisements and other marks; times are in seconds since 1970. Kept as
// "ServerStorageDataKey".
struct ServerStorageData {
  int64_t LastClearTime = 0;  // when a new day began last
  int32_t levelDoubleRewardCount = 0, levelPassDoubleIntervalCount = 0, TrySWeaponIntervalCount = 0,
          TrySWeaponCount = 0, TryOtherWeaponIntervalCount = 0, TryOtherWeaponCount = 0,
          IntensifierDrawADCount = 0, turntableADCount = 0, turnTableAccAdCount = 0, levelDiamondBoxCount = 0,
          levelBoxTripleCount = 0, AdEquipLimitTimes = 0, SuppressingFireCount = 0, FollowUsAwardTimes = 0,
          TodayADCount = 0;
  LongList WatchADTimestampList;
  // Advertisements by place: today's, those since the last pause, the last one.
  int32_t TalentAdTotalTimes = 0, TalentAdCdTimes = 0;
  int64_t LastTalentAdTime = 0;
  int32_t AchLevelAdTotalTimes = 0, AchLevelAdCdTimes = 0;
  int64_t LastAchLevelTime = 0;
  int32_t ChapterBoxAdTotalTimes = 0, ChapterBoxAdCdTimes = 0;
  int64_t LastChapterBoxAdTime = 0, DailyShopDiamondAd = 0, DailyShopPetAd = 0;
  int32_t HandbookTotalTimes = 0, HandbookCdTimes = 0;
  int64_t LastHandbookTime = 0, FreeGoldAd = 0, LimitGiftAd = 0;
  bool vpnUser = false;
  std::string gaid;  // the advertising identifier
  int32_t HeadIconId = 0, HeadIconFrameId = 0;
  bool beginPlot = false;  // the opening story was started
  bool TestAccount = false;
  IntList fightLevels;
  int32_t fail_times = 0;
  int32_t FightValue = 0;  // of today
  DESCRIBE(LastClearTime, levelDoubleRewardCount, levelPassDoubleIntervalCount, TrySWeaponIntervalCount,
           TrySWeaponCount, TryOtherWeaponIntervalCount, TryOtherWeaponCount, IntensifierDrawADCount,
           turntableADCount, turnTableAccAdCount, levelDiamondBoxCount, levelBoxTripleCount,
           AdEquipLimitTimes, SuppressingFireCount, FollowUsAwardTimes, TodayADCount, WatchADTimestampList,
           TalentAdTotalTimes, TalentAdCdTimes, LastTalentAdTime, AchLevelAdTotalTimes, AchLevelAdCdTimes,
           LastAchLevelTime, ChapterBoxAdTotalTimes, ChapterBoxAdCdTimes, LastChapterBoxAdTime,
           DailyShopDiamondAd, DailyShopPetAd, HandbookTotalTimes, HandbookCdTimes, LastHandbookTime,
           FreeGoldAd, LimitGiftAd, vpnUser, gaid, HeadIconId, HeadIconFrameId, beginPlot, TestAccount,
           fightLevels, fail_times, FightValue)

  void NewDay(int64_t now) {
    LastClearTime = now;
    for (int32_t* today : {&levelDoubleRewardCount,
                           &levelPassDoubleIntervalCount,
                           &TrySWeaponIntervalCount,
                           &TrySWeaponCount,
                           &TryOtherWeaponIntervalCount,
                           &TryOtherWeaponCount,
                           &IntensifierDrawADCount,
                           &turntableADCount,
                           &levelDiamondBoxCount,
                           &levelBoxTripleCount,
                           &AdEquipLimitTimes,
                           &SuppressingFireCount,
                           &TodayADCount,
                           &TalentAdTotalTimes,
                           &AchLevelAdTotalTimes,
                           &AchLevelAdCdTimes,
                           &ChapterBoxAdTotalTimes,
                           &ChapterBoxAdCdTimes,
                           &HandbookTotalTimes,
                           &FightValue})
      *today = 0;
    LastTalentAdTime = 0;
  }
};

// Functions that the player has opened, kept as "ClientFunction".
struct FunctionDataObject {
  IntList FuncIds;
  DESCRIBE(FuncIds)
};

// Steps of the tutorial that the player has finished, kept as "ClientGuide".
struct GuideDataObject {
  bool SkipGuide = false;
  IntList guideIds;
  DESCRIBE(SkipGuide, guideIds)
};
