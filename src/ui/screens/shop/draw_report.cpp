/*
 * Turns a finished draw into analytics events. ReportDraw sends an order to one of two reporters:
 * ReportSupplyBox for pools of the Equip group with discount slot 0, and ReportRecruit for the
 * rest. Both get the way of payment from PaymentOf, and the store type of the row then decides
 * which events go out.
 */
#include "ui/screens/shop/draw_report.h"

#include "data/player/analytics_events.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "framework/enumerations/shop.h"
#include "platform/analytics.h"
#include "shop.pb.h"
#include "tables/shop_tables.h"
#include "ui/screens/shop/open_box.h"
#include "util/time_help.h"

using Const::TableDefine::StoreType;
using proto::shop::RspGacha;
using ShuShuEvent::CardBoxType;
using ShuShuEvent::OpenBoxType;

namespace {

// The order of the tests matters: a free draw counts as Ads even if its cost also speaks of
// tickets, and tickets go before the currency. Whatever is not gold after that is reported as Gem.
OpenBoxType PaymentOf(const DrawOrder& order, const DrawCost& cost) {
  if (order.free) return OpenBoxType::Ads;
  if (cost.tickets) return OpenBoxType::Item;
  return cost.item == Const::GoldID ? OpenBoxType::Gold : OpenBoxType::Gem;
}

void ReportSupplyBox(const DRShop& row, int32_t count, OpenBoxType paid, const RspGacha& won) {
  // The last entry of ItemId names the ticket; a row without entries reports 0.
  const int32_t ticket = row.ItemId.empty() ? 0 : row.ItemId.Last().first;
  // Goes out in addition to the events below, for gem payments alone.
  if (paid == OpenBoxType::Gem)
    ChannelLogic::SendShuShuEvent("gem_box", {{"box_qua", engine::NameOf(StoreType(row.Type))},
                                              {"type", std::to_string(count)},
                                              {"box_content", std::to_string(ticket)}});
  // One id for each result, p_rewards after rewards. Repeated goods stay repeated, and their
  // counts are not carried along.
  IntList ids;
  for (auto& result : won.rewards()) ids.push_back(engine::ParseOr0(result.id()));
  for (auto& result : won.p_rewards()) ids.push_back(engine::ParseOr0(result.id()));

  if (StoreType(row.Type) == StoreType::TimelessSupplyBox) {
    const bool limited = IsLimitedEdition(Global<Shop>().Pool(row).get(), Utils::TimeHelp::CurTime());
    return MDEvent_DrawCard(count, ticket, limited ? CardBoxType::LimitS : CardBoxType::S, paid, ids);
  }
  // Index 1 is the silver box; every other index is reported as gold.
  const bool silver = BoxIndex(row) == 1;
  MDEvent_DrawCard(1, ticket, silver ? CardBoxType::Silver : CardBoxType::Gold, paid, ids);
  ChannelLogic::SendShuShuEvent("TreasureBox_Buy", {{"box_type", silver ? "银宝箱" : "金宝箱"},
                                                    {"buy_type", ShuShuEvent::getOpenBoxType(paid)}});
}

void ReportRecruit(const DRShop& row, int32_t count, OpenBoxType paid, const RspGacha& won) {
  // The enum value is used as an index without a check, so a new or reordered OpenBoxType needs
  // the same change here.
  constexpr const char* kCostTypes[] = {"Item", "Gold", "Diamond", "Free"};  // by OpenBoxType
  const std::string costType = kCostTypes[int(paid)];
  const ShuShuEvent::Draws rewards(won.rewards().begin(), won.rewards().end());
  // Unlike rewards, which go out one by one, the extras are summed by item id.
  const IntMap extra = GoodsOf({won.p_rewards().begin(), won.p_rewards().end()});
  // Pet chips and hero draws have an event of their own; the two calls at the end are made for
  // every store type that gets here.
  if (StoreType(row.Type) == StoreType::PetChip) MDEvent_PetRecruit(costType, count, rewards, extra);
  if (StoreType(row.Type) == StoreType::RoleRecruit)
    ChannelLogic::SetShuShuUserProperties("total_RecruitTimes", std::to_string(count), "user_add");
  MDEvent_CommonRecruitActivity(row, costType, count, rewards, extra);
  MDEvent_RoleRecruit(row.Type, costType, count, rewards, extra);
}

}  // namespace

void ReportDraw(const DrawOrder& order, const DrawCost& cost, const RspGacha& won) {
  const bool box = GroupOfStore(order.row->Type) == PoolGroup::Equip && order.discountSlot == 0;
  (box ? ReportSupplyBox : ReportRecruit)(*order.row, order.count, PaymentOf(order, cost), won);
}
