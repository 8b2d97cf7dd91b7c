#pragma once
// The preview of a paid tier of a pass or fund: the sum of what it unlocks, and the button that buys it. It
// lies hidden in its screen, `purchaseBattlePass off`, and shows itself when it is filled.
#include "ui/framework/screen.h"

class PurchaseBattlepass : public GameComponent {
 public:
  // What has not been claimed yet. The season ignores `type`.
  void SetData(int32_t type, int32_t gear, Action<> buy, const std::string& priceText, bool isSeason);
  void SetFunddata(int32_t gear, int32_t type, const std::string& priceText, Action<> buy);

  void OnClickCostBtn();
  void OnCloseBg() { Hide(); }

  Ref<OSAGridAdapter> itemlist;
  Ref<Label> price;
  DESCRIBE(itemlist, price)
  ACTIONS(OnClickCostBtn, OnCloseBg)

 private:
  void Offer(const IntMap& goods, const std::string& priceText, Action<> buy);

  Action<> callBack;
};
