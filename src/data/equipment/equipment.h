#pragma once
// The player's equipment pieces and accessories. Only the server changes them: the operations here send a
// request, and the changed pieces arrive in a push before its answer. Merging is in synthesis.h, slot levels
// in equip_slots.h, prices in equip_rules.h.
#include "data/core/held_pieces.h"
#include "data/equipment/piece_models.h"
#include "framework/enumerations/items.h"

struct DREquipQualitySets;
namespace proto::guild {
class GuildMemberDetailInfo;
}

class Equipment : public Feature {
 public:
  using EquipPart = Const::TableDefine::EquipPart;
  using Record = Shared<const proto::inventory::InventoryEquip>;

  HeldPieces<EquipModel> Equips;
  HeldPieces<AccessoryModel> Accessories;

  // These two carry the changed pieces, removed ones included, or an empty map for "look at everything".
  Event<HeldPieces<EquipModel>::Map> EquipListUpdate;
  Event<HeldPieces<AccessoryModel>::Map> AccessoryListUpdate;
  Event<bool> EquipUIUpdateEvent;  // a piece was added or changed; also during an automatic merge
  Event<> UpdateUIEquipWearData;   // a level-up has been paid
  void UpdateEquipAndAccList(Const::TableDefine::TableType kind);  // raises one of the list events

  // Single pieces are null when nothing matches. `id` is a table id.
  std::vector<EquipPtr> EquipList() const { return Equips.List(); }
  std::vector<EquipPtr> GetWearAllEquipData() const;
  std::vector<EquipPtr> GetNoWearAllEquipData() const;
  std::vector<EquipPtr> GetAllPartEquipData(EquipPart part) const;
  EquipPtr GetWearPartEquipData(EquipPart part) const;
  EquipPtr GetEquipment(int32_t id) const;

  EquipPtr GetMinEquip() const;  // the worn piece of the lowest tier, then of the lowest quality
  Row<DREquipQualitySets> GetQualitySet() const;  // the set that the weakest worn piece reaches; may be null

  // The guild member whose gear is on display; null while the player looks at his own.
  PerLogin<Shared<const proto::guild::GuildMemberDetailInfo>> ViewedMember;

  std::vector<AccessoryPtr> AccessoryList() const { return Accessories.List(); }
  std::vector<AccessoryPtr> GetAllAccessoryEquipList() const;                            // the worn ones
  std::vector<AccessoryPtr> GetAccessoryEquipList(int32_t type) const;                   // may fill a slot
  std::vector<AccessoryPtr> GetAccessoryReplaceList(const AccessoryModel& model) const;  // may replace it
  AccessoryPtr GetSlotAccessory(int32_t slot) const;
  AccessoryPtr GetAccessory(int32_t id) const;
  PerLogin<AccessoryPtr> CurAccessory;  // selected on the accessory screen

  // The operations return false or null after a failure, which has been reported.
  // Without `unuse`, the piece worn on the same part comes off.
  Task<bool> RpcUseEquip(std::string use, std::string unuse = "");
  Task<bool> RpcReplaceEquip(std::string uid);
  Task<Record> RpcUpLevelEquip(std::string uid, bool asFarAsAffordable);
  Task<bool> RpcUpLevelEquipOneKey(StringList uids);
  Task<bool> Rprpc_upgrade_quality_equip(std::string uid);
  Task<bool> RpcDecomposeEquip(StringList uids);
  Task<bool> RpcUseAccessory(StringIntMap slots);      // uid → slot; slot 0 takes it off
  Task<bool> TestAddEquip(int32_t id, int32_t count);  // for developers; unused, the console has its own

  // Reads all stored pieces and returns the number of equipment pieces. Throws when they cannot be listed.
  Task<int32_t> InventoryEquipStorageRead();
  Task<> InitInventoryEquip();                   // the same, but reports a failure instead
  void updateEquip(const std::string& content);  // the server's push

  void Start() override;

  // ---- Unused: nothing in the game calls these
  AccessoryPtr GetWeaponAccessory(int32_t weaponId) const;  // worn, and purple or better
  Task<Record> RpcDownLevelEquip(std::string uid);
  Task<Record> RpcDownGradeEquip(std::string uid);

 private:
  struct Changes;
  void TakePushed(const proto::inventory::InventoryEquip& record, const std::string& reason,
                  Changes& changes);
  std::vector<AccessoryPtr> WearableAccessories(int32_t type, const AccessoryModel* leaving) const;
  void AfterLevelUp();
};

// Completes a request "uid → slot": a piece that sits in a wanted slot comes off, unless the request itself
// places it.
template <class Piece>
StringIntMap WithDisplacedPieces(const StringIntMap& slots, const HeldPieces<Piece>& pieces) {
  StringIntMap request = slots;
  for (const auto& [placed, slot] : slots)
    for (const auto& [uid, piece] : pieces.All())
      if (slot != 0 && piece->EquipIndex == slot && !slots.Has(uid)) request.Set(uid, 0);
  return request;
}
