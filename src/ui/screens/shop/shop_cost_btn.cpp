#include "ui/screens/shop/shop_cost_btn.h"

#include "data/player/price.h"
#include "data/player/wallet.h"
#include "framework/enumerations/items.h"
#include "tables/shop_tables.h"
#include "ui/widgets/item_look.h"
#include "util/short_text.h"
#include "util/text.h"

using Const::TableDefine::Quality;

REGISTER(DrawPriceLabel);
REGISTER(ShopCostBtn);

namespace {

// Waits by the clock, so it also ends when the page closes meanwhile.
Task<> PlayStars(Ref<engine::Animated> stars, Ref<Object> mask, int32_t bestQuality) {
  if (!stars) co_return;
  const std::string name = bestQuality >= int32_t(Quality::Golden)   ? "star_03"
                           : bestQuality == int32_t(Quality::Purple) ? "star_02"
                                                                     : "star_01";
  SetObjActive(mask, true);
  stars->Play(name, false);
  co_await RealDelay(stars->Length(name));
  if (stars) stars->Play("daiji", false);
  SetObjActive(mask, false);
}

}  // namespace

void DrawPriceLabel::Show(const DrawCost& cost) {
  SetItemIcon(icon, cost.item);
  SetTextEx(amount, cost.tickets
                        ? Utils::String::Fraction(Global<Wallet>().GetItemCount(cost.item), cost.amount)
                        : Utils::Text::Times(cost.amount));
}

void ShopCostBtn::CpnAwake() { Global<Wallet>().ItemChangeUpdate.Add(this, &ShopCostBtn::UpdateInfo); }

void ShopCostBtn::SetData(Row<DRShop> table, Action<> callBack) {
  order_.row = table;
  order_.count = multip;
  order_.done = std::move(callBack);
  UpdateInfo();
}

void ShopCostBtn::UpdateInfo() {
  if (!order_.row) return;
  const DrawCost cost = CostOf(order_);
  const bool reduced = !cost.tickets && multip == kTenDraw && cost.amount < order_.row->TenTimesPrice;
  SetText(title, reduced ? "Shop_FirstDraws" : "Shop_DrawTimes", multip);
  price->Show(cost);
  const bool left = DrawsLeft(order_) >= multip;
  SetObjActive(reddot, left && cost.tickets && CanPay(cost.Price()));
  if (Image* face = object().Find<Image>()) face->grey = !left;
}

void ShopCostBtn::OnClickPurchaseBtn() {
  if (!order_.row) return;
  DrawOrder order = order_;
  order.animate = [stars = ani, mask = maskObj](int32_t best) { return PlayStars(stars, mask, best); };
  Spawn(BuyDraw(std::move(order)));
}
