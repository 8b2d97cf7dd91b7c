#pragma once
// Packs sold for money: a chapter gift on the shop tab, and a pack of tickets in the summon hub.
#include "ui/framework/screen.h"
#include "ui/widgets/buy_button.h"
#include "ui/widgets/reward_row.h"

struct ShopPackModel {
  Row<DRShop> table{};
};

// Both packs use this cell, each with a template of its own. All widgets but `buy` and `rewards` are
// optional.
class ShopPackPrefab : public OSAItem<ShopPackModel> {
 public:
  void UpdateViews() override;

  Ref<Label> Name, Discount;
  Ref<Label> value;  // what the contents would cost otherwise
  Ref<Label> limit;
  Ref<Object> discountObj;
  Ref<Image> icon, bgImg;
  std::vector<Sprite> bgSprite;  // by quality - 1
  Ref<RewardRow> rewards;
  Ref<BuyButton> buy;
  DESCRIBE(Name, Discount, value, limit, discountObj, icon, bgImg, bgSprite, rewards, buy)
};
