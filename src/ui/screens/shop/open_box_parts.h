#pragma once
// The parts of UIOpenBox: a reward's cell, the light behind rare rewards, and a button that buys again.
#include "ui/framework/item_common_prefab.h"
#include "ui/screens/shop/shop_cost_btn.h"

namespace proto::shop {
class GachaResUnit;
}

class OpenBoxPrefab : public ComponentBase {
 public:
  void InitInfo(const proto::shop::GachaResUnit& result, bool showTexts);  // goods of any kind
  void UpdateStatue(bool faceDown);

  Ref<ItemCommonPrefab> item;
  Ref<Label> Name, Quality;
  Ref<Object> img;        // the back of the card
  Ref<Object> privilege;  // marks a gift of the box level
  DESCRIBE(item, Name, Quality, img, privilege)
};

std::string QualityText(int32_t goods);  // in its colour, with the S mark of special equipment

class OpenBoxAnimation : public ComponentBase {
 public:
  void NoAnimation();
  void PlayPurpleAnimation();
  Task<> PlaySAnimation(Ref<Object> card);  // turns the card in a growing light

  Ref<Object> purple, s_Bg;
  float speed = 400;  // degrees a second
  float turnTime = 1.35f;
  DESCRIBE(purple, s_Bg, speed, turnTime)
};

// Buys one draw, or as many as the player can pay for, up to ten.
class ShopBuyPrice : public ComponentBase {
 public:
  void InitInfo(Row<DRShop> table, Action<int32_t> callBack);  // "many" hides below two
  void OnClickBuy() { buy_(Maxtimes); }

  bool IsManyBuy = false;
  Ref<Label> TimesDesc;
  Ref<DrawPriceLabel> price;
  DESCRIBE(IsManyBuy, TimesDesc, price)
  ACTIONS(OnClickBuy)

 private:
  int32_t Maxtimes = 1;
  Action<int32_t> buy_;
};
