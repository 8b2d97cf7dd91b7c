/*
 * Draws one slot of shards, blank for id 0, and passes a tap on a filled slot to the callback in
 * its model.
 */
#include "ui/screens/guild/guild_exchange_goods.h"

CELL(GuildShopExchangeGoodsModel, GuildShopExchangeGoods);

void GuildShopExchangeGoods::UpdateViews() {
  SetObjActive(Goods, data->goods.id != 0);
  SelectedNode->SetActive(data->IsSelected);
  if (data->goods.id != 0) Goods->RefreshData(data->goods.id, data->goods.num);
}

void GuildShopExchangeGoods::OnClickGoods() {
  const auto tapped = data;  // the callback refills this cell
  if (tapped && tapped->goods.id != 0) tapped->CallBack(tapped->goods);
}
