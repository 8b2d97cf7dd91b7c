#pragma once
// The pass of a draw event. One step opens on each day of the event, with a free reward and one for those who
// have bought the pass's only paid tier.
#include "ui/screens/activities/festival_activity_base.h"

class PurchaseBattlepass;
struct DRShop;

class NewActivityBattlePass : public FestivalActivityBase {
 public:
  void Show() override;
  void SetPurchaseBattlepass(Ref<PurchaseBattlepass> panel);  // the host's preview of the paid tier
  void OnClickPurchaseBtn(int32_t gear);

  Ref<OSAListAdapter> itemlist;
  Ref<Label> Gear1BtnTxt;
  Ref<Object> btnObj, lockObj;  // until the tier is bought
  DESCRIBE_MORE(FestivalActivityBase, itemlist, Gear1BtnTxt, btnObj, lockObj)
  ACTIONS_MORE(FestivalActivityBase, OnClickPurchaseBtn)

 private:
  void InitPage() override;
  bool IsBought() const;
  void UpdateBuyButton();
  void UpdateItemlist();
  void OnPassChanged();

  Ref<PurchaseBattlepass> purchaseBattlePass;
  Row<DRShop> gears1ShopTable{};
  int32_t day = 0;  // of the event, from 1
};
