// Equipment pieces and accessories: records of their own, one storage object each.
#include "consts.pb.h"
#include "inventory.pb.h"
#include "localserver/records.h"
#include "localserver/visit.h"

namespace localserver {
namespace {

using proto::inventory::InventoryEquip;

// Turns each granted copy into a level 1 record with its own uid, then sends the new records
// together in one push.
void GrantPieces(Visit& visit, const IntMap& items, const std::string& reason) {
  auto& all = visit.player.Change<Pieces<InventoryEquip>>().all;
  TextMap changed;
  for (auto& [cid, count] : items)
    for (int i = 0; i < count; ++i) {
      InventoryEquip piece;
      // Draws again while the uid is taken, because storing a piece under a used uid would
      // overwrite the older one.
      do piece.set_uid(std::to_string(visit.random.Next() >> 1));
      while (all.count(piece.uid()));
      piece.set_cid(cid);
      piece.set_lvl(1);
      all[piece.uid()] = piece;
      changed.Append() = {piece.uid(), ToJson(piece)};
    }
  // The pieces are written as a record first and travel as text inside the outer one.
  const TextMap content{{"content", engine::WriteRecord(changed)}, {"sence", reason}};
  visit.Push(proto::consts::EquipUpdate, engine::WriteRecord(content));
}

constexpr CallRow kCalls[] = {{"rpc_equip_part_data", Record<proto::inventory::ResEquipPartData>}};
constexpr StorageRow kStorage[] = {{"InventoryEquip", ListPieces<InventoryEquip>}};
constexpr GrantRow kGrants[] = {{300000, 499999, GrantPieces}};

}  // namespace

// The group is static because callers receive a reference to it.
const Group& EquipmentCalls() {
  static constexpr Group group{.calls = kCalls, .storage = kStorage, .grants = kGrants};
  return group;
}

}  // namespace localserver
