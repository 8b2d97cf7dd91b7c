/*
 * Keeps the player's pools in step with the schedule and carries out draws on them. UpdatePools
 * rebuilds the open pools inside ShopInfo, carries over those whose run continues, mails unclaimed
 * rewards of ended runs and starts new days. Draw then works on a pool that must already be there,
 * so callers update first, settle the payment and draw last. Each draw picks a drop, grants it and
 * moves the guarantees; afterwards the box level and the task counts follow. Progress towards
 * guarantees is also kept in a record of its own, from which a later run of the same shop row
 * starts.
 */
#include "localserver/calls/shop/pools.h"

#include "consts.pb.h"
#include "data/activities/gacha_times.h"
#include "data/shop/draw_pools.h"
#include "data/shop/draw_rules.h"
#include "framework/constants.h"
#include "localserver/claims.h"
#include "localserver/heroes.h"
#include "localserver/limits.h"
#include "localserver/schedule.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "shop.pb.h"
#include "tables/draw_tables.h"
#include "tables/hero_tables.h"
#include "tables/pass_tables.h"
#include "tables/shop_tables.h"
#include "task.pb.h"
#include "util/random.h"
#include "util/time_help.h"

namespace localserver {
namespace {

using namespace proto::shop;
using Const::TableDefine::GachaType;
using Const::TableDefine::StoreType;
using Utils::Table::Load;

constexpr const char* kReason = "Gacha";
// Chances are given in parts of 10'000, so 2500 means one in four.
constexpr int32_t kChanceScale = 10'000;

// Kinds that are not listed count for no task of their own.
constexpr struct {
  GachaType kind;
  proto::task::TaskMainType task;
} kCountedKinds[] = {
    {GachaType::Equip, proto::task::EquipGachaTimes},    {GachaType::Role, proto::task::RoleRecruitmentTimes},
    {GachaType::Blindbox, proto::task::GachaType5Times}, {GachaType::GemsRole, proto::task::GachaType6Times},
    {GachaType::Activity, proto::task::GachaType9Times},
};

// ---- the schedule

// The rows of a group take turns in the order of the table, each for its Time in days, round and round.
std::optional<Window> TurnOf(const DRGachaSchedule& row, int64_t now) {
  // Adds up the whole round and notes where this row's turn begins in it. With turns of 3 and 2
  // days the round lasts 5 and the second row's offset is 3. On day 12 the round began on day 10,
  // so the first row runs until day 13 and the second is closed.
  int64_t round = 0, offset = 0;
  for (const DRGachaSchedule* other : Utils::Table::Group(&DRGachaSchedule::Group, row.Group)) {
    // Compares addresses, so the row must be the table's own entry; a copy would never match and
    // would keep the offset 0.
    if (other == &row) offset = round;
    round += other->Time * Utils::TimeHelp::day;
  }
  // A group whose times add up to nothing has no turns, and the remainder below would divide by
  // zero.
  if (round <= 0) return std::nullopt;
  // Rounds are measured from time 0 and not from a player's start, so the same pool is open for
  // everyone.
  const int64_t begin = now - now % round + offset;
  const Window turn{begin, begin + row.Time * Utils::TimeHelp::day};
  return turn.begin <= now && now < turn.end ? std::optional(turn) : std::nullopt;
}

// A pool without an end has the window 0 to 0.
std::optional<Window> WindowOf(CallContext& call, const DRGachaSchedule& row) {
  if (GachaType(row.type) == GachaType::Activity)
    return ActivityWindow(call, Const::TableDefine::FestivalActivityType::Gacha, row.Id);
  if (row.Group > 0) return TurnOf(row, call.now);
  // The start belongs to the run and the end does not. An end time of 0 leaves the pool open.
  if (call.now < row.StartTime || (row.EndTime > 0 && call.now >= row.EndTime)) return std::nullopt;
  return Window{row.StartTime, row.EndTime};
}

// What a pool has counted towards its guarantees outlasts its run.
struct GuaranteeProgress {
  engine::OrderedMap<int32_t, IntMap> byPool;  // shop row → threshold → draws
  DESCRIBE(byPool)
};

// Totals, daily counts and claimed rewards start empty; only the guarantees continue.
GachaUnit NewPool(CallContext& call, const DRGachaSchedule& schedule, Window window) {
  GachaUnit pool;
  pool.set_id(schedule.Id);
  pool.set_shop_id(schedule.ShopId);
  pool.set_first_price(schedule.FirstPrice);
  pool.set_start_time(window.begin);
  pool.set_end_time(window.end);
  // Keyed by shop row and not by schedule, so another schedule of the same row continues the
  // count: after 7 draws towards a threshold of 10, 3 are left in the next run.
  const IntMap progress = call.player.Get<GuaranteeProgress>().byPool.Get(schedule.ShopId);
  for (auto& [threshold, draws] : progress) (*pool.mutable_buy_counts())[threshold] = draws;
  return pool;
}

// Rewards for a number of draws end with the pool's run.
void MailRewardsOfClosed(CallContext& call, const Gacha& before, const Gacha& now) {
  for (auto& [id, pool] : before.gachas()) {
    const GachaUnit* running = Find(now.gachas(), id);
    // A run has ended if its pool is gone, if another schedule took over the row, or if the same
    // schedule began anew.
    if (!running || running->id() != pool.id() || running->start_time() != pool.start_time())
      MailUnclaimed(call, GachaTimesLadder(pool));
  }
}

// Runs at every update but clears the day's counts only when their stamp is not from today. Pools
// and box level have separate stamps.
void StartDay(CallContext& call, Gacha& group) {
  for (auto& [id, pool] : *group.mutable_gachas()) {
    pool.set_free_time(std::min(pool.free_time(), call.now));  // the clock may have been set back
    if (InThisPeriod(call, Period::day, pool.reset_time())) continue;
    pool.set_reset_time(call.now);
    pool.clear_daily_count();
    pool.clear_daily_free_count();
  }
  GachaBoxPrivilegeUint& level = *group.mutable_gacha_box_privilege();
  // A new player's level reads 0, while the table's levels count from 1.
  level.set_lv(std::max(level.lv(), 1));
  if (InThisPeriod(call, Period::day, level.refresh())) return;
  level.set_refresh(call.now);
  level.clear_daily_times();
  level.clear_high_daily_times();
}

// ---- drawing

// Counts one draw. Returns the drop of the rarest guarantee that is due, else the pool's own.
int32_t NextDrop(const DRShop& row, GachaUnit& pool) {
  using namespace proto::consts;
  // Must be read before the total is raised at the end.
  const bool first_box = pool.total_count() == 0 && row.Id == Const::GetTableConst(FirstOpenBoxShopId);
  int32_t drop = first_box ? Const::GetTableConst(FirstOpenBoxDropId) : row.Content, rarest = 0;
  // Every threshold advances with each draw, and all that are due start again, though only one
  // sets the drop. With thresholds 10 and 50, the fiftieth draw meets both: both counts return to
  // 0 and the drop of 50 is used, whatever the order of the table.
  for (auto& [threshold, guaranteed] : row.BoxGuarantee) {
    int32_t& draws = (*pool.mutable_buy_counts())[threshold];
    if (++draws < threshold) continue;
    draws = 0;
    if (threshold < rarest) continue;
    rarest = threshold;
    drop = guaranteed;
  }
  pool.set_total_count(pool.total_count() + 1);
  return drop;
}

ItemCount DrawOne(CallContext& call, const DRShop& row, GachaUnit& pool) {
  const int32_t drop = NextDrop(row, pool);
  // The very first recruit is a fixed companion, not a copy of the starting hero.
  const int32_t companion = Const::GetTableConst(proto::consts::TheFirstRoleRecruitment);
  // NextDrop has already counted this draw, so the first one shows a total of 1. The fixed
  // companion therefore advances the guarantees too. If the companion has no row, the normal draw
  // decides.
  const bool firstRecruit = StoreType(row.Type) == StoreType::RoleRecruit && pool.total_count() == 1;
  if (firstRecruit && Load<DRRole>(companion)) return {companion, 1};
  const auto won = DrawFrom(drop, call.random);
  Require(won.has_value(), errors::ConfigError);
  return *won;
}

void Describe(GachaResUnit& result, int32_t item, int32_t count) {
  result.set_id(std::to_string(item));
  result.set_num(count);
}

// Lists what has come: the content of a box, or the keepsakes that a hero turns into whom the player has.
// Returns what came besides.
IntMap GrantResult(CallContext& call, ItemCount won, GachaResUnit& result) {
  Describe(result, won.Item, won.Count);
  // Must come before the grant, after which the hero would be found in either case.
  result.set_trans(Load<DRRole>(won.Item) && FindHero(call, won.Item));
  IntMap got = Grant(call, {{won.Item, won.Count}}, kReason);
  // The grant reports what really came. If the drop itself is among it, or nothing came, the entry
  // above stands.
  if (got.empty() || got.Has(won.Item)) return {};
  // The first replacement takes the place of the drop in the result and the others go back to the
  // caller. Two of A and one of B show as A in the result, with B returned.
  const auto [item, amount] = got.First();
  Describe(result, item, amount);
  got.Erase(item);
  return got;
}

// All supply boxes but the cheapest one.
bool IsHighBox(const DRShop& row) {
  return GroupOfStore(row.Type) == PoolGroup::Equip &&
         (StoreType(row.Type) != StoreType::NormalSupplyBox || BoxIndex(row) > 1);
}

// What the box level adds to one draw.
IntMap LevelGifts(CallContext& call, const DRShop& row, const DRBoxPrivilege& rules,
                  GachaBoxPrivilegeUint& level) {
  IntMap gifts;
  // Only pools other than supply boxes get this fixed bonus, and they get it with each draw.
  if (GroupOfStore(row.Type) != PoolGroup::Equip && rules.BounsItem > 0 && rules.Bouns > 0)
    gifts.Set(rules.BounsItem, rules.Bouns);
  const bool high = IsHighBox(row);
  // The list holds the chance and then the most gifts a day: 2500 and 3 mean one chance in four
  // until three were won today. High boxes have a list and a daily count of their own.
  const IntList& extra = high ? rules.HighExtraDraw : rules.ExtraDraw;
  const int32_t today = high ? level.high_daily_times() : level.daily_times();
  // The limit is tested before the chance, so no random number is drawn once the day's gifts are
  // used up.
  if (extra.size() < 2 || today >= extra[1] || !Utils::Probability(extra[0], kChanceScale, call.random))
    return gifts;
  high ? level.set_high_daily_times(today + 1) : level.set_daily_times(today + 1);
  AddGoods(gifts, high ? rules.HighExtraItem : rules.ExtraItem);
  return gifts;
}

// Returns the gifts of these draws.
IntMap RaiseBoxLevel(CallContext& call, const DRShop& row, int32_t count, GachaBoxPrivilegeUint& level) {
  const auto& levels = GetBoxPrivilegeList(int32_t(GroupOfStore(row.Type)));
  if (levels.empty() || row.BoxExp < 1) return {};
  const auto top = int32_t(levels.size());
  // Level 1 is the first entry of the list. Clamping keeps the index valid if the table now has
  // fewer levels than the player reached.
  const auto current = [&] { return levels[size_t(std::clamp(level.lv(), 1, top) - 1)]; };
  IntMap gifts;
  // Gifts are rolled before the experience is added, so all draws of one call use the level the
  // player had at its start.
  for (int32_t i = 0; i < count; ++i) AddGoods(gifts, LevelGifts(call, row, *current(), level));
  level.set_exp(level.exp() + row.BoxExp * count);
  // One call can raise several levels. With 90 points, 200 gained and steps of 100 and 150, the
  // player passes both and keeps 40.
  while (level.lv() < top && level.exp() >= current()->Exp) {
    level.set_exp(level.exp() - current()->Exp);
    level.set_lv(level.lv() + 1);
  }
  // At the top there is nothing left to reach, so no experience is saved up.
  if (level.lv() >= top) level.clear_exp();
  return gifts;
}

void CountDraws(CallContext& call, const DRShop& row, int32_t scheduleId, int32_t count) {
  // The kind comes from the schedule that ran, while large boxes are told by the shop row. One
  // draw can thus count for several tasks.
  const auto kind = GachaType(RowOf<DRGachaSchedule>(scheduleId, errors::ConfigError).type);
  for (auto [counted, task] : kCountedKinds)
    if (counted == kind) CountTasks(call, task, count);
  if (kind == GachaType::Equip) CountTasks(call, proto::task::OpenBoxCount, count);
  if (IsHighBox(row)) CountTasks(call, proto::task::OpenLargeBoxCount, count);
}

}  // namespace

void UpdatePools(CallContext& call) {
  // A copy, since the pools are cleared below and the old ones are still needed to continue runs
  // and to mail rewards.
  const ShopInfo before = call.player.Get<ShopInfo>();
  ShopInfo& shop = call.player.Change<ShopInfo>();
  constexpr PoolGroup kAll[] = {PoolGroup::Equip, PoolGroup::Chip, PoolGroup::Role, PoolGroup::Pet,
                                PoolGroup::Activity};
  for (PoolGroup group : kAll) GroupIn(shop, group).clear_gachas();
  for (const DRGachaSchedule& schedule : Utils::Table::LoadAll<DRGachaSchedule>()) {
    const auto row = Load<DRShop>(schedule.ShopId);
    const auto window = row ? WindowOf(call, schedule) : std::nullopt;
    // A pool is left out when its shop row is missing, its window is closed or its content has no
    // tiers to draw from.
    if (!window || TiersOf(row->Content).empty()) continue;
    const GachaUnit* old = FindPool(before, *row);
    // The start time is compared as well, because a schedule that takes turns comes back with the
    // same id and a new start.
    const bool sameRun = old && old->id() == schedule.Id && old->start_time() == window->begin;
    (*GroupIn(shop, GroupOfStore(row->Type)).mutable_gachas())[row->Id] =
        sameRun ? *old : NewPool(call, schedule, *window);
  }
  for (PoolGroup group : kAll) {
    // Comparing must wait until all schedules were gone through; before that, pools that go on
    // would look closed.
    MailRewardsOfClosed(call, GroupIn(before, group), GroupIn(shop, group));
    StartDay(call, GroupIn(shop, group));
  }
}

RspGacha Draw(CallContext& call, const DRShop& row, int32_t count) {
  Gacha& group = GroupIn(call.player.Change<ShopInfo>(), GroupOfStore(row.Type));
  GachaUnit* pool = Find(*group.mutable_gachas(), row.Id);
  // Draw does not open pools itself; it relies on the caller's UpdatePools.
  Require(pool, errors::NotOpen);

  RspGacha answer;
  IntMap besides;
  for (int32_t i = 0; i < count; ++i)
    AddGoods(besides, GrantResult(call, DrawOne(call, row, *pool), *answer.add_rewards()));
  // What came besides is added up over all draws, so each item is listed once here.
  for (auto& [item, amount] : besides) Describe(*answer.add_p_rewards(), item, amount);
  IntMap& progress = call.player.Change<GuaranteeProgress>().byPool[row.Id];
  // Saved after the last draw, so the progress survives when the pool is dropped at the end of its
  // run.
  for (auto& [threshold, draws] : InOrder(pool->buy_counts())) progress.Set(threshold, draws);

  const IntMap gifts = RaiseBoxLevel(call, row, count, *group.mutable_gacha_box_privilege());
  for (auto& [item, amount] : Grant(call, gifts, kReason)) {
    GachaResUnit& gift = *answer.add_p_rewards();
    Describe(gift, item, amount);
    // The tag sets gifts of the box level apart from the other extras in the same list.
    gift.set_tag(PRIVILEGE1);
  }
  CountDraws(call, row, pool->id(), count);
  *answer.mutable_gacha() = group;
  return answer;
}

}  // namespace localserver
