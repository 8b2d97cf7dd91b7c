// Equipment, accessories and hero chips: granting, wearing, levels, quality steps and decomposition. Each
// piece is a storage object of its own. Merging is in synthesis.cpp.
#include "data/equipment/equip_rules.h"
#include "data/equipment/merge_rules.h"
#include "framework/enumerations/items.h"
#include "localserver/calls/equipment/inventory.h"
#include "localserver/growth.h"
#include "localserver/records.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "task.pb.h"

namespace localserver {
namespace {

using namespace proto::inventory;
namespace task = proto::task;
using Utils::Table::Load;

// Handles requests that change the player's pieces and the slot levels of his body parts. A
// handler for pieces opens an `Inventory` with a reason, changes pieces through it and calls
// `Finish` before it answers; costs and refunds go through the wallet and growth helpers. `use` is
// 0 for a piece that is not worn, 1 for worn equipment, and the slot number for accessories and
// chips. `Wear` and `UseSlots` keep two pieces from sharing a place.
constexpr int32_t kNumberedSlots = 6;  // for accessories, and again for chips

bool IsPiece(int32_t id) { return Load<DREquipment>(id) || Load<DRAccessory>(id) || Load<DRChip>(id); }

// A new player wears the plainest piece on every part.
void Begin(CallContext& call) {
  if (call.player.Has<Pieces<InventoryEquip>>()) return;
  Inventory inventory(call, "Init");
  // Parts whose starting piece has no row are skipped.
  for (const auto& part : Utils::Table::LoadAll<DREquipPart>())
    if (Load<DREquipment>(part.EquipmentId)) inventory.Add(part.EquipmentId).set_use(1);
}

void GrantPieces(CallContext& call, const IntMap& items, const std::string& reason) {
  Inventory inventory(call, reason);
  for (const auto& [id, count] : items) {
    // The grant ranges are wider than the tables may be, so an id can arrive here without a row.
    Require(IsPiece(id), errors::ConfigError);
    // Comes before the loop, which creates a separate object for every copy.
    RequirePieceCount(count);
    for (int32_t i = 0; i < count; ++i) inventory.Add(id);
    // Chips count for neither task. Equipment of purple quality or better counts twice, once as
    // equipment and once as outstanding.
    if (Load<DRAccessory>(id)) CountTasks(call, task::GetRelicsCount, count);
    const auto equip = Load<DREquipment>(id);
    if (equip) CountTasks(call, task::GetEquipCount, count);
    if (equip && equip->Quality >= int32_t(Const::TableDefine::Quality::Purple))
      CountTasks(call, task::GetOutstandEquipCount, count);
  }
  inventory.Finish();
}

// For developers. Ids without a row are left out.
std::string AddTestPieces(CallContext& call) {
  RequireDeveloper();
  IntMap pieces;
  for (const auto& [id, count] : PayloadTexts(call))
    if (IsPiece(ParseNumber(id))) pieces.Set(ParseNumber(id), ParseNumber(count));
  // Takes the normal path, so test pieces count for tasks too.
  GrantPieces(call, pieces, "GM");
  return "{}";
}

// Takes off whatever is worn on the same part, then puts the piece on. The piece itself may be
// among those taken off, so its own `use` must be set last.
void Wear(Inventory& inventory, const std::string& uid) {
  const int32_t part = inventory.RowOfPiece<DREquipment>(uid).Part;
  for (const auto& [other, piece] : inventory.All()) {
    const auto row = Load<DREquipment>(piece.cid());
    if (piece.use() != 0 && row && row->Part == part) inventory.Change(other).set_use(0);
  }
  inventory.Change(uid).set_use(1);
}

std::string UseEquip(CallContext& call) {
  const TextMap request = PayloadTexts(call);
  // The text "null" stands for no piece, just like an empty one.
  auto uid = [&](const char* name) { return request.Get(name) == "null" ? "" : request.Get(name); };
  // Refuses a request that names nothing, as well as one that puts on and takes off the same
  // piece.
  Require(uid("use") != uid("unuse"));
  Inventory inventory(call, "EquipUse");
  if (!uid("unuse").empty()) {
    // The row is not used: the call makes sure that the uid belongs to equipment and not to an
    // accessory or chip.
    inventory.RowOfPiece<DREquipment>(uid("unuse"));
    inventory.Change(uid("unuse")).set_use(0);
  }
  if (!uid("use").empty()) Wear(inventory, uid("use"));
  inventory.Finish();
  return "{}";
}

// Names just the new piece; `Wear` finds the one it replaces.
std::string ReplaceEquip(CallContext& call) {
  Inventory inventory(call, "EquipUse");
  Wear(inventory, call.Read<RpcReplaceEquip>().uid());
  inventory.Finish();
  return "{}";
}

// Two pieces of one family are never worn together.
std::pair<int32_t, int32_t> FamilyOf(const DRAccessory& row) { return {row.Type, row.Group}; }
// Chips have no type, so the constant 0 leaves the decision to the group.
std::pair<int32_t, int32_t> FamilyOf(const DRChip& row) { return {0, row.Group}; }

// An accessory fits the slots of its type, a chip fits every slot. The overloads let `UseSlots`
// serve both.
bool FitsSlot(const DRAccessory& row, int32_t slot) { return row.Type == AccessoryTypeOfSlot(slot); }
bool FitsSlot(const DRChip&, int32_t) { return true; }

// Accessories or chips: {uid: slot}, where slot 0 takes the piece off.
template <class R>
std::string UseSlots(CallContext& call) {
  const TextMap request = PayloadTexts(call);
  Inventory inventory(call, "EquipUse");
  for (const auto& [uid, text] : request) {
    const int32_t slot = ParseNumber(text);
    Require(slot >= 0 && slot <= kNumberedSlots);
    const R& row = inventory.RowOfPiece<R>(uid);
    Require(slot == 0 || FitsSlot(row, slot), errors::NotAllowed);
    // Clears the slot of a piece that the request does not mention. With A in 1 and B in 2, {A: 2,
    // B: 1} swaps them, as both are named; {A: 2} alone takes B off. `Load<R>` matters because
    // accessories and chips use the same slot numbers.
    for (const auto& [other, piece] : inventory.All())
      if (slot != 0 && piece.use() == slot && !request.Has(other) && Load<R>(piece.cid()))
        inventory.Change(other).set_use(0);
    inventory.Change(uid).set_use(slot);
  }
  IntList slots;
  std::vector<std::pair<int32_t, int32_t>> families;
  // Checked on the final state, since a swap passes through a moment when two pieces share a slot.
  for (const auto& [uid, piece] : inventory.All()) {
    const auto row = Load<R>(piece.cid());
    if (!row || piece.use() == 0) continue;
    slots.push_back(piece.use());
    families.push_back(FamilyOf(*row));
  }
  // Catches a request such as {A: 3, B: 3}, which the loop above lets through because both are
  // named.
  RequireDistinct(slots);
  RequireDistinct(families);
  inventory.Finish();
  return "{}";
}

// [uid, ..., "True" or "False"]: with "True", as far as the player can pay.
std::string UpLevel(CallContext& call) {
  StringList uids = ParseList(call.payload);
  Require(!uids.empty() && (uids.back() == "True" || uids.back() == "False"));
  const bool repeat = uids.back() == "True";
  uids.pop_back();
  // The same piece twice would get two entries in `levels`, both priced from the same starting
  // level.
  RequireDistinct(uids);
  Inventory inventory(call, "EquipLevUp");
  IntList levels;
  // `RaiseLevels` works on this copy; the pieces follow once it has returned.
  for (const std::string& uid : uids) levels.push_back(inventory.Get(uid).lvl());
  auto price = [&](size_t i, int32_t level) {
    return EquipLevelUpPrice(inventory.RowOfPiece<DREquipment>(uids[i]), level);
  };
  CountTasks(call, task::UpLevelEquipCount, RaiseLevels(call, levels, price, repeat, "EquipLevUp"));
  // Pieces whose level did not rise are left untouched.
  for (size_t i = 0; i < uids.size(); ++i)
    if (levels[i] != inventory.Get(uids[i]).lvl()) inventory.Change(uids[i]).set_lvl(levels[i]);
  inventory.Finish();
  return ToJson(inventory.Get(uids.front()));
}

// Back to level 1, with all costs returned.
void ResetLevel(CallContext& call, InventoryEquip& piece, const std::string& reason) {
  // The refund is worked out from the present row and level, so it must come before the level is
  // set.
  Grant(call, EquipLevelRefund(RowOf<DREquipment>(piece.cid()), piece.lvl()), reason);
  piece.set_lvl(1);
}

std::string DownLevel(CallContext& call) {
  Inventory inventory(call, "EquipDownLv");
  InventoryEquip& piece = inventory.Change(call.payload);
  // A piece on level 1 has no level costs to return.
  Require(piece.lvl() > 1, errors::TimesMaxLimit);
  ResetLevel(call, piece, "EquipDownLv");
  inventory.Finish();
  return ToJson(piece);
}

// Undoes one merge: the piece drops a quality level and returns some of the merge's material item.
std::string DownGrade(CallContext& call) {
  Inventory inventory(call, "EquipDownQa");
  InventoryEquip& piece = inventory.Change(call.payload);
  const DREquipment& row = RowOf<DREquipment>(piece.cid());
  // The row may name the lower piece itself. Otherwise it is the one that merges into this piece:
  // for a row 310 without `DemoteEquipId`, the row whose `CompositeResults` is 310.
  const auto lower = Utils::Table::FindItem<DREquipment>([&](const DREquipment& other) {
    return row.DemoteEquipId > 0 ? other.Id == row.DemoteEquipId : other.CompositeResults == row.Id;
  });
  Require(bool(lower), errors::TimesMaxLimit);
  // Must come before `set_cid`, or the refund would follow the lower piece's row.
  ResetLevel(call, piece, "EquipDownQa");
  piece.set_cid(lower->Id);
  // `iid` remembers the piece as it was before its first quality upgrade. Once the piece is back
  // at that quality or below, it has no upgrade left to remember: with `iid` at quality level 4,
  // dropping to 4 clears it and dropping to 5 keeps it.
  if (const auto first = Load<DREquipment>(piece.iid()); first && first->QualityLevel >= lower->QualityLevel)
    piece.clear_iid();
  // The rule of the lower piece counts, as that is the merge being undone. Without a material item
  // nothing is returned.
  if (const int32_t item = MergeRuleOf(*lower).item; item > 0)
    Grant(call, {{item, RowOf<DREquipComposite>(lower->QualityLevel).ReturnQuantity}}, "EquipDownQa");
  inventory.Finish();
  return ToJson(piece);
}

std::string UpgradeQuality(CallContext& call) {
  Inventory inventory(call, "EquipUpQa");
  InventoryEquip& piece = inventory.Change(call.Read<RpcUpgradeQualityEquip>().uid());
  const DREquipment& row = RowOf<DREquipment>(piece.cid());
  // A piece with no next quality is refused before anything is paid.
  const DREquipment& next = RowOf<DREquipment>(row.UpQualityLevel, errors::TimesMaxLimit);
  PayStep(call, row.UpQualityLevelItem, "EquipUpQa");
  // Set on the first upgrade only. Going from A to B stores A, and going on from B to C still
  // leaves A, which `DownGrade` and `Decompose` rely on.
  if (piece.iid() == 0) piece.set_iid(row.Id);
  piece.set_cid(next.Id);
  CountTasks(call, task::UpgradeQualityEquipCount, 1);
  inventory.Finish();
  return "{}";
}

std::string Decompose(CallContext& call) {
  const auto request = call.Read<RpcDecomposeEquip>();
  Require(!request.uids().empty());
  Inventory inventory(call, "EquipDecompose");
  IntMap goods;
  for (const std::string& uid : request.uids()) {
    const InventoryEquip& piece = inventory.Get(uid);
    // Worn pieces must be taken off first.
    Require(piece.use() == 0, errors::NotAllowed);
    // Levels and quality upgrades count towards the yield, so it is read before the piece is
    // removed.
    AddGoods(goods, DecomposeYieldOf(RowOf<DREquipment>(piece.cid()), piece.iid(), piece.lvl()).All());
    inventory.Remove(uid);
  }
  inventory.Finish();
  // Pays the sum for all pieces in one grant.
  Grant(call, goods, "EquipDecompose");
  CountTasks(call, task::DecomposeEquipCount, request.uids_size());
  return "{}";
}

// Raises the slot levels of body parts. Answers with those parts.
std::string Intensify(CallContext& call) {
  const auto request = call.Read<RpcIntensifyEquip>();
  const IntList parts(request.parts().begin(), request.parts().end());
  // A part listed twice would be raised from the same level in two entries.
  RequireDistinct(parts);
  auto& slots = *call.player.Change<ResEquipPartData>().mutable_parts();
  IntList levels;
  // `RowOf` refuses an unknown part before the map can gain an entry for it. A part never raised
  // gets a new entry at level 0.
  for (int32_t part : parts) levels.push_back(slots[RowOf<DREquipPart>(part).Id].islv());
  auto price = [&](size_t i, int32_t level) { return IntensifyPrice(parts[i], level); };
  // Slot levels count for the same task as the levels of pieces.
  CountTasks(call, task::UpLevelEquipCount,
             RaiseLevels(call, levels, price, request.auto_(), "EquipIntensify"));
  ResEquipPartData answer;
  for (size_t i = 0; i < parts.size(); ++i) {
    slots[parts[i]].set_islv(levels[i]);
    (*answer.mutable_parts())[parts[i]].set_islv(levels[i]);
  }
  return ToJson(answer);
}

constexpr CallRow kCalls[] = {
    {"rpc_equip_part_data", Record<ResEquipPartData>},
    {"rpc_use_equip", UseEquip},
    {"rpc_replace_equip", ReplaceEquip},
    {"rpc_use_accessory", UseSlots<DRAccessory>},
    {"rpc_use_chip", UseSlots<DRChip>},
    {"rpc_up_level_equip", UpLevel},
    {"rpc_down_level_equip", DownLevel},
    {"rpc_down_grade_equip", DownGrade},
    {"rpc_upgrade_quality_equip", UpgradeQuality},
    {"rpc_decompose_equip", Decompose},
    {"rpc_intensify_equip", Intensify},
    {"rpc_add_equip", AddTestPieces},
};
constexpr StorageRow kStorage[] = {{"InventoryEquip", ListPieces<InventoryEquip>}};
// Both ranges lead to the same function, which looks into the tables to tell the kinds apart.
constexpr GrantRow kGrants[] = {{300000, 499999, GrantPieces}, {600000, 699999, GrantPieces}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .storage = kStorage, .grants = kGrants, .begin = Begin);

}  // namespace localserver
