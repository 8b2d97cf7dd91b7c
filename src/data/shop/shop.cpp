/*
 * Sends the purchases and draws of the main shop and folds the answers into one shared record,
 * ShopInfo. Purchases through AskShop store the whole answer, in the user data as well; a draw
 * replaces its pool group, and other calls replace one section, add one entry or store nothing.
 * Prices come from the draw rules, fed with the stored pool and the wallet. State changes only
 * after the server has agreed, so a failed call leaves the record as it was.
 */
#include "data/shop/shop.h"

#include "data/activities/activities.h"
#include "data/core/ask_into.h"
#include "data/machines/pets.h"
#include "data/player/player_account.h"
#include "data/player/price.h"
#include "data/player/wallet.h"
#include "shop.pb.h"
#include "tables/pass_tables.h"
#include "tables/shop_tables.h"
#include "user.pb.h"
#include "util/contains.h"
#include "util/time_help.h"

using Const::TableDefine::ShopRspType;
using ShopRecord = proto::shop::ShopInfo;

namespace {

// Asks for a section of the shop record and replaces it by the answer.
template <class Section>
Task<bool> AskSection(Call call, Section* (ShopRecord::*section)()) {
  // The pointer to the section's accessor is captured by value, since the answer comes after this
  // function has returned. Sections other than the chosen one keep their state.
  return AskDone(std::move(call), [section](const std::string& json) {
    Global<Shop>().ShopInfo.Change([&](ShopRecord& shop) { *(shop.*section)() = FromJson<Section>(json); });
  });
}

}  // namespace

Shared<const proto::shop::GachaUnit> Shop::Pool(const DRShop& row) const {
  return ShopInfo.Part(FindPool(*ShopInfo, row));
}

DrawCost Shop::PriceOf(const DRShop& row, int32_t count) const {
  return DrawPrice(row, count, Pool(row).get(), [](int32_t id) { return Global<Wallet>().GetItemCount(id); });
}

bool Shop::HasTickets(const DRShop& row, int32_t count) const {
  const DrawCost cost = PriceOf(row, count);
  // The price may name tickets that the player lacks, when the pool takes nothing else; hence the
  // second check. The count must also fit into what is left of the daily limit.
  return cost.tickets && CanPay(cost.Price()) &&
         count <= DrawsLeftToday(row, Pool(row).get(), Utils::TimeHelp::CurTime());
}

bool Shop::GoodsAreDoubled() const {
  return Global<Activities>().Open(Const::TableDefine::FestivalActivityType::DoubleShop).id != 0;
}

Task<bool> Shop::BuyShop(proto::shop::ShopAction action, int32_t id, int32_t shopType, bool free) {
  proto::shop::ReqShop request;
  request.set_action(action);
  request.set_shop_type(shopType);
  request.set_free(free);
  // An id of 0 leaves the extra text unset, as when the shop is merely refreshed.
  if (id > 0) request.set_extra(std::to_string(id));
  return AskShop(std::move(request));
}

Task<bool> Shop::BuySlot(proto::shop::DailyShopItem shown) {
  const auto slot = Utils::Table::Load<DRDailyShop>(shown.shop_id());
  proto::shop::ReqShop request;
  request.set_action(proto::shop::BUY_ITEM);
  request.set_shop_type(slot->ShopType);
  // The slot is bought by its position, and the goods as the player saw them go along. They are
  // moved last, after their shop id has been read.
  request.set_extra(std::to_string(slot->Position));
  *request.mutable_slot() = std::move(shown);
  return AskShop(std::move(request));
}

Task<bool> Shop::AskShop(proto::shop::ReqShop request) {
  // Anything but a plain query counts as a purchase and sets the third field of the call.
  const bool buys = request.action() != proto::shop::GET;
  const auto answer = co_await Ask<proto::shop::RspShop>({"rpc_shop", request, buys});
  if (!answer) co_return false;
  Global<PlayerAccount>().UserInfo.Store(*answer);
  ShopInfo.Store(*answer);
  // Goes by the type that was asked for, so a mere refresh of the pet shop raises the event too.
  if (ShopRspType(request.shop_type()) == ShopRspType::PetShopType)
    Global<Pets>().UpdatePetInfoPage.Raise(false);
  co_return true;
}

