/*
 * Loads and buys from the shops with their own currency, one held record per shop. Queries and
 * purchases of a shop use the same server call and differ in the action and the extra text of the
 * request; every answer carries the shop's new state, which replaces the held one. The void and
 * crystal shops have a call each, while common, guild and activity shops share one and are told
 * apart by the shop id. Start ties the activity shops to the activity list, so they load without a
 * screen asking.
 */
#include "data/shop/exchange_shops.h"

#include "data/activities/activities.h"
#include "data/core/ask_into.h"
#include "data/core/loads.h"
#include "shop.pb.h"
#include "tables/activity_tables.h"

using namespace proto::shop;

namespace {

template <class Request>
Request RequestOf(ShopAction action, const std::string& extra = "") {
  Request request;
  request.set_action(action);
  request.set_extra(extra);
  return request;
}

// Both numbers are sent as text within the one extra field of the request.
std::string PurchaseText(int32_t position, int32_t num) {
  return engine::WriteRecord(TextMap{{"pos", std::to_string(position)}, {"num", std::to_string(num)}});
}

CommonShopReq QueryOf(int32_t shopId) {
  return RequestOf<CommonShopReq>(COMMONSHOP_GET, std::to_string(shopId));
}

// The shop is captured by reference and written when the answer arrives, so it must outlive the
// call. The members of the feature do, and so do the entries of ActivityShopInfo, which a std::map
// keeps in place as others are added.
template <class Answer, class Message>
Task<bool> AskShop(Call call, Held<Message>& shop) {
  return AskDone(std::move(call), [&shop](const std::string& json) { shop.Store(FromJson<Answer>(json)); });
}

}  // namespace

void ExchangeShops::Start() {
  auto& list = Global<Activities>().ActivityInfoList;
  list.Changed.Add(this, &ExchangeShops::InitActivitShopInfo);
  // The list may have arrived before this feature started, in which case its Changed event has
  // already passed.
  if (list.Loaded()) Spawn(InitActivitShopInfo());
}

Shared<const CommonShopInfo> ExchangeShops::GetActivityShop(int32_t activityType) const {
  const auto found = ActivityShopInfo.find(activityType);
  // An entry alone proves nothing: asking for a shop creates it before the answer is there, and a
  // failed request leaves it empty.
  return found != ActivityShopInfo.end() && found->second.Loaded() ? found->second.Get() : nullptr;
}

Task<bool> ExchangeShops::RepVacuityShop(ReqVacuityShop request) {
  return AskShop<RspVacuityShop>({"rpc_vacuity_shop", request, true}, VacuityShopInfo);
}

Task<bool> ExchangeShops::UpdateVacuityShop() {
  return RepVacuityShop(RequestOf<ReqVacuityShop>(VACUITY_GET));
}

Task<bool> ExchangeShops::RepCostVacuityShop(int32_t position, int32_t num) {
  return RepVacuityShop(RequestOf<ReqVacuityShop>(VACUITY_BUY, PurchaseText(position, num)));
}

// Queries, purchases and keepsake exchanges all pass through here, so each of them refreshes the
// same record.
Task<bool> ExchangeShops::RepCrystalShop(ReqCrystalShop request) {
  return AskShop<RspCrystalShop>({"rpc_crystal_shop", request, true}, CrystalShopInfo);
}

Task<bool> ExchangeShops::UpdateCrystalShop() {
  return RepCrystalShop(RequestOf<ReqCrystalShop>(CRYSTAL_GET));
}

Task<bool> ExchangeShops::RepCostCrystalShop(int32_t position, int32_t num) {
  return RepCrystalShop(RequestOf<ReqCrystalShop>(CRYSTAL_BUY, PurchaseText(position, num)));
}

// The keepsakes take the place of position and number in the extra text.
Task<bool> ExchangeShops::RepExchangeCrystal(StringList keepsakes) {
  return RepCrystalShop(RequestOf<ReqCrystalShop>(CRYSTAL_CHANGE, engine::WriteRecord(keepsakes)));
}

Task<bool> ExchangeShops::InitCommonShopInfo() {
  return LoadInto<CommonShopRes>({"rpc_common_shop", QueryOf(kCommonShopId), true}, CommonShopInfo);
}

Task<bool> ExchangeShops::InitGuildShopInfo() {
  return LoadInto<CommonShopRes>({"rpc_common_shop", QueryOf(kGuildCommonShopId), true}, GuildShopInfo);
}

Task<bool> ExchangeShops::ReqCommonShopInfo(CommonShopReq request) {
  return AskShop<CommonShopRes>({"rpc_common_shop", request, true}, CommonShopInfo);
}

Task<bool> ExchangeShops::ReqGuildShopInfo(CommonShopReq request) {
  return AskShop<CommonShopRes>({"rpc_common_shop", request, true}, GuildShopInfo);
}

Task<bool> ExchangeShops::ReqActivityShopInfo(CommonShopReq request, int32_t activityType) {
  // The index creates the entry if this activity type has none yet.
  return AskShop<CommonShopRes>({"rpc_common_shop", request, true}, ActivityShopInfo[activityType]);
}

Task<> ExchangeShops::InitActivitShopInfo() {
  for (const OpenActivity& activity : Global<Activities>().Running()) {
    if (activity.row->Type != int32_t(Const::TableDefine::FestivalActivityType::Shop)) continue;
    // The shop is asked for by RelatId but stored by ActivityType: an activity of type 7 with
    // RelatId 2001 asks for shop 2001 and keeps it under 7.
    const Call query{"rpc_common_shop", QueryOf(activity.row->RelatId)};
    auto& shop = ActivityShopInfo[activity.row->ActivityType];
    // The call is skipped only if this very query was made and its shop is held. Checking the shop
    // alone would keep an old one when the same activity type returns with another shop id.
    if (!Global<Loads>().Has(query) || !shop.Loaded()) co_await LoadInto<CommonShopRes>(query, shop);
  }
}
