#pragma once
// What another player wears, for a guild member's details. Each filling clears all slots first.
#include "engine/assets/template.h"
#include "framework/objects/component_base.h"
#include "ui/screens/equipment/equip_slot_item.h"

namespace proto::guild {
class GuildMemberDetailInfo;
}

// Numbered slots that show item cells.
class UIUpdateWearSlot : public GameComponent {
 public:
  engine::Prefab prefabObj;       // an ItemCommonPrefab
  std::vector<Ref<Object>> slot;  // slot 1 first
  DESCRIBE(prefabObj, slot)

 protected:
  template <class Pieces>
  void ShowPieces(const Pieces& pieces);
};

class UIUpdateAccSlot : public UIUpdateWearSlot {
 public:
  void UpdateData(const proto::guild::GuildMemberDetailInfo& member);
  DESCRIBE_MORE(UIUpdateWearSlot)
};

class UIUpdateChipSlot : public UIUpdateWearSlot {
 public:
  void UpdateData(const proto::guild::GuildMemberDetailInfo& member);
  DESCRIBE_MORE(UIUpdateWearSlot)
};

class UIUpdateEquipSlot : public GameComponent {
 public:
  void UpdateData(const proto::guild::GuildMemberDetailInfo& member);

  engine::Prefab Obj;                     // an EquipObj
  std::vector<Ref<Object>> CurEquipRoot;  // by part - 1
  std::vector<Ref<EquipSlotItem>> gemSlotList;
  DESCRIBE(Obj, CurEquipRoot, gemSlotList)
};
