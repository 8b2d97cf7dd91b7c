#include "data/player/price.h"

#include "data/player/wallet.h"
#include "framework/enumerations/shop.h"
#include "framework/tips.h"
#include "tables/item_tables.h"
#include "util/text.h"

using Utils::Text::GetLanguageText;

bool CanPay(const Price& price) {
  return std::ranges::all_of(
      price, [](auto& cost) { return Global<Wallet>().GetItemCount(cost.first) >= cost.second; });
}

bool CanPayOrToast(const Price& price, const char* key, std::source_location by) {
  const bool enough = CanPay(price);
  if (!enough) Utils::UI::OpenUITips(key, true, by);
  return enough;
}

bool RequirePrice(const Price& price, Action<> onLeave) {
  for (auto& [id, count] : price) {
    if (Global<Wallet>().IsEnoughCurrency(Const::TableDefine::CurrencyType::Item, count, id, onLeave))
      continue;
    const auto item = Utils::Table::Load<DRItem>(id);
    if (!item)
      Utils::UI::OpenUITips("Tips_ItemCountNotEnough", true);
    else if (item->GetWay.empty())
      Utils::UI::OpenUITips(
          GetLanguageText("PopMaterialNeeded_desc", count - Global<Wallet>().GetItemCount(id),
                          GetLanguageText(item->Name)),
          false);
    return false;
  }
  return true;
}
