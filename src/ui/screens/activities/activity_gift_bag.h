#pragma once
// The gift packs of an activity, for a video or for money: their list cell and their purchase.
#include "ui/framework/screen.h"
#include "ui/framework/ui_logic_button.h"
#include "ui/widgets/reward_row.h"

struct DRGiftBag;

struct ActivityGiftBagModel {
  const DRGiftBag* table = nullptr;
  Action<const DRGiftBag*> OnClickEevent;
};

class ActivityGiftBagPrefab : public OSAItem<ActivityGiftBagModel> {
 public:
  void UpdateViews() override;
  void OnClickPurchaseBtn() { data->OnClickEevent(data->table); }

  Ref<RewardRow> itemlist;
  Ref<Label> packName, limitTimes, discount, price;
  Ref<UILogicButton> button;
  Ref<Image> Frame;
  std::vector<Sprite> framelist;  // on sale, sold out
  Ref<Object> discountObj, free, reddot;
  DESCRIBE(itemlist, packName, limitTimes, discount, price, button, Frame, framelist, discountObj, free,
           reddot)
  ACTIONS(OnClickPurchaseBtn)
};

// The packs of one DRGiftBag::Type that the player is offered, in the order of their shop rows.
std::vector<ActivityGiftBagModel> ActivityGiftBags(int32_t type, Action<const DRGiftBag*> onClick);

// Checks the limit, then plays the video or starts the purchase. Returns whether the player got the pack;
// GiftPacks::GiftBagsInfo has changed by then.
Task<bool> BuyGiftBag(const DRGiftBag* pack, std::string video = "AdType_Activity");
