#include "localserver/wallet.h"

#include "consts.pb.h"
#include "errors.pb.h"
#include "framework/constants.h"
#include "framework/table_enumerations.h"
#include "inventory.pb.h"
#include "tables/constant_tables.h"
#include "tables/item_tables.h"
#include "tables/player_tables.h"
#include "util/table.h"

namespace localserver {
namespace {

using Amounts = engine::OrderedMap<std::string, int64_t>;

constexpr const char* kLevel = "level";

void Move(CallContext& call, const Amounts& changes, const std::string& reason) {
  auto& amounts = call.player.Change<Wallet>().amounts;
  Amounts now;
  for (auto& [key, change] : changes) {
    int64_t& amount = amounts[key];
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
  for (;;) {
    const auto& amounts = call.player.Get<Wallet>().amounts;
    const auto level = int32_t(amounts.Get(kLevel));
    const auto here = Utils::Table::Load<DRPlayerLevel>(level),
               next = Utils::Table::Load<DRPlayerLevel>(level + 1);
    if (!here || !next || here->Exp <= 0 || amounts.Get(experience) < here->Exp) return;
    Move(call, {{kLevel, 1}, {experience, -here->Exp}}, "LevelUp");
    Grant(call, next->Award, "LevelUp");
  }
}

void GrantItems(CallContext& call, const IntMap& items, const std::string& reason) {
  Move(call, Signed(items, 1), reason);
  if (items.Has(Const::ExpID)) ClimbLevels(call);
}

void Begin(CallContext& call) {
  auto* wallet = call.player.New<Wallet>();
  if (!wallet) return;
  Amounts& amounts = wallet->amounts;
  amounts.Set(kLevel, 1);
  amounts.Set(std::to_string(Const::EnergyID), Const::GetTableConst(proto::consts::MaxEnerge));
  // These are always there, if at nothing.
  for (int32_t id : {Const::ExpID, Const::DiamondID, Const::GoldID, Const::FoodId})
    amounts.Set(std::to_string(id), 0);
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
  if (request.action() != proto::inventory::ITEM_USING || count < 1 || !drop ||
      item->Type != int32_t(Const::TableDefine::ItemType::OptionalBox))
    throw Refusal(proto::errors::BadInput);
  for (auto& entry : ReadParts<DropEntry>(*drop, &DRDrop::DropWeight)) {
    if (entry.Item != chosen) continue;
    int32_t all;
    if (__builtin_mul_overflow(entry.Count, count, &all)) throw Refusal(proto::errors::BadInput);
    Spend(call, {{box, count}}, "UsingItem");
    GrantAward(call, {{chosen, all}}, "UsingItem");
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

bool Wallet::Valid() const {
  const int64_t level = amounts.Get(kLevel);
  return level >= 1 && level < INT32_MAX &&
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
  if (sums.Has(Const::EnergyID)) RefillEnergy(call);
  for (auto& [id, count] : sums) {
    if (call.player.Get<Wallet>().amounts.Get(std::to_string(id)) >= count) continue;
    throw Refusal(id == Const::GoldID      ? proto::errors::GoldNotEnough
                  : id == Const::DiamondID ? proto::errors::GemNotEnough
                                           : proto::errors::CostNotEnough);
  }
  if (!sums.empty()) Move(call, Signed(sums, -1), reason);
}

void Grant(CallContext& call, const IntMap& items, const std::string& reason) {
  for (auto& [id, count] : items)
    if (count < 0) throw Refusal(proto::errors::ConfigError);
  size_t filed = 0;
  for (auto* group : Groups())
    for (auto& row : group->grants) {
      IntMap mine;
      for (auto& [id, count] : items)
        if (id >= row.from && id <= row.to) ++filed, mine.Add(id, count);
      if (!mine.empty()) row.grant(call, mine, reason);
    }
  if (filed == items.size()) return;
  engine::LogError("local server: nobody files all of " + engine::WriteRecord(items));
  throw Refusal(proto::errors::ConfigError);
}

void GrantAward(CallContext& call, const IntMap& items, const std::string& reason) {
  Grant(call, items, reason);
  call.Push(proto::consts::RewardNotice, engine::WriteRecord(items));
}

}  // namespace localserver
