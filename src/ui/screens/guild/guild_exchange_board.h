#pragma once
// The board on which members offer hero shards, and the panel in which the player takes one of the offers.
// His own offer is put together in UIGuildShopExchange.
#include "ui/screens/guild/guild_exchange_goods.h"
#include "util/shared.h"

class GuildShopExchangePanel : public GameComponent {
 public:
  void InitData(Shared<const proto::guild::ExchangeSingleInfo> offer);
  Task<> OnClickExchageOK();
  void OnClickExchageCancel() { Hide(); }
  // An offer is known only by its poster, so confirming yesterday's would take the one he posted today.
  void CloseWhenOfferIsGone();

  Ref<ItemCommonPrefab> SelfOutGoods;  // what the player gives
  Prefab SelfInGoodsTemp;              // a GuildShopExchangeGoods for each kind that he can get
  Ref<Object> SelfInGoodsTempParent;
  DESCRIBE(SelfOutGoods, SelfInGoodsTemp, SelfInGoodsTempParent)
  ACTIONS(OnClickExchageOK, OnClickExchageCancel)

 private:
  void ChooseGoods(ExchangeGoods goods);

  Shared<const proto::guild::ExchangeSingleInfo> Info;
  ExchangeGoods SelectedData;
};

class GuildShopExchange : public GameComponent {
 public:
  void InitData();  // from then on it follows the held board
  void OnClickSendExchage() { Utils::UI::OpenUI("UIGuildShopExchange"); }

  Ref<OSAListAdapter> itemlist;
  Ref<GuildShopExchangePanel> ExchangePanel;
  Ref<Label> Desc1, Desc2;  // own offers that were taken, and others' offers that he took
  Ref<Object> NoExchange;
  DESCRIBE(itemlist, ExchangePanel, Desc1, Desc2, NoExchange)
  ACTIONS(OnClickSendExchage)

 private:
  void UpdateItems();
  void OnClickExchageOrCancel(std::string posterId);
};
