/*
 * Keeps the player's discount slots, a map by slot id, in step with the server. One call fills the
 * whole map; after that a reroll replaces one slot, and a draw replaces the pool inside one slot.
 * A draw also reaches into the record of Shop, because the regular pool of the same schedule shows
 * the same box level. Failures come back as false or null and leave the held data as it was.
 */
#include "data/shop/discount_draws.h"

#include "data/core/ask_into.h"
#include "data/core/loads.h"
#include "data/player/analytics_events.h"
#include "framework/constants.h"
#include "shop.pb.h"
#include "tables/shop_tables.h"
#include "util/table.h"
#include "util/time_help.h"

using namespace proto::shop;
using Utils::Table::Load;

namespace {

RandomGachaReq RequestFor(int32_t id) {
  RandomGachaReq request;
  request.set_id(id);
  return request;
}

// The regular pool of the same schedule shows the box level that the discount draw has raised.
void CopyBoxLevel(const RandomGacha& drawn) {
  // Two things must hold before the level is copied: the shop row gives box experience, and the
  // regular pool of that row has the same schedule id as the drawn unit. Without the second check
  // the level of one schedule would overwrite that of another.
  const GachaUnit& unit = drawn.gacha().unit();
  const auto row = Load<DRShop>(unit.shop_id());
  const auto regular = row && row->BoxExp > 0 ? Global<Shop>().Pool(*row) : nullptr;
  if (!regular || regular->id() != unit.id()) return;
  Global<Shop>().ShopInfo.Change([&](ShopInfo& shop) {
    *GroupIn(shop, GroupOfStore(row->Type)).mutable_gacha_box_privilege() = drawn.gacha_box_privilege();
  });
}

}  // namespace

DiscountDraws::Slot DiscountDraws::GetOpenRandomGacha() const {
  const int64_t now = Utils::TimeHelp::CurTime();
  Slot open;
  for (auto& [id, slot] : InOrder(DailyDiscountInfo->data())) {
    const GachaUnit& unit = slot.gacha().unit();
    // The end is exclusive: a slot from 100 to 200 is open at 100 and closed at 200. The loop runs
    // on after a hit, so a later open slot replaces an earlier one.
    if (unit.start_time() <= now && now < unit.end_time()) open = {id, DailyDiscountInfo.Part(&slot.gacha())};
  }
  return open;
}

Task<bool> DiscountDraws::InitDailyDiscountInfo(bool overlay) {
  return LoadInto({"rpc_random_gacha_info", "", overlay}, DailyDiscountInfo);
}

Task<bool> DiscountDraws::RandomDailyDiscountInfo(int32_t id) {
  const auto answer = co_await Ask<RandomGacha>({"rpc_random_gacha_refresh", RequestFor(id), true});
  if (!answer) co_return false;
  // Writing through the index would add a slot that the map does not have. The reroll itself
  // succeeded, so the result is still true.
  if (!DailyDiscountInfo->data().contains(id)) co_return true;
  DailyDiscountInfo.Change([&](auto& all) { (*all.mutable_data())[id] = *answer; });
  MDEvent_DailyDiscountDraw_refresh(id, answer->gacha().discount(), answer->gacha().unit().id(),
                                    Const::DiamondID, Load<DRRandomGacha>(id)->RefreshPrice);
  co_return true;
}

Task<DrawAnswer> DiscountDraws::RpcRandomGacha(int32_t id) {
  const auto answer = co_await Ask<RandomGachaRes>({"rpc_random_gacha", RequestFor(id), true});
  if (!answer) co_return nullptr;
  if (DailyDiscountInfo->data().contains(id)) {
    DailyDiscountInfo.Change(
        [&](auto& all) { *(*all.mutable_data())[id].mutable_gacha() = answer->gacha().gacha(); });
    CopyBoxLevel(answer->gacha());
  }
  const auto won = std::make_shared<RspGacha>();
  *won->mutable_rewards() = answer->rewards();
  *won->mutable_p_rewards() = answer->p_rewards();
  co_return won;
}
