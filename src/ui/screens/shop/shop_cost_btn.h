#pragma once
// The buy button of a draw pool. A page has two, `costBtn.0` and `costBtn.1 multip=10`, and binds them to its
// shop row; the button shows what a press costs, follows the bag, and sees to the draw and its result screen.
#include "engine/render/animated.h"
#include "ui/framework/screen.h"
#include "ui/screens/shop/buy_draw.h"

// An icon with "held/needed" for tickets, or with the price.
class DrawPriceLabel : public Component {
 public:
  void Show(const DrawCost& cost);

  Ref<Image> icon;
  Ref<Label> amount;
  DESCRIBE(icon, amount)
};

class ShopCostBtn : public GameComponent {
 public:
  void SetData(Row<DRShop> table, Action<> callBack = {});  // `callBack` runs after every draw
  void SetRandomPrice(int32_t discountSlot) { order_.discountSlot = discountSlot; }  // before SetData
  void UpdateInfo();
  void OnClickPurchaseBtn();

  int32_t multip = 1;  // draws for one press
  Ref<Label> title;
  Ref<DrawPriceLabel> price;
  Ref<Object> reddot;  // tickets pay for a press
  // Optional, for activity draws: plays "star_01" to "star_03" by the best reward before the result opens,
  // while `maskObj` covers the page and ClickLock is held.
  Ref<engine::Animated> ani;
  Ref<Object> maskObj;
  DESCRIBE(multip, title, price, reddot, ani, maskObj)
  ACTIONS(OnClickPurchaseBtn)

 private:
  void CpnAwake() override;

  DrawOrder order_;
};
