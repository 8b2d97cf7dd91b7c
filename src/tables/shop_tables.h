// Rows of the shop and draw tables.
#pragma once

#include "tables/game_data_row_base.h"
#include "tables/parts.h"

// The badge of an offer, from Discount.
struct DiscountBadge {
  int32_t Kind = 0;
  int32_t Percent = 0;
  static constexpr PartForm kForm{.by = '_'};
  DESCRIBE(Kind, Percent)
};

struct DRShop : GameDataRowBase {
  std::string Name;
  int32_t Type = 0;
  std::string Icon;
  std::string Desc;
  StringList GaranteeDesc;
  int32_t Quality = 0;
  int32_t Content = 0;
  IntMap Content2;
  IntList CurrencyType;
  IntMap ItemId;
  float Price = 0;
  int32_t TenTimesPrice = 0;
  int32_t ShopNum = 0;
  int32_t Num = 0;
  IntMap BoxGuarantee;
  std::string Discount;
  IntList LevelLimit;
  int32_t Sort = 0;
  int32_t IsShow = 0;
  std::string GoogleId;
  int32_t FunTier = 0;
  std::string IOSId;
  int32_t BoxExp = 0;
  DESCRIBE(Name, Type, Icon, Desc, GaranteeDesc, Quality, Content, Content2, CurrencyType, ItemId, Price,
           TenTimesPrice, ShopNum, Num, BoxGuarantee, Discount, LevelLimit, Sort, IsShow, GoogleId, FunTier,
           IOSId, BoxExp)
};

struct DRRandomGacha : GameDataRowBase {
  IntMap GachaID;
  FloatIntMap Discount;
  FloatList ShowDiscount;
  IntList ShowGachaId;
  int32_t GachaTimes = 0;
  int32_t RefreshPrice = 0;
  int32_t RefreshTimes = 0;
  DESCRIBE(GachaID, Discount, ShowDiscount, ShowGachaId, GachaTimes, RefreshPrice, RefreshTimes)
};
