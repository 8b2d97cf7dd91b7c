/*
 * Runs the lucky draw: its wheel, its chests for draws made, its shop and its gift packs.
 * RpcLuckyDrawData fills LuckyDrawInfo, which the getters read and the later operations update
 * from the server's answers. A turn replaces only the base info, a chest adds its id, and a
 * purchase sets one count. Purchases are reported to analytics after they are stored, and a failed
 * call changes nothing.
 */
#include "data/activities/lucky_draw.h"

#include "activity.pb.h"
#include "data/activities/draw_activity.h"
#include "data/core/ask_into.h"
#include "platform/analytics.h"
#include "tables/activity_tables.h"
#include "tables/draw_tables.h"
#include "tables/item_tables.h"
#include "util/contains.h"

namespace messages = proto::activity;
using Utils::Table::Load;

namespace {

// For requests that carry nothing but an id; the type must have set_id.
template <class Request>
Call CallFor(const char* call, int32_t id) {
  Request request;
  request.set_id(id);
  return {call, request, true};
}

void ReportExchange(Row<DRLuckyDrawShop> goods) {
  // Only the first entry of Item is reported, and an empty one has no first entry to read.
  if (!goods || goods->Item.empty()) return;
  const auto& [id, count] = *goods->Item.begin();
  // Goods whose item is not in the table go unreported, as there would be no name to send.
  if (const auto item = Load<DRItem>(id))
    ChannelLogic::SendShuShuEvent("UILuckyDraw_exchange_items",
                                  {{"items_name", item->Name}, {"items_num", std::to_string(count)}});
}

void ReportGift(Row<DRLuckyDrawGift> pack) {
  if (!pack || pack->PurchaseCost.empty()) return;
  // Sends the amount of the first cost, without saying which item it is paid in.
  const std::string price = std::to_string(pack->PurchaseCost.begin()->second);
  ChannelLogic::SendShuShuEvent("UILuckyDraw_shop_gifts",
                                {{"shop_items", pack->GiftName}, {"cost_ dim", price}});
}

}  // namespace

std::vector<Milestone> LuckyChests(const messages::LuckyDrawInfo& info, int32_t content) {
  std::vector<Milestone> chests;
  // A chest's goal is a number of draws, compared with draw_value(); it counts as claimed once its
  // id is in luckybox().
  for (const auto* row : Utils::Table::Group(&DRLuckyDrawReward::ActivityID, content))
    chests.push_back({row->Id, float(row->NumberofDraws), float(info.baseinfo().draw_value()),
                      Contains(info.luckybox(), row->Id), row->Award});
  return chests;
}

OpenActivity LuckyDraw::Activity() const {
  return DrawActivityOf(Const::TableDefine::FestivalActivityType::LuckyDraw);
}

const DRLuckyDrawData& LuckyDraw::Wheel() const {
  const auto named = Load<DRLuckyDrawData>(LuckyDrawInfo->baseinfo().id());
  // When the record names no known wheel, the first one in the table stands in. The table must not
  // be empty, since the result is dereferenced.
  return named ? *named : *Utils::Table::FindItem<DRLuckyDrawData>([](auto&) { return true; });
}

std::vector<Milestone> LuckyDraw::Chests() const {
  // RelatId, and not the activity's own id, selects the group of chests.
  return LuckyChests(*LuckyDrawInfo, Activity().row->RelatId);
}

// An unset field reads as 0, so a record without it also counts as having a free draw.
bool LuckyDraw::HasFreeDraw() const { return LuckyDrawInfo->baseinfo().free_draw_time() < 1; }

Task<bool> LuckyDraw::RpcLuckyDrawData() { return AskInto({"rpc_Lucky_draw_info", "", true}, LuckyDrawInfo); }

Task<std::optional<int32_t>> LuckyDraw::RpcLuckyDrawTurn(int32_t count, bool free) {
  messages::RpcLuckyDrawStart request;
  request.set_isfree(free);
  request.set_draw_cnt(count);
  // The same message type serves as request and answer; the answer fills in the base info and the
  // slot won.
  const auto answer = co_await Ask<messages::RpcLuckyDrawStart>({"rpc_lucky_draw_start", request, true});
  if (!answer) co_return std::nullopt;
  LuckyDrawInfo.Change([&](auto& info) { *info.mutable_baseinfo() = answer->baseinfo(); });
  co_return answer->reward_index();
}

Task<bool> LuckyDraw::RpcLuckyDrawBoxReceived(int32_t id) {
  using Box = messages::RpcLuckyDrawBoxReceived;
  const auto answer = co_await Ask<Box>(CallFor<Box>("rpc_lucky_draw_box_received", id));
  // Adding the id is what makes LuckyChests show the chest as claimed. The id comes from the
  // answer, not from the argument.
  if (answer) LuckyDrawInfo.Change([&](auto& info) { info.add_luckybox(answer->id()); });
  co_return answer.has_value();
}

Task<bool> LuckyDraw::RpcLuckyDrawShopBuy(int32_t id) {
  const Call call = CallFor<messages::RpcLuckyDrawShopBuy>("rpc_lucky_draw_shop_buy", id);
  const auto bought = co_await Ask<messages::LuckyDrawShop>(call);
  if (!bought) co_return false;
  LuckyDrawInfo.Change(
      [&](auto& info) { SetTimesBought(*info.mutable_shops(), bought->id(), bought->buy_cnt()); });
  // The row is loaded by the id that the server confirmed; ReportExchange copes with a missing
  // one.
  ReportExchange(Load<DRLuckyDrawShop>(bought->id()));
  co_return true;
}

Task<bool> LuckyDraw::RpcLuckyDrawGiftBuy(int32_t id) {
  const Call call = CallFor<messages::RpcLuckyDrawBuyGift>("rpc_lucky_draw_gift_buy", id);
  const auto bought = co_await Ask<messages::LuckyDrawShop>(call);
  if (!bought) co_return false;
  LuckyDrawInfo.Change(
      [&](auto& info) { SetTimesBought(*info.mutable_gifts(), bought->id(), bought->buy_cnt()); });
  ReportGift(Load<DRLuckyDrawGift>(bought->id()));
  // Raised after the new count is stored, so listeners read current data. A failed purchase
  // returns earlier and raises nothing.
  OnLuckyDrawCostItemChange.Raise();
  co_return true;
}
