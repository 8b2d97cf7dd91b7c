#pragma once
// Rows of the shop and draw tables.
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
  int32_t Type = 0;  // StoreType
  std::string Icon;
  std::string Desc;
  StringList GaranteeDesc;  // texts, one for each of BoxGuarantee
  int32_t Quality = 0;      // from 1
  int32_t Content = 0;      // anything that can be owned; of boxes and draws a Drop row
  IntMap Content2;          // of a gift
  IntList CurrencyType;     // ways of paying: TableDefine::CurrencyType
  IntMap ItemId;            // price when paid in items
  float Price = 0;
  int32_t TenTimesPrice = 0;
  int32_t ShopNum = 0;   // count of Content; of gold: hours of patrol income
  int32_t Num = 0;       // times it can be bought or claimed
  IntMap BoxGuarantee;   // draws → Drop row that is guaranteed
  std::string Discount;  // see DiscountBadge
  IntList LevelLimit;    // {last passed level from which it shows}
  int32_t Sort = 0;      // ascending
  int32_t IsShow = 0;    // 1: shown
  std::string GoogleId;
  int32_t FunTier = 0;  // unused
  std::string IOSId;
  int32_t BoxExp = 0;  // box experience for a draw
  DESCRIBE(Name, Type, Icon, Desc, GaranteeDesc, Quality, Content, Content2, CurrencyType, ItemId, Price,
           TenTimesPrice, ShopNum, Num, BoxGuarantee, Discount, LevelLimit, Sort, IsShow, GoogleId, FunTier,
           IOSId, BoxExp)
};

struct DRRandomGacha : GameDataRowBase {
  IntMap GachaID;            // GachaSchedule row → weight
  FloatIntMap Discount;      // share of the price → weight
  FloatList ShowDiscount;    // for the rolling display
  IntList ShowGachaId;       // for the rolling display
  int32_t GachaTimes = 0;    // ten-draws a day
  int32_t RefreshPrice = 0;  // diamonds
  int32_t RefreshTimes = 0;  // a day
  DESCRIBE(GachaID, Discount, ShowDiscount, ShowGachaId, GachaTimes, RefreshPrice, RefreshTimes)
};