Task<bool> Shop::RefreshShopWhenTimeOver(ShopRspType type) {
  return BuyShop(proto::shop::GET, 0, int32_t(type));
}

Task<DrawAnswer> Shop::PrcBuyEquipGacha(Row<DRShop> row, int32_t count, bool free) {
  proto::shop::ReqGacha request;
  request.set_shop_id(row->Id);
  request.set_count(count);
  request.set_free(free);
  // The group and the use of tickets are settled before the request, because the answer changes
  // the pool, and with it the price that PriceOf would give. A free draw uses no tickets.
  const PoolGroup group = GroupOfStore(row->Type);
  const bool tickets = !free && PriceOf(*row, count).tickets;
  const DrawAnswer answer = co_await AskShared<proto::shop::RspGacha>({"rpc_gacha", request, true});
  if (!answer) co_return nullptr;
  // The answer holds the whole group, so its other pools and its box level are replaced as well.
  ShopInfo.Change([&](ShopRecord& shop) { GroupIn(shop, group) = answer->gacha(); });
  // The answer to a draw is not stored in the wallet here, so the spent tickets show up through a
  // fresh item list.
  if (tickets) co_await ReqItemInfo();  // the draw is made, whether this is answered or not
  co_return answer;
}

// The answer is the activity group alone, even though the request names one schedule and one
// reward.
Task<bool> Shop::ReqReceiveGachaTimesAward(int32_t scheduleId, int32_t rewardId) {
  proto::shop::GachaTimesRewardReq request;
  request.set_id(scheduleId);
  request.set_reward_id(rewardId);
  return AskSection({"rpc_gacha_times_reward", request, true}, &ShopRecord::mutable_activity_gacha);
}

Task<> Shop::ReqItemInfo() {
  // The wallet's change count is read before the request goes out and handed over with the answer.
  // Reading it on arrival would hide changes made in between.
  const auto store = [changes = Global<Wallet>().Changes()](const std::string& json) {
    Global<Wallet>().TakeAnswer(json, changes);
  };
  co_await AskDone({"rpc_items_info", "", true}, store);
}

Task<bool> Shop::PrcBuyShopLevel(int32_t shopId) {
  const bool bought = co_await AskDone({"rpc_shop_level_buy", shopId, true});
  // The answer brings no shop data that is used here, so the purchase is noted by hand. The check
  // keeps an id from being listed twice.
  if (bought && !Contains(ShopInfo->shop_level_buys(), shopId))
    ShopInfo.Change([&](ShopRecord& shop) { shop.add_shop_level_buys(shopId); });
  co_return bought;
}

Task<bool> Shop::PrcBuyShopGold(int32_t shopId) {
  return AskSection({"rpc_shop_daily_gold", shopId, true}, &ShopRecord::mutable_daily_shop_gold);
}

// Reports success only; neither the shop record nor the wallet is updated here.
Task<bool> Shop::PrcBuyShopGems(int32_t shopId) { return AskDone({"rpc_shop_buy", shopId, true}); }

Task<bool> Shop::RpcDailyShopInfo() {
  return AskSection({"rpc_daily_shop_info"}, &ShopRecord::mutable_daily_shop);
}

Task<bool> Shop::PrcAdsDailyShop() {
  return AskSection({"rpc_daily_shop_refresh", "", true}, &ShopRecord::mutable_daily_shop);
}

// Buys by position, not by row id. The answer replaces the whole daily shop, so the other slots
// are brought up to date too.
Task<bool> Shop::PrcBuyDailyShop(int32_t position) {
  return AskSection({"rpc_daily_shop_buy", position, true}, &ShopRecord::mutable_daily_shop);
}
