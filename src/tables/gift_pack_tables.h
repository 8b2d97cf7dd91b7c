// Rows of the gift-pack, limited-offer, month-card, fund and newbie tables.
#pragma once

#include "tables/game_data_row_base.h"

struct DRGiftBag : GameDataRowBase {
  int32_t Type = 0;
  IntList Chapter;
  int32_t PurchaseType = 0;
  int32_t Num = 0;
  int32_t Quality = 0;
  IntMap Award;
  StringList AwardDisplay;
  int32_t Discount = 0;
  int32_t Price = 0;
  int32_t RefreshType = 0;
  DESCRIBE(Type, Chapter, PurchaseType, Num, Quality, Award, AwardDisplay, Discount, Price, RefreshType)
};

struct DRLimitGift : GameDataRowBase {
  std::string Name;
  std::string Desc;
  std::string Icon;
  std::string Banner_Pic;
  int32_t BannerType = 0;
  std::string Animation;
  int32_t QualityBanner = 0;
  int32_t Type = 0;
  int32_t EquipType = 0;
  int32_t Group = 0;
  int32_t Priority = 0;
  int32_t AfterGift = 0;
  int32_t Purchase_time = 0;
  StringList Content;
  IntMap Content2;
  int32_t GiftUIType = 0;
  int32_t ShowSkill = 0;
  int32_t ShowRare = 0;
  float OriginalPrice = 0;
  float Discounts = 0;
  int32_t UnlockLevel = 0;
  IntList UnlockItem;
  int32_t LastTime = 0;
  int32_t CD = 0;
  int32_t ShopID = 0;
  FloatList SumSection;
  IntMap TriggerID;
  int32_t UnlockActivityList = 0;
  DESCRIBE(Name, Desc, Icon, Banner_Pic, BannerType, Animation, QualityBanner, Type, EquipType, Group,
           Priority, AfterGift, Purchase_time, Content, Content2, GiftUIType, ShowSkill, ShowRare,
           OriginalPrice, Discounts, UnlockLevel, UnlockItem, LastTime, CD, ShopID, SumSection, TriggerID,
           UnlockActivityList)
};

struct DRMonth : GameDataRowBase {
  int32_t Card = 0;
  int32_t Type = 0;
  int32_t FrontID = 0;
  IntMap PurchaseReward;
  IntMap DailyReward;
  IntMap NormalPrivilege;
  IntMap SpecialPrivilege;
  std::string Icon;
  std::string Discount;
  StringList Desc;
  float Price = 0;
  std::string GoolePayID;
  int32_t Duration = 0;
  int32_t Renew = 0;
  std::string IosId;
  DESCRIBE(Card, Type, FrontID, PurchaseReward, DailyReward, NormalPrivilege, SpecialPrivilege, Icon,
           Discount, Desc, Price, GoolePayID, Duration, Renew, IosId)
};

struct DRFund : GameDataRowBase {
  int32_t Type = 0;
  IntMap FreePresents;
  IntMap T1Presents;
  IntMap T2Presents;
  int32_t require = 0;
  int32_t RelateId = 0;
  int32_t FreeShopId = 0;
  int32_t T1ShopId = 0;
  int32_t T2ShopId = 0;
  DESCRIBE(Type, FreePresents, T1Presents, T2Presents, require, RelateId, FreeShopId, T1ShopId, T2ShopId)
};

struct DRNewbierecharge : GameDataRowBase {
  int32_t Group = 0;
  int32_t Priority = 0;
  float Condition = 0;
  IntMap Reward;
  StringList Content;
  DESCRIBE(Group, Priority, Condition, Reward, Content)
};

struct DRNewbieReward : GameDataRowBase {
  int32_t Day = 0;
  IntMap Award;
  DESCRIBE(Day, Award)
};
