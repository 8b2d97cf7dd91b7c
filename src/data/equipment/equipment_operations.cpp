// The requests that change equipment and accessories.
#include "data/core/ask_into.h"
#include "data/equipment/equipment.h"
#include "data/player/game_session.h"
#include "data/player/red_dots.h"
#include "engine/core/text.h"
#include "inventory.pb.h"
#include "platform/analytics_payloads.h"
#include "tables/equipment_tables.h"

using proto::inventory::InventoryEquip;
using ShuShuEvent::EquipUpdateType;
using ShuShuEvent::SetEquipEventType;

namespace {

constexpr const char* kLevelUpCall = "rpc_up_level_equip";

// The flag travels as the last text of the uid list: uids a and b with the flag set become a, b,
// True. The list is taken by value because the flag is appended to it.
std::string LevelUpPayload(StringList uids, bool asFarAsAffordable) {
  uids.push_back(asFarAsAffordable ? "True" : "False");
  return engine::WriteRecord(uids);
}

std::string UsePayload(const std::string& use, const std::string& unuse) {
  // An empty unuse is sent as a bare null, not as an empty string.
  return "{\"use\":" + engine::WriteRecord(use) +
         ",\"unuse\":" + (unuse.empty() ? "null" : engine::WriteRecord(unuse)) + ",\"type\":\"3\"}";
}

}  // namespace

Task<bool> Equipment::RpcUseEquip(std::string use, std::string unuse) {
  if (unuse.empty()) {
    // The piece is looked up only to learn its part. A caller who names unuse therefore skips the
    // check that the piece is held, while otherwise an unknown uid throws before anything is sent.
    const EquipPtr piece = Equips.Find(use);
    if (!piece) throw Missing("equipment " + use);
    const EquipPtr worn = Equips.First([&](const EquipModel& other) {
      // The piece itself is left out, so that putting on one that is already worn does not ask to
      // take it off as well.
      return other.uid != use && other.IsEquip() && other.Table->Part == piece->Table->Part;
    });
    if (worn) unuse = worn->uid;
  }
  // The type is set before the request because the changed pieces are pushed before the answer
  // comes.
  SetEquipEventType(EquipUpdateType::Wear);
  co_return co_await AskDone({"rpc_use_equip", UsePayload(use, unuse), true});
}

Task<bool> Equipment::RpcReplaceEquip(std::string uid) {
  proto::inventory::RpcReplaceEquip request;
  request.set_uid(uid);
  return AskDone({"rpc_replace_equip", request, true});
}

Task<Equipment::Record> Equipment::RpcUpLevelEquip(std::string uid, bool asFarAsAffordable) {
  SetEquipEventType(EquipUpdateType::LevelUp);
  const Record raised =
      co_await AskShared<InventoryEquip>({kLevelUpCall, LevelUpPayload({uid}, asFarAsAffordable), true});
  if (raised) AfterLevelUp();
  co_return raised;
}

Task<bool> Equipment::RpcUpLevelEquipOneKey(StringList uids) {
  SetEquipEventType(EquipUpdateType::LevelUp);
  // This is the same call as for a single piece, but the flag is always True.
  const bool raised = co_await AskDone({kLevelUpCall, LevelUpPayload(uids, true), true});
  if (raised) AfterLevelUp();
  co_return raised;
}

// The wallet push with the cost may come before or after the answer, so the screens are told both times.
void Equipment::AfterLevelUp() {
  // The flag makes the handler from Start raise the event once more at the next wallet change. If
  // the cost has already arrived, the raise below shows it at once.
  Global<GameSession>().gameData->IsEquipUp = true;
  UpdateUIEquipWearData.Raise();
}

Task<Equipment::Record> Equipment::RpcDownLevelEquip(std::string uid) {
  SetEquipEventType(EquipUpdateType::LevelDown);
  return AskShared<InventoryEquip>({"rpc_down_level_equip", uid, true});
}

Task<Equipment::Record> Equipment::RpcDownGradeEquip(std::string uid) {
  SetEquipEventType(EquipUpdateType::QualityDown);
  return AskShared<InventoryEquip>({"rpc_down_grade_equip", uid, true});
}

Task<bool> Equipment::Rprpc_upgrade_quality_equip(std::string uid) {
  proto::inventory::RpcUpgradeQualityEquip request;
  request.set_uid(uid);
  return AskDone({"rpc_upgrade_quality_equip", request, true});
}

Task<bool> Equipment::RpcDecomposeEquip(StringList uids) {
  proto::inventory::RpcDecomposeEquip request;
  request.mutable_uids()->Assign(uids.begin(), uids.end());
  // Decomposing is filed under the same event type as RpcDownGradeEquip.
  SetEquipEventType(EquipUpdateType::QualityDown);
  return AskDone({"rpc_decompose_equip", request, true});
}

Task<bool> Equipment::RpcUseAccessory(StringIntMap slots) {
  SetEquipEventType(EquipUpdateType::Wear);
  // The pieces now in the wanted slots are added with slot 0. Putting a into slot 2 where b sits
  // sends a → 2 and b → 0; if the caller also places b, the caller's entry for b stands.
  const bool done = co_await AskDone(
      {"rpc_use_accessory", engine::WriteRecord(WithDisplacedPieces(slots, Accessories)), true});
  if (!done) co_return false;
  UpdateRedHot(RedDotType::AccessorySyn);
  UpdateRedHot(RedDotType::AccReplaceAndEquip);
  co_return true;
}

Task<bool> Equipment::TestAddEquip(int32_t id, int32_t count) {
  IntMap pieces{{310101, 4}, {310102, 2}, {310103, 2}, {310104, 7}, {320101, 6},
                {360101, 5}, {420101, 5}, {420102, 5}, {420103, 5}, {420104, 5}};
  // A known id gets the new count in place of its old one, so 310101 with 9 replaces the 4;
  // another id joins the list. An id or count of 0 leaves the fixed list as it is.
  if (id > 0 && count > 0) pieces.Set(id, count);
  return AskDone({"rpc_add_equip", engine::WriteRecord(pieces), true});
}
