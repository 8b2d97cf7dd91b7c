#pragma once
// The sections of the shop tab that are grids of DailyShopPrefab: the day's goods, and gold or diamonds.
#include "framework/enumerations/shop.h"
#include "ui/framework/countdown_common.h"
#include "ui/framework/screen.h"

class DailyShop : public GameComponent {
 public:
  void RefreshList();
  void OnClickRefreshBtn();

  Ref<Object> dailyshoplist, refreshBtn;
  Prefab cell;
  Ref<Label> refreshTimes;
  Ref<CountdownCommon> renewal;
  DESCRIBE(dailyshoplist, refreshBtn, cell, refreshTimes, renewal)
  ACTIONS(OnClickRefreshBtn)

 private:
  Task<> RefreshShop();
};

class RefillShop : public GameComponent {
 public:
  void UpdateRefillShop();

  Const::TableDefine::StoreType curtype = Const::TableDefine::StoreType::Gold;
  Ref<Object> refilllist;
  Prefab cell;
  DESCRIBE(curtype, refilllist, cell)
};
