// Merging equipment, accessories and hero chips. The main piece keeps its uid and becomes the next row, at
// the highest level among its copies; the materials go, and what the other levels cost comes back.
#include "data/equipment/synthesis.h"

#include "consts.pb.h"
#include "data/equipment/equip_rules.h"
#include "framework/constants.h"
#include "localserver/calls/equipment/inventory.h"
#include "localserver/merging.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "task.pb.h"

namespace localserver {
namespace {

using namespace proto::inventory;
using Utils::Table::Load;

// The merges of one call.
template <class R>
class Merges {
 public:
  explicit Merges(CallContext& call) : call_(call), inventory_(call, kReason) {}

  const R& MainRow(const MergeOrder& order) const { return inventory_.RowOfPiece<R>(order.main); }

  // One ordinary step: the main piece's own row sets the materials, and its CompositeResults is
  // the row it becomes.
  void Merge(const MergeOrder& order) { Merge(order, {&MainRow(order)}, MainRow(order).CompositeResults); }

  // Each entry in steps is one quality level to pay for, and result is the row reached at the end.
  // The checks come before the payment, and the payment before the first change to a piece.
  void Merge(const MergeOrder& order, const std::vector<const R*>& steps, int32_t result) {
    // The loop below removes each material once, so the main piece must not be among them and no
    // uid may occur twice.
    order.RequireDistinctPieces();
    // A result id without a row of this kind means that the piece cannot climb further.
    Require(Load<R>(result) && !steps.empty(), errors::TimesMaxLimit);
    std::vector<const R*> rows;
    for (const std::string& uid : order.materials) rows.push_back(&inventory_.RowOfPiece<R>(uid));
    RequireMaterials(steps, rows, order.items);
    Spend(call_, order.items, kReason);

    InventoryEquip& main = inventory_.Change(order.main);
    for (const std::string& uid : order.materials) {
      const InventoryEquip& material = inventory_.Get(uid);
      int32_t spare_level = material.lvl();
      // The main piece takes over the higher level of a copy, and the lower one becomes spare.
      // With the main piece at level 10 and a copy at 25, the main goes to 25 and level 10 is
      // refunded. A copy at 8 changes nothing and is refunded for 8. A material with another cid
      // never passes on its level.
      if (material.cid() == main.cid() && spare_level > main.lvl()) {
        spare_level = main.lvl();
        main.set_lvl(material.lvl());
      }
      if (main.use() == 0) main.set_use(material.use());  // the result takes a worn material's place
      // Accessories and chips have no row here, so their levels add nothing to the refund.
      if (const auto equip = Load<DREquipment>(material.cid()))
        AddGoods(refund_, EquipLevelRefund(*equip, spare_level));
      // Ends the life of the material reference, so everything needed from the piece is read
      // above.
      inventory_.Remove(uid);
    }
    merged_ += int32_t(steps.size());
    // Set only after the loop, which compares each material with the cid that the main piece had
    // before the merge.
    main.set_cid(result);
    main.clear_iid();  // or decomposing would refund quality steps that were never paid
    *answer_.add_equips() = main;
  }

  // The candidates are gathered before the first merge, because Merge() erases from the map that
  // this loop walks. Pieces of other kinds have no row in R and are passed over. Orders beyond the
  // limit are dropped without an error.
  void MergeAll(int32_t most) {
    std::vector<MergeCandidate<R>> pieces;
    for (const auto& [uid, piece] : inventory_.All())
      if (const auto row = Load<R>(piece.cid()))
        pieces.push_back({uid, row.Get(), piece.use() != 0, piece.lvl()});
    for (const MergeOrder& order : OneKeyOrders(pieces))
      if (answer_.equips_size() < most) Merge(order);
  }

  // Closes the call: pushes the pieces, grants the refund of all merges in one go, and copies what
  // Grant() returns into the answer.
  RetOnekeyMergeEquip Finish() {
    inventory_.Finish();
    for (const auto& [id, count] : Grant(call_, refund_, kReason))
      (*answer_.mutable_change_wallets())[std::to_string(id)] = count;
    // Chip merges raise neither counter.
    if (kIsEquipment) CountTasks(call_, proto::task::mergeEquipCount, merged_);
    if (std::is_same_v<R, DRAccessory>) CountTasks(call_, proto::task::MergeRelicsCount, merged_);
    return answer_;
  }

 private:
  static constexpr bool kIsEquipment = std::is_same_v<R, DREquipment>;
  // Chips share the accessories' reason.
  static constexpr const char* kReason = kIsEquipment ? "EquipCompose" : "AccCompose";

  CallContext& call_;
  Inventory inventory_;
  IntMap refund_;
  int32_t merged_ = 0;  // quality levels; a fast merge climbs several
  // Gets one entry for each Merge(), which is also how MergeAll() measures its limit.
  RetOnekeyMergeEquip answer_;
};

template <class R>
RetOnekeyMergeEquip MergeListed(CallContext& call) {
  Merges<R> merges(call);
  merges.Merge(MergeOrder::From(ParseList(call.payload)));
  return merges.Finish();
}

std::string MergeEquip(CallContext& call) { return ToJson(MergeListed<DREquipment>(call)); }

template <class R>
std::string MergeSlotted(CallContext& call) {
  // MergeListed() has run exactly one merge or thrown, so entry 0 exists.
  return ToJson(MergeListed<R>(call).equips(0));
}

// Several quality levels at once, for the materials of all of them.
std::string FastMerge(CallContext& call) {
  const auto request = call.Read<MergeExArg>();
  MergeOrder order{request.base(), StringList(request.materials().begin(), request.materials().end())};
  for (const auto& [id, count] : InOrder(request.common_materials())) {
    // The range is checked before the cast, which could otherwise turn a huge count into a small
    // one.
    Require(count > 0 && count <= INT32_MAX);
    order.items.Set(ParseNumber(id), int32_t(count));
  }
  Merges<DREquipment> merges(call);
  const DREquipment& main = merges.MainRow(order);
  // Takes all steps in a single Merge(), so the answer holds one piece while merged_ grows by the
  // number of steps.
  merges.Merge(order, FastMergeSteps(main), main.FastMergeResults);
  return ToJson(merges.Finish());
}

template <class R>
std::string MergeAll(CallContext& call, int32_t limitConstant) {
  Merges<R> merges(call);
  merges.MergeAll(Const::GetTableConst(limitConstant));
  return ToJson(merges.Finish());
}

std::string OneKeyMerge(CallContext& call) {
  switch (MergeKind(PayloadNumber(call))) {
    case MergeKind::Equip:
      return MergeAll<DREquipment>(call, proto::consts::EquipOnekeyMergeCount);
    case MergeKind::Accessory:
      return MergeAll<DRAccessory>(call, proto::consts::RelicsOnekeyMergeCount);
    case MergeKind::Chip:
      // Chips use the same limit constant as accessories.
      return MergeAll<DRChip>(call, proto::consts::RelicsOnekeyMergeCount);
  }
  // Reached when the number in the payload is none of the three kinds.
  throw Refusal(errors::BadInput);
}

constexpr CallRow kCalls[] = {
    {"rpc_merge_equip", MergeEquip},          {"rpc_merge_accessory", MergeSlotted<DRAccessory>},
    {"rpc_merge_chip", MergeSlotted<DRChip>}, {"rpc_merge_equip_ex", FastMerge},
    {"rpc_onekey_merge_equip", OneKeyMerge},
};

}  // namespace

SERVER_GROUP(.calls = kCalls);

}  // namespace localserver
