#include "ui/screens/shop/buy_draw.h"

#include "data/heroes/heroes.h"
#include "data/player/price.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"
#include "data/shop/discount_draws.h"
#include "engine/core/text.h"
#include "framework/enumerations/items.h"
#include "framework/enumerations/shop.h"
#include "framework/open_ui.h"
#include "framework/tips.h"
#include "inventory.pb.h"
#include "shop.pb.h"
#include "tables/draw_tables.h"
#include "tables/shop_tables.h"
#include "ui/framework/ui_display.h"
#include "ui/screens/heroes/show_recruit.h"
#include "ui/screens/shop/draw_report.h"
#include "ui/screens/shop/open_box.h"
#include "ui/widgets/draw.h"
#include "ui/widgets/item_look.h"
#include "util/collections.h"
#include "util/item_kind.h"
#include "util/time_help.h"

using Const::TableDefine::StoreType;
using proto::shop::GachaResUnit;
using proto::shop::RspGacha;
using Utils::UI::OpenUITips;

namespace {

constexpr struct {
  StoreType store;
  RedDotType dot;
} kDots[] = {
    {StoreType::NormalSupplyBox, RedDotType::Shop},
    {StoreType::PetChip, RedDotType::PetInfo},
    {StoreType::PetChip, RedDotType::PetRecruit},
    {StoreType::PetChip, RedDotType::PetSupport},
    {StoreType::PetChip, RedDotType::PetSyn},
    {StoreType::RoleRecruit, RedDotType::RoleRecruit},
    {StoreType::SpecialRecruit, RedDotType::ChipRecruit},
    {StoreType::BlindBox, RedDotType::BlindBox},
    {StoreType::GemsRole, RedDotType::BlindBox},
    {StoreType::ActivityGacha, RedDotType::NewActivity},
    {StoreType::ActivityGacha, RedDotType::PayGachaActivity},
    {StoreType::ActivityGacha, RedDotType::FestivalActivity},
};

bool IsHero(const GachaResUnit& result) {
  return Utils::Game::GetItemType(engine::ParseOr0(result.id())) == Const::TableDefine::TableType::Role;
}

bool CanAfford(const DRShop& row, const DrawCost& cost) {
  if (cost.item == 0) return false;
  if (StoreType(row.Type) != StoreType::BlindBox)
    return RequirePrice(cost.Price(), {Global<Shop>(), [] { Global<Wallet>().RefreshWalle(); }});
  if (CanPayOrToast(cost.Price())) return true;
  Utils::UI::OpenUI("UIBlindGiftBag");
  return false;
}

// The moment that CalmDraws begins.
constexpr double kCalmSeconds = 0.7;
struct DrawCalm {
  double begin = -kCalmSeconds;  // real time
};
bool IsCalm() { return Now().real < App::State<DrawCalm>().begin + kCalmSeconds; }
Task<> WatchResult(Utils::UI::Opening result) {
  co_await result.Closed();
  CalmDraws();
  for (; IsCalm(); co_await NextStep())
    if (Utils::UI::IsOpen("UIAward")) CalmDraws();
}

Utils::UI::Opening OpenResult(const DrawOrder& order, const RspGacha& won) {
  // Buying again is a regular draw, at the price that the result screen shows.
  const auto again = [row = order.row, done = order.done](int32_t count) {
    Spawn(BuyDraw({.row = row, .count = count, .done = done}));
  };
  ShuShuEvent::Draws rewards(won.rewards().begin(), won.rewards().end());
  const ShuShuEvent::Draws extra(won.p_rewards().begin(), won.p_rewards().end());
  const auto type = StoreType(order.row->Type);
  const bool recruit = type == StoreType::RoleRecruit || type == StoreType::GemsRole;
  if (recruit) {
    const Action<> sameAgain{Global<Shop>(), [again, count = order.count] { again(count); }};
    return Utils::UI::OpenUI("UIShowRecruit", Utils::UIParameter::UIShowRecruit{order.row, sameAgain, rewards,
                                                                                extra, order.count});
  }
  Utils::Collections::StableSort(rewards, [](const GachaResUnit& result) { return result.tag() != 0; });
  return Utils::UI::OpenUI("UIOpenBox",
                           Utils::UIParameter::UIOpenBox{order.row, rewards, extra, {Global<Shop>(), again}});
}

// A result screen still offers to draw again when its pool's time is over.
bool HasEnded(const DrawOrder& order) {
  if (order.discountSlot != 0) return Global<DiscountDraws>().GetOpenRandomGacha().id != order.discountSlot;
  const auto pool = Global<Shop>().Pool(*order.row);
  if (!pool) return Global<Shop>().ShopInfo.Loaded();  // the server no longer lists it
  if (pool->end_time() == 0 || pool->end_time() > Utils::TimeHelp::CurTime()) return false;
  const auto schedule = Utils::Table::Load<DRGachaSchedule>(pool->id());
  if (!schedule || schedule->Group == 0) return bool(schedule);
  // The next turn of its group may be sold under the same shop row.
  return std::ranges::any_of(Utils::Table::Group(&DRGachaSchedule::Group, schedule->Group),
                             [&](const DRGachaSchedule* turn) { return turn->ShopId != schedule->ShopId; });
}

Task<DrawAnswer> Send(const DrawOrder& order) {
  if (order.discountSlot != 0) return Global<DiscountDraws>().RpcRandomGacha(order.discountSlot);
  return Global<Shop>().PrcBuyEquipGacha(order.row, order.count, order.free);
}

}  // namespace

