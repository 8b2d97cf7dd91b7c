#pragma once
// The goods cell of the shop tab. It shows a slot of the daily shop or a row of the gold and diamond lists,
// and claims or buys it: for nothing, for a video, for diamonds or gold after a confirmation, or for money.
// What is bought arrives in the award pop-up by the server's push.
#include "data/shop/daily_goods.h"
#include "ui/framework/countdown_common.h"
#include "ui/framework/screen.h"
#include "util/shared.h"
#include "util/table.h"

// One of the two is set.
struct DailyShopPrefabModel {
  Shared<const proto::shop::DailyShopItem> daily;
  Row<DRShop> table{};
};

class DailyShopPrefab : public OSAItem<DailyShopPrefabModel> {
 public:
  void UpdateViews() override;
  Task<> OnClickCostBtn();
  void OnClickCheckBtn();

  Ref<Label> Name, Num, Price, Discount, DiscountRemainTimes;
  Ref<CountdownCommon> countdown;  // writes into Price
  Ref<Image> Icon, Frame, currencyicon;
  Ref<Object> costBtn, Finished, redhot, DiscountObj, LineObj, doubleAward;
  Sprite videoIcon;
  DESCRIBE(Name, Num, Price, Discount, DiscountRemainTimes, countdown, Icon, Frame, currencyicon, costBtn,
           Finished, redhot, DiscountObj, LineObj, doubleAward, videoIcon)
  ACTIONS(OnClickCostBtn, OnClickCheckBtn)

 private:
  void UpdateDailyShop();
  void UpdateShop();
  void ShowFreeClaims(Claims claims, const std::string& placement);
  void ShowPrice(int32_t currency, const std::string& text);
  int32_t Goods() const;
  Claims ClaimsLeft() const;

  void Confirm();
  Task<> Claim(bool forVideo);
  Task<> BuySlot(DailyShopPrefabModel slot);

  int32_t reported_ = 0;  // the row or slot that analytics has heard of
  bool busy_ = false;
};

// Fills a grid with these cells. It keeps the cells that it has, so a purchase in progress goes on.
void ShowGoods(Object& grid, const Prefab& cell, std::vector<DailyShopPrefabModel> goods);
