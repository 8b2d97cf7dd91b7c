#pragma once
// The guild's three ways to get goods: the shop, the board on which members exchange hero shards, and the
// auction whose price they bargain down together. Screens follow the `Changed` events of the two records.
#include "data/core/held.h"

namespace proto::guild {
class ExchangeSingleInfo;
class GuildAuctionInfo;
class GuildShopExchangeInfo;
class GuildShopInfo;
}  // namespace proto::guild

struct ExchangeGoods {
  int32_t id = 0, num = 0;  // id 0: none
};

class GuildMarket : public Feature {
 public:
  Held<proto::guild::GuildShopInfo> GuildShopInfo_New;  // with the exchange board
  Held<proto::guild::GuildAuctionInfo> GuildAuctionData;

  const proto::guild::GuildShopExchangeInfo& Board() const;
  int32_t GetGoodsBuyCnt(int32_t goodsId) const;
  // The server withholds the auction from a member who has just changed guilds; the boss is closed as well.
  bool AuctionIsOpen() const;

  Task<bool> RpcGuildShop(bool overlay = true);
  Task<bool> RpcGuildShopBuy(int32_t goodsId);

  // An offer's id is its poster's user id.
  Task<bool> RpcGuildShopSendExchangeGoods(std::vector<ExchangeGoods> offered, ExchangeGoods wanted);
  Task<bool> RpcGuildShopExchangeGoods(std::string offerId, ExchangeGoods chosen);
  Task<bool> RpcGuildShopCancelExchange(std::string offerId);

  Task<bool> RpcGuildAuctionInfo(bool overlay = true);
  Task<bool> RpcGuildAuctionCut();
  Task<bool> RpcGuildAuctionBuy();

  // The server's pushes.
  void UodateGuildShopExchangeData(const proto::guild::ExchangeSingleInfo& offer);
  void UpdateAuctionData(const proto::guild::GuildAuctionInfo& pushed);
};
