#pragma once
// One purchase of draws, from the press to the result screen: limit, price, call, analytics, red dots. Every
// draw button uses it. It belongs to no screen, so what was won is shown even if the button's screen closes.
#include "data/shop/shop.h"

struct DrawOrder {
  Row<DRShop> row{};
  int32_t count = 1;
  bool free = false;
  int32_t discountSlot = 0;  // the DRRandomGacha id of a daily discount draw, which is always ten
  std::function<Task<>(int32_t bestQuality)> animate{};  // plays before the result screen opens
  Action<> done{};                                       // after each draw, also those bought again
};

DrawCost CostOf(const DrawOrder& order);
int32_t DrawsLeft(const DrawOrder& order);  // today

// False when nothing was drawn; the player has been told why. Ignored during another draw.
Task<bool> BuyDraw(DrawOrder order);

// Whoever taps his way through a result must not buy the next draw with it. So nothing is drawn for a
// currency in the moment after this call: when the buttons to draw again appear, and when the result has
// closed.
void CalmDraws();
