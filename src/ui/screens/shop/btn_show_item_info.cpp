#include "ui/screens/shop/btn_show_item_info.h"

#include "data/player/wallet.h"
#include "tables/shop_tables.h"
#include "ui/framework/item_info.h"
#include "ui/widgets/item_look.h"

REGISTER(BtnShowItemInfo);

void BtnShowItemInfo::CpnAwake() {
  Global<Wallet>().ItemChangeUpdate.Add(this, &BtnShowItemInfo::UpdateCount);
  if (itemKey != 0) SetData(itemKey);
}

void BtnShowItemInfo::SetData(const DRShop& table) {
  object().SetActive(!table.ItemId.empty());
  if (!table.ItemId.empty()) SetData(table.ItemId.Last().first);
}

void BtnShowItemInfo::SetData(int32_t itemId) {
  itemKey = itemId;
  SetItemIcon(ItemIcon, itemKey);
  UpdateCount();
}

void BtnShowItemInfo::UpdateCount() {
  SetTextEx(ItemNum, std::to_string(Global<Wallet>().GetItemCount(itemKey)));
}

void BtnShowItemInfo::OnClickItem() { Utils::UI::OpenItemInfo(itemKey, object()); }