void CalmDraws() { App::State<DrawCalm>().begin = Now().real; }

DrawCost CostOf(const DrawOrder& order) {
  if (order.discountSlot == 0) return Global<Shop>().PriceOf(*order.row, order.count);
  const auto* slot = Find(Global<DiscountDraws>().DailyDiscountInfo->data(), order.discountSlot);
  return DiscountPrice(*order.row, Global<Shop>().Pool(*order.row).get(),
                       slot ? slot->gacha().discount() : 1);
}

int32_t DrawsLeft(const DrawOrder& order) {
  if (order.discountSlot == 0)
    return DrawsLeftToday(*order.row, Global<Shop>().Pool(*order.row).get(), Utils::TimeHelp::CurTime());
  const auto* slot = Find(Global<DiscountDraws>().DailyDiscountInfo->data(), order.discountSlot);
  const int32_t allowed = Utils::Table::Load<DRRandomGacha>(order.discountSlot)->GachaTimes;
  return slot ? std::max(0, allowed - slot->gacha().unit().daily_count()) * kTenDraw : 0;
}

Task<bool> BuyDraw(DrawOrder order) {
  if (ClickLock::Held()) co_return false;
  if (HasEnded(order)) {
    OpenUITips(order.discountSlot != 0 ? "Shop_GoodsChanged" : "Tips_ActivityEnd", true);
    co_return false;
  }
  if (DrawsLeft(order) < order.count) {
    OpenUITips("Tips_ReachMax", true);
    co_return false;
  }
  const DrawCost cost = CostOf(order);
  if (!order.free && !cost.tickets && IsCalm()) co_return false;
  if (!order.free && !CanAfford(*order.row, cost)) co_return false;

  DrawAnswer won;
  {
    const ClickLock lock;
    won = co_await Send(order);
    if (!won) co_return false;
    ReportDraw(order, cost, *won);
    if (order.animate) co_await order.animate(BestQualityOf({won->rewards().begin(), won->rewards().end()}));
  }
  Spawn(WatchResult(OpenResult(order, *won)));
  Global<Wallet>().RefreshWalle();
  order.done();
  UpdateRedHot(RedDotType::Role);
  for (auto [store, dot] : kDots)
    if (store == StoreType(order.row->Type)) UpdateRedHot(dot);

  if (std::ranges::any_of(won->rewards(), IsHero)) {
    proto::inventory::ReqRoleAction request;
    request.set_action(proto::inventory::ROLE_GET);
    co_await Global<Heroes>().RpcGetRoleInfo(request);
  }
  co_return true;
}
