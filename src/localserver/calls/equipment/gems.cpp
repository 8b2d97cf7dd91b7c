// Gems: inlaying, locking, merging and refining. An inlaid gem stays in the bag, and one copy serves all
// three plans.
#include "data/equipment/equip_slots.h"
#include "data/equipment/gem_rules.h"
#include "engine/core/text.h"
#include "inventory.pb.h"
#include "localserver/growth.h"
#include "localserver/heroes.h"
#include "localserver/records.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "tables/item_tables.h"
#include "task.pb.h"
#include "util/random.h"

namespace localserver {
namespace {

using namespace proto::inventory;
using Sockets = google::protobuf::RepeatedPtrField<std::string>;
using Utils::Table::Load;

// Keeps the gems in the sockets of each plan and the marks that go with them, and turns gems into
// others. Sockets hold gem ids as text; the mark of a gem counts the sockets it fills across the
// plans and says whether it is locked. `TakeOut` and `Inlay` must change socket and mark together,
// and `EmptyLostSockets` counts the marks afresh at the beginning. Merging and refining draw
// through `UsefulGems` and `RandomGem`, then pay from the bag.
const DRItem& GemOf(const std::string& id) {
  const DRItem& gem = RowOf<DRItem>(ParseNumber(id));
  Require(IsGem(gem));
  return gem;
}

// Creates the mark if the gem has none yet.
InventoryGem& MarkOf(CallContext& call, const DRItem& gem) {
  return (*call.player.Change<InventoryGemInfo>().mutable_gems())[std::to_string(gem.Id)];
}

Sockets& SocketsOf(CallContext& call, int32_t plan, int32_t part) {
  Require(plan >= 1 && plan <= kGemSets);
  auto& data = call.player.Change<ResEquipPartData>();
  // Plans are added in order, so that plan n lies at index n - 1. Asking an empty record for plan
  // 2 creates the others too and uses index 1.
  while (data.gemsplans_size() < kGemSets) {
    const int32_t next = data.gemsplans_size() + 1;
    data.add_gemsplans()->set_id(next);
  }
  // The list is filled up with empty texts, because `Inlay` finds room by looking for an empty
  // one.
  Sockets& sockets = *(*data.mutable_gemsplans(plan - 1)->mutable_slots())[part].mutable_gemidlist();
  while (sockets.size() < kGemSockets) sockets.Add("");
  return sockets;
}

// A gem that an update of the tables has removed or made for another part leaves its sockets.
void EmptyLostSockets(CallContext& call) {
  auto& marks = *call.player.Change<InventoryGemInfo>().mutable_gems();
  // Clears the count but not the lock. The loop then adds one for each socket with a valid gem, so
  // a gem in two plans ends at 2.
  for (auto& [id, mark] : marks) mark.clear_use();
  for (auto& plan : *call.player.Change<ResEquipPartData>().mutable_gemsplans())
    for (auto& [part, sockets] : *plan.mutable_slots())
      for (std::string& held : *sockets.mutable_gemidlist())
        if (const auto gem = Load<DRItem>(engine::ParseOr0(held)); gem && IsGem(*gem) && gem->Part == part)
          marks[held].set_use(marks[held].use() + 1);
        else
          held.clear();
}

// Returns the socket that the gem has left.
std::string& TakeOut(CallContext& call, int32_t plan, const DRItem& gem) {
  Sockets& sockets = SocketsOf(call, plan, gem.Part);
  const auto socket = std::ranges::find(sockets, std::to_string(gem.Id));
  // Refuses a gem that is not inlaid in this plan.
  Require(socket != sockets.end());
  socket->clear();
  // Lowers the count by one, as other plans may still hold the gem.
  MarkOf(call, gem).set_use(MarkOf(call, gem).use() - 1);
  return *socket;
}

// A part holds one gem of each skill type. `socket` null: the first empty one.
void Inlay(CallContext& call, int32_t plan, const DRItem& gem, std::string* socket) {
  // One copy is enough even if other plans use it, so this asks for an owned copy and not a free
  // one.
  Require(Owned(call, gem.Id) > 0, errors::CostNotEnough);
  // Runs through every socket even after finding room, because a later one may hold a gem of the
  // same kind.
  for (std::string& held : SocketsOf(call, plan, gem.Part)) {
    if (held.empty() && !socket) socket = &held;
    const auto other = Load<DRItem>(engine::ParseOr0(held));
    Require(!other || GemKindOf(*other) != GemKindOf(gem), errors::NotAllowed);
  }
  Require(socket, errors::TimesMaxLimit);
  *socket = std::to_string(gem.Id);
  MarkOf(call, gem).set_use(MarkOf(call, gem).use() + 1);
}

std::string UseGem(CallContext& call) {
  const auto request = call.Read<GemUse>();
  const DRItem* in = request.useid().empty() ? nullptr : &GemOf(request.useid());
  const DRItem* out = request.unuseid().empty() ? nullptr : &GemOf(request.unuseid());
  Require(in || out);
  // The new gem goes into the socket that the old one leaves, so both must belong to the same
  // part.
  Require(!in || !out || in->Part == out->Part);
  // Taking out comes first: the emptied socket no longer counts in `Inlay`, so a gem can replace
  // another of its own kind.
  std::string* socket = out ? &TakeOut(call, request.planid(), *out) : nullptr;
  if (in) Inlay(call, request.planid(), *in, socket);
  return "{}";
}

std::string LockGem(CallContext& call) {
  const auto request = call.Read<GemLock>();
  const DRItem& gem = GemOf(request.gemid());
  // Locking needs a copy in the bag; unlocking does not.
  Require(Owned(call, gem.Id) > 0 || !request.islock(), errors::CostNotEnough);
  MarkOf(call, gem).set_islock(request.islock());
  return "{}";
}

// A hero's gem does nothing for a player who lacks the hero, so no draw gives it.
std::vector<const DRItem*> UsefulGems(CallContext& call, int32_t type) {
  auto gems = Utils::Table::Group(&DRItem::GemType, type);
  std::erase_if(gems, [&](const DRItem* gem) {
    const auto owned = [&](int32_t hero) { return FindHero(call, hero); };
    // A gem for several heroes stays if the player has one of them; a gem without heroes suits
    // everybody.
    return !gem->Role.empty() && std::ranges::none_of(gem->Role, owned);
  });
  return gems;
}

const DRItem& RandomGem(CallContext& call, const std::vector<const DRItem*>& choices) {
  Require(!choices.empty(), errors::ConfigError);
  return *Utils::RandomList(choices, call.random);
}

std::string MergeGems(CallContext& call) {
  const IntMap materials =
      GemMergeMaterials(call.player.Get<InventoryGemInfo>(), [&](int32_t id) { return Owned(call, id); });
  Require(!materials.empty(), errors::CostNotEnough);
  IntMap by_type;
  // Counted by type, so different gems of one type merge together.
  for (const auto& [id, count] : materials) by_type.Add(RowOf<DRItem>(id).GemType, count);
  IntMap results;
  for (const auto& [type, count] : by_type) {
    // Six gems at three per merge make 2 merges, and `Times` doubles the results of one merge.
    const int32_t merges = count / GemsPerMerge(type);
    for (const auto& [result, gems] : Times(RowOf<DRGemType>(type, errors::ConfigError).Result, merges)) {
      // The keys of `Result` are gem types, not gems; every gem is drawn separately below.
      const auto choices = UsefulGems(call, result);
      for (int32_t i = 0; i < gems; ++i) results.Add(RandomGem(call, choices).Id, 1);
    }
    CountTasks(call, proto::task::MergeGemCount, merges);
  }
  // Spent after the draws, so a type with nothing to draw refuses the call before the materials
  // are taken.
  Spend(call, materials, "GemMerge");
  GrantAward(call, results, "GemMerge");
  return "{}";
}

// Turns a free copy into another gem of the same part and group. Groups without a price cannot be refined.
std::string RefineGem(CallContext& call) {
  const DRItem& gem = GemOf(call.Read<GemsRefine>().gemid());
  Require(FreeGemCount(call.player.Get<InventoryGemInfo>(), gem.Id, Owned(call, gem.Id)) > 0,
          errors::CostNotEnough);
  // A copy, since the gem itself is added to the price below.
  IntMap price = RowOf<DRGemType>(gem.GemType, errors::ConfigError).ResetNum;
  Require(!price.empty(), errors::NotAllowed);
  auto others = UsefulGems(call, gem.GemType);
  // Compares row addresses, which works because both pointers lead into the same table.
  std::erase_if(others, [&](const DRItem* other) { return other == &gem || other->Part != gem.Part; });
  // Refuses when no other gem fits, before anything is paid.
  const DRItem& result = RandomGem(call, others);
  // The old gem is part of the price, so it leaves the bag in the same payment.
  price.Add(gem.Id, 1);
  Spend(call, price, "GemRefine");
  Grant(call, {{result.Id, 1}}, "GemRefine");
  CountTasks(call, proto::task::RefineGemCount, 1);
  GemsRefine answer;
  answer.set_gemid(std::to_string(result.Id));
  return ToJson(answer);
}

constexpr CallRow kCalls[] = {
    {"rpc_gems_info", Record<InventoryGemInfo>},
    {"rpc_gems_use", UseGem},
    {"rpc_gems_lock", LockGem},
    {"rpc_gems_merge", MergeGems},
    {"rpc_gems_refine", RefineGem},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .begin = EmptyLostSockets);

}  // namespace localserver
