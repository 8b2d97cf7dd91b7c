/*
 * Writes item amounts into a label and keeps them current. The SetData and SetAmount calls decide
 * the text and whether it follows the wallet; all of them end in Write, which also changes the
 * icon. Wallet changes and enabling the component lead to Follow, which rewrites the text while
 * following is on.
 */
#include "ui/widgets/cost_material.h"

#include "data/player/wallet.h"
#include "engine/ui/button.h"
#include "platform/store_products.h"
#include "tables/shop_tables.h"
#include "ui/framework/item_info.h"
#include "ui/framework/text_extend.h"
#include "ui/widgets/item_look.h"
#include "util/text.h"

REGISTER(CostMaterialCommon);
REGISTER(CommonShopPrice);

namespace {

// "9999", "15K", "23.4K": the rest is cut, so that too little does not look like enough.
std::string AmountText(int64_t amount) {
  if (amount < 10'000) return std::to_string(amount);
  // For 23,456 the remainder 456 gives the tenth 4; for 15,040 the remainder 40 gives 0, and the
  // decimal is dropped.
  const int64_t tenth = amount % 1000 / 100;
  return std::to_string(amount / 1000) + (tenth ? "." + std::to_string(tenth) : "") + "K";
}

}  // namespace

void CostMaterialCommon::CpnAwake() {
  if (object().FindAbove<engine::Button>()) {  // which then gets the tap
    costIcon->catches = false;
    costIcon->Get<engine::Button>().SetEnabled(false);
  }
  Global<Wallet>().ItemChangeUpdate.Add(Owner(this), [this](const Wallet::Amounts& changed) {
    // item_ is read when the wallet changes, so showing another item needs no new subscription.
    if (changed.Has(item_)) Follow();
  });
}

void CostMaterialCommon::OnClickCostItem() { Utils::UI::OpenItemInfo(item_, costIcon->object()); }

void CostMaterialCommon::Follow() {
  if (follows_) Write(item_, CostText(Global<Wallet>().GetItemCount(item_)));
}

void CostMaterialCommon::SetData(int32_t item, int64_t required) {
  SetData(item, Global<Wallet>().GetItemCount(item), required);
  // Must come after the call above, which sets follows_ from UpdateWhenNumChange.
  follows_ = true;
}

void CostMaterialCommon::SetData(int32_t item, int64_t held, int64_t required) {
  required_ = required;
  follows_ = UpdateWhenNumChange;
  Write(item, CostText(held));
}

void CostMaterialCommon::SetAmount(int32_t item, int64_t amount, const std::string& symbol) {
  follows_ = false;
  Write(item, symbol + std::to_string(amount));
}

std::string CostMaterialCommon::CostText(int64_t held) const {
  // Compares the exact amounts, not the shortened ones: 10,040 of 10,060 reads "10K/10K" but is
  // red. Exactly enough is white.
  const char* color = held < required_ ? "#ff0000" : "#ffffff";
  if (!isShowTotal) return Utils::String::GetColorString(AmountText(required_), color);
  return Utils::String::GetColorString(AmountText(held), color) + "/" + AmountText(required_);
}

void CostMaterialCommon::Write(int32_t item, const std::string& text) {
  // An id without a table row leaves the icon, the text and item_ as they were.
  if (!LookOf(item).row) return;
  // The picture is set only when the item changes; a new count rewrites just the text.
  if (std::exchange(item_, item) != item) SetItemIcon(costIcon, item);
  TextExtend::SetTextEx(costNum, text);
}

std::string CommonShopPrice::GetPriceString() const {
  const auto row = Utils::Table::Load<DRShop>(shopId);
  return row ? Utils::Game::GetGoodsPrice(*row) : "";
}

int32_t CommonShopPrice::GetPriceInt() const { return int32_t(Utils::Table::Load<DRShop>(shopId)->Price); }
