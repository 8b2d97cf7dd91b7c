#pragma once
// One supply box of the shop tab. Normal boxes also open for a video now and then; the timeless box gives way
// to a limited edition while one runs.
#include "framework/enumerations/shop.h"
#include "ui/framework/countdown_common.h"
#include "ui/screens/shop/draw_pool.h"

class SupplyBox : public DrawPool {
 public:
  void InitInfo() override;
  void OnClickCostBtn() { Purchase(1); }
  void OnClickCostTenBtn() { Purchase(kTenDraw); }
  Task<> OnClickAdsBtn();
  void CheckWeapons();  // lists the box's plainest equipment

  Const::TableDefine::StoreType curtype = Const::TableDefine::StoreType::NormalSupplyBox;
  int32_t index = 1;  // which row of that type, from 1; of the timeless box, the limited edition's
  Ref<DrawPriceLabel> onePrice, tenPrice;
  Ref<Object> redddot, AdsBtn;
  Ref<CountdownCommon> freetime;  // to the next free open, or to the end of the limited edition
  DESCRIBE_MORE(DrawPool, curtype, index, onePrice, tenPrice, redddot, AdsBtn, freetime)
  ACTIONS_MORE(DrawPool, OnClickCostBtn, OnClickCostTenBtn, OnClickAdsBtn, CheckWeapons)

 private:
  void CpnStart() override;
  std::vector<Guarantee> Guarantees() const override;
  Row<DRShop> ChooseRow() const;
  std::string VideoPlacement() const;
  void ShowPrice(DrawPriceLabel& price, int32_t count);
  void ShowFreeOpen();
  void Purchase(int32_t count);
};
