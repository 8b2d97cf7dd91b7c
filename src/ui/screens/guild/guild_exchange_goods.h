#pragma once
// The cell for one kind of hero shards in the members' exchange. It only shows whether its kind is chosen;
// the choice itself is kept by the panel or screen, as an id with an amount.
#include "data/guild/guild_market.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"

struct GuildShopExchangeGoodsModel {
  ExchangeGoods goods;  // id 0: an empty slot
  bool IsSelected = false;
  Action<ExchangeGoods> CallBack{};
};

class GuildShopExchangeGoods : public OSAItem<GuildShopExchangeGoodsModel> {
 public:
  void UpdateViews() override;
  void OnClickGoods();

  Ref<ItemCommonPrefab> Goods;
  Ref<Object> SelectedNode;
  DESCRIBE(Goods, SelectedNode)
  ACTIONS(OnClickGoods)
};
