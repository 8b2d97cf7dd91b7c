// Equipment pieces and accessories: records of their own, one storage object each.
#include "consts.pb.h"
#include "inventory.pb.h"
#include "localserver/call_context.h"
#include "localserver/records.h"

namespace localserver {
namespace {

using proto::inventory::InventoryEquip;

void GrantPieces(CallContext& call, const IntMap& items, const std::string& reason) {
  auto& all = call.player.Change<Pieces<InventoryEquip>>().all;
  TextMap changed;
  for (auto& [cid, count] : items)
    for (int i = 0; i < count; ++i) {
      InventoryEquip piece;
      do piece.set_uid(std::to_string(call.random.Next() >> 1));
      while (all.count(piece.uid()));
      piece.set_cid(cid);
      piece.set_lvl(1);
      all[piece.uid()] = piece;
      changed.Append() = {piece.uid(), ToJson(piece)};
    }
  const TextMap content{{"content", engine::WriteRecord(changed)}, {"sence", reason}};
  call.Push(proto::consts::EquipUpdate, engine::WriteRecord(content));
}

constexpr CallRow kCalls[] = {{"rpc_equip_part_data", Record<proto::inventory::ResEquipPartData>}};
constexpr StorageRow kStorage[] = {{"InventoryEquip", ListPieces<InventoryEquip>}};
constexpr GrantRow kGrants[] = {{300000, 499999, GrantPieces}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .storage = kStorage, .grants = kGrants);

}  // namespace localserver
