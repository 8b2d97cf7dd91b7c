#pragma once
// Rows of the gift-pack, limited-offer, month-card, fund and newbie tables.
#include "tables/game_data_row_base.h"

struct DRGiftBag : GameDataRowBase {
  int32_t Type = 0;          // GiftBagType, or ActivityList.RelatId
  IntList Chapter;           // {from, to} of the last passed level
  int32_t PurchaseType = 0;  // 1 for an ad, 2 bought
  int32_t Num = 0;           // times in a period
  int32_t Quality = 0;
  IntMap Award;
  StringList AwardDisplay;  // see ItemCount
  int32_t Discount = 0;     // percent; 0: no badge
  int32_t Price = 0;        // Shop row
  int32_t RefreshType = 0;  // TableDefine::RefreshType
  DESCRIBE(Type, Chapter, PurchaseType, Num, Quality, Award, AwardDisplay, Discount, Price, RefreshType)
};

struct DRLimitGift : GameDataRowBase {
  std::string Name;
  std::string Desc;
  std::string Icon;  // empty: Banner_Pic
  std::string Banner_Pic;
  int32_t BannerType = 0;  // not 0: Animation instead of Banner_Pic
  std::string Animation;
  int32_t QualityBanner = 0;  // from 1; 0: the usual background
  int32_t Type = 0;           // LimitGiftsType
  int32_t EquipType = 0;      // what the offer is about, such as a pet
  int32_t Group = 0;
  int32_t Priority = 0;            // ascending
  int32_t AfterGift = 0;           // offered once this one has been bought
  int32_t Purchase_time = 0;       // times it can be bought; 0: without end
  StringList Content;              // ItemCount with ','
  IntMap Content2;                 // unused
  int32_t GiftUIType = 0;          // layout
  int32_t ShowSkill = 0;           // hero whose skills are shown
  int32_t ShowRare = 0;            // unused
  float OriginalPrice = 0;         // unused: it follows from the price and Discounts
  float Discounts = 0;             // share
  int32_t UnlockLevel = 0;         // to be passed first, besides what opens Function
  IntList UnlockItem;              // unused
  int32_t LastTime = 0;            // seconds on offer; 0: no end
  int32_t CD = 0;                  // seconds until it returns; 0: never
  int32_t ShopID = 0;              // 0: free
  FloatList SumSection;            // unused
  IntMap TriggerID;                // goods that the player must own first
  int32_t UnlockActivityList = 0;  // unused
  int32_t Function = 0;            // that uses the goods; 0: none is needed
  DESCRIBE(Name, Desc, Icon, Banner_Pic, BannerType, Animation, QualityBanner, Type, EquipType, Group,
           Priority, AfterGift, Purchase_time, Content, Content2, GiftUIType, ShowSkill, ShowRare,
           OriginalPrice, Discounts, UnlockLevel, UnlockItem, LastTime, CD, ShopID, SumSection, TriggerID,
           UnlockActivityList, Function)
};

struct DRMonth : GameDataRowBase {
  int32_t Card = 0;       // MonthCardGear
  int32_t Type = 0;       // MonthCardType
  int32_t FrontID = 0;    // card that must run already; 0: none
  IntMap PurchaseReward;  // once
  IntMap DailyReward;
  IntMap NormalPrivilege;   // PrivilegeType → value
  IntMap SpecialPrivilege;  // PrivilegeType → value
  std::string Icon;
  std::string Discount;
  StringList Desc;
  float Price = 0;         // shown when the store tells none
  std::string GoolePayID;  // store product, but on iOS
  int32_t Duration = 0;    // 0: for ever
  int32_t Renew = 0;       // unused
  std::string IosId;
  DESCRIBE(Card, Type, FrontID, PurchaseReward, DailyReward, NormalPrivilege, SpecialPrivilege, Icon,
           Discount, Desc, Price, GoolePayID, Duration, Renew, IosId)
};

struct DRFund : GameDataRowBase {
  int32_t Type = 0;  // FundType
  IntMap FreePresents;
  IntMap T1Presents;     // of the first paid tier
  IntMap T2Presents;     // of the second paid tier
  int32_t require = 0;   // player level
  int32_t RelateId = 0;  // unused
  int32_t FreeShopId = 0;
  int32_t T1ShopId = 0;
  int32_t T2ShopId = 0;
  DESCRIBE(Type, FreePresents, T1Presents, T2Presents, require, RelateId, FreeShopId, T1ShopId, T2ShopId)
};

struct DRNewbierecharge : GameDataRowBase {
  int32_t Group = 0;     // page 1 or 2
  int32_t Priority = 0;  // days that the bar counts
  float Condition = 0;   // amount needed
  IntMap Reward;
  StringList Content;  // unused
  DESCRIBE(Group, Priority, Condition, Reward, Content)
};

struct DRNewbieReward : GameDataRowBase {
  int32_t Day = 0;
  IntMap Award;
  DESCRIBE(Day, Award)
};
