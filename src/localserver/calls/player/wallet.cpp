// What players own in numbers: localserver/wallet.h.
#include "localserver/wallet.h"

#include "consts.pb.h"
#include "data/heroes/hero_values.h"
#include "data/idle/patrol_income.h"
#include "data/player/drop_tables.h"
#include "data/player/energy_rules.h"
#include "errors.pb.h"
#include "framework/constants.h"
#include "framework/enumerations/items.h"
#include "framework/enumerations/shop.h"
#include "inventory.pb.h"
#include "localserver/checks.h"
#include "localserver/store.h"
#include "localserver/tasks.h"
#include "tables/constant_tables.h"
#include "tables/item_tables.h"
#include "tables/player_tables.h"
#include "task.pb.h"
#include "util/table.h"

namespace localserver {
namespace {

using Amounts = engine::OrderedMap<std::string, int64_t>;

// Keeps a player's amounts in one map, keyed by item id as text, with the level beside them under
// this key. Goods enter through Grant, which unpacks them and hands each to the grant row with the
// narrowest matching range; those that fall to this area reach GrantItems. They leave through
// Spend, which checks all costs before it takes any. Both paths change the amounts in Move, which
// also pushes WalletUpdate. New experience then runs through ClimbLevels, whose awards go back
// into Grant.
constexpr const char* kLevel = "level";

// Does not check that an amount stays at zero or above: whoever passes a negative change must have
// compared it with the wallet first, as Spend and ClimbLevels do.
void Move(CallContext& call, const Amounts& changes, const std::string& reason) {
  auto& amounts = call.player.Change<Wallet>().amounts;
  Amounts now;
  for (auto& [key, change] : changes) {
    int64_t& amount = amounts[key];
    // On overflow the builtin stores the wrapped sum, so the cap has to be written over it.
    if (__builtin_add_overflow(amount, change, &amount)) amount = INT64_MAX;
    now.Set(key, amount);
  }
  const TextMap content{
      {"content", engine::WriteRecord(now)}, {"sence", reason}, {"change", engine::WriteRecord(changes)}};
  call.Push(proto::consts::WalletUpdate, engine::WriteRecord(content));
}

Amounts Signed(const IntMap& items, int sign) {
  Amounts all;
  for (auto& [id, count] : items) all.Add(std::to_string(id), sign * int64_t(count));
  return all;
}

// Experience counts within the level; each new level brings its award.
void ClimbLevels(CallContext& call) {
  const std::string experience = std::to_string(Const::ExpID);
  // Level and experience are read anew each round, because an award may hold experience and climb
  // further levels inside Grant. If level 3 needs 100 and level 4 needs 150, 260 experience leads
  // from level 3 to level 5 with 10 left.
  for (;;) {
    const auto level = int32_t(call.player.Get<Wallet>().amounts.Get(kLevel));
    // Stands before the return below, so that the level reached last is reported too.
    if (TaskTotal(call, proto::task::UserLevel) < level) RaiseTasks(call, proto::task::UserLevel, level);
    const auto& amounts = call.player.Get<Wallet>().amounts;
    const auto here = Utils::Table::Load<DRPlayerLevel>(level),
               next = Utils::Table::Load<DRPlayerLevel>(level + 1);
    // At the last row experience just piles up. A row whose Exp is not positive also ends the
    // climb, since it would use up no experience.
    if (!here || !next || here->Exp <= 0 || amounts.Get(experience) < here->Exp) return;
    Move(call, {{kLevel, 1}, {experience, -here->Exp}}, "LevelUp");
    Grant(call, next->Award, "LevelUp");
  }
}

void GrantItems(CallContext& call, const IntMap& items, const std::string& reason) {
  Move(call, Signed(items, 1), reason);
  CountTasks(call, proto::task::GetGoldCount, items.Get(Const::GoldID));
  CountTasks(call, proto::task::GetGemCount, items.Get(Const::DiamondID));
  if (items.Has(Const::ExpID)) ClimbLevels(call);
}

// Replaces the items that cannot lie in the bag by what they stand for.
IntMap Unpack(CallContext& call, const IntMap& items) {
  using Const::TableDefine::ItemType;
  IntMap goods;
  for (auto& [id, count] : items) {
    Require(count >= 0, errors::ConfigError);
    if (count == 0) continue;
    const auto item = Utils::Table::Load<DRItem>(id);
    // The count of such an item is hours of patrol, not gold. Optional boxes fall through to the
    // last branch and stay whole until UseItem opens them.
    if (item && ItemType(item->Type) == ItemType::IdleGold)
      AddGoods(goods, {{Const::GoldID, PatrolGold(call, count)}});
    else if (item && item->DropId > 0 && ItemType(item->Type) != ItemType::OptionalBox)
      AddGoods(goods, RollDrop(call, item->DropId, count));
    else
      AddGoods(goods, {{id, count}});
  }
  return goods;
}

// The narrowest range that holds the id, so that an area can keep some items outside the wallet.
const GrantRow* GrantRowOf(int32_t id) {
  const GrantRow* best = nullptr;
  for (auto* group : Groups())
    for (auto& row : group->grants)
      if (id >= row.from && id <= row.to && (!best || row.to - row.from < best->to - best->from)) best = &row;
  // If another area had a row for 210000 to 210099, it would win id 210050 over this file's 200000
  // to 299999. Between equal widths the first found stays; null means that no row holds the id.
  return best;
}

void Begin(CallContext& call) {
  auto* wallet = call.player.New<Wallet>();
  if (!wallet) return;
  Amounts& amounts = wallet->amounts;
  amounts.Set(kLevel, 1);
  amounts.Set(std::to_string(Const::EnergyID), EnergyCap(0));
  // These are always there, if at nothing.
  for (int32_t id : {Const::ExpID, Const::DiamondID, Const::GoldID, Const::FoodId})
    amounts.Set(std::to_string(id), 0);
  // An id of 0 means no gift. Add, not Set, so that a gift of energy or diamonds comes on top of
  // the amount set above.
  if (const int32_t gift = Const::GetTableConst(proto::consts::AccountInitItemId))
    amounts.Add(std::to_string(gift), Const::GetTableConst(proto::consts::AccountInitItemNum));
}

// Boxes of which the player chooses what each holds.
std::string UseItem(CallContext& call) {
  const auto request = call.Read<proto::inventory::ReqItemAction>();
  const int32_t box = request.item().item_id(), count = request.item().num();
  const int32_t chosen = engine::ParseOr0(request.extra());
  const auto item = Utils::Table::Load<DRItem>(box);
  const auto drop = item ? Utils::Table::Load<DRDrop>(item->DropId) : Row<DRDrop>();
  // The test of drop must precede item->Type: an unknown box leaves drop empty as well, so item is
  // not read when it is missing.
  if (request.action() != proto::inventory::ITEM_USING || count < 1 || !drop ||
      item->Type != int32_t(Const::TableDefine::ItemType::OptionalBox))
    throw Refusal(proto::errors::BadInput);
  for (auto& entry : ReadParts<DropEntry>(*drop, &DRDrop::DropWeight)) {
    if (entry.Item != chosen) continue;
    // Multiplied before Spend, so a count that overflows is refused while the boxes are still
    // there. With an entry of 5 and a count of 3, three boxes go and 15 of the chosen item come.
    const IntMap contents = Times({{chosen, entry.Count}}, count);
    Spend(call, {{box, count}}, "UsingItem");
    GrantAward(call, contents, "UsingItem");
    return "{}";
  }
  throw Refusal(proto::errors::BadInput);
}

constexpr CallRow kCalls[] = {
    {"rpc_using_item", UseItem},
    {"rpc_items_info", [](CallContext& v) { return engine::WriteRecord(v.player.Get<Wallet>().amounts); }},
};
constexpr GrantRow kGrants[] = {{200000, 299999, GrantItems}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .grants = kGrants, .begin = Begin, .early = true);

// Tests the keys and the level, not the other amounts. The level must stay below INT32_MAX because
// ClimbLevels looks up level + 1.
bool Wallet::Valid() const {
  const int64_t level = amounts.Get(kLevel);
  return !amounts.empty() && level >= 0 && level < INT32_MAX &&
         std::ranges::all_of(
             amounts,
             [](auto& entry) {
               int32_t id = 0;
               return entry.first == kLevel || engine::Parse(entry.first, id);
             });
}

void Spend(CallContext& call, const IntMap& costs, const std::string& reason) {
  IntMap sums;
  for (auto& [id, count] : costs) {
    if (count < 0) throw Refusal(proto::errors::BadInput);
    if (__builtin_add_overflow(sums[id], count, &sums[id])) throw Refusal(proto::errors::CostNotEnough);
  }
  // Energy grown since the last refill may be spent too: with 3 stored and 2 grown, a cost of 5
  // passes.
  if (sums.Has(Const::EnergyID)) RefillEnergy(call);
  // All costs are compared before Move takes any, so a refusal leaves none of them half paid.
  for (auto& [id, count] : sums) {
    if (Owned(call, id) >= count) continue;
    throw Refusal(id == Const::GoldID      ? proto::errors::GoldNotEnough
                  : id == Const::DiamondID ? proto::errors::GemNotEnough
                                           : proto::errors::CostNotEnough);
  }
  if (sums.empty()) return;
  Move(call, Signed(sums, -1), reason);
  CountTasks(call, proto::task::CostGemCount, sums.Get(Const::DiamondID));
  CountTasks(call, proto::task::CostEnergeTotal, sums.Get(Const::EnergyID));
  for (auto* group : Groups())
    if (group->spent) group->spent(call, sums);
}

IntMap Grant(CallContext& call, const IntMap& items, const std::string& reason) {
  // The items are only collected here, still packed. The empty result also keeps GrantAward from
  // pushing a notice.
  if (call.mailed) {
    AddGoods(*call.mailed, items);
    return {};
  }
  const IntMap goods = ArrivingGoods(Unpack(call, items), call.player.Get<proto::inventory::RoleList>());
  // Counts the ids handed out. GrantRowOf gives an id one row at most, so the sum falls short of
  // goods.size() exactly when some id has no row. The other goods have been granted by then, and
  // undoing that is left to whoever catches the Refusal, as SellOrRefund does with Rollback.
  size_t filed = 0;
  for (auto* group : Groups())
    for (auto& row : group->grants) {
      IntMap mine;
      for (auto& [id, count] : goods)
        if (GrantRowOf(id) == &row) mine.Add(id, count);
      filed += mine.size();
      if (!mine.empty()) row.grant(call, mine, reason);
    }
  if (filed == goods.size()) return goods;
  engine::LogError("local server: nobody files all of " + engine::WriteRecord(goods));
  throw Refusal(proto::errors::ConfigError);
}

IntMap GrantAward(CallContext& call, const IntMap& items, const std::string& reason) {
  const IntMap goods = Grant(call, items, reason);
  // The notice shows the goods that arrived, not the boxes they came from.
  if (!goods.empty()) call.Push(proto::consts::RewardNotice, engine::WriteRecord(goods));
  return goods;
}

// Reads the stored amount; for energy, call RefillEnergy first if growth is to count.
int64_t Owned(CallContext& call, int32_t item) {
  return call.player.Get<Wallet>().amounts.Get(std::to_string(item));
}

int32_t PlayerLevel(CallContext& call) { return int32_t(call.player.Get<Wallet>().amounts.Get(kLevel)); }

// Refuses a count of zero or less, and any product that does not fit, instead of wrapping round.
IntMap Times(const IntMap& each, int32_t count) {
  Require(count > 0);
  IntMap all = each;
  for (auto& [id, amount] : all) Require(!__builtin_mul_overflow(amount, count, &amount));
  return all;
}

// Each time is a draw of its own, and equal items are summed. With times at 0 or below the result
// is empty.
IntMap RollDrop(CallContext& call, int32_t drop, int32_t times) {
  IntMap all;
  for (int32_t i = 0; i < times; ++i)
    for (const ItemCount& won : ProcessDropData(drop, call.random)) AddGoods(all, {{won.Item, won.Count}});
  return all;
}

int32_t PatrolGold(CallContext& call, int32_t hours) {
  return PatrolIncome(call.player.Get<proto::inventory::RoleList>(),
                      Privilege(call, Const::TableDefine::PrivilegeType::PatrolIncome), hours);
}

}  // namespace localserver
