/*
 * Fills slot widgets with a guild member's accessories, chips and equipment. Accessories and chips
 * share ShowPieces, which chooses the slot by a piece's use(), while equipment takes it from the
 * Part of its table row. Each fill shows the widget, empties its slots and then walks the member's
 * map through InOrder, with PutInto making the cells.
 */
#include "ui/widgets/member_slots.h"

#include "guild.pb.h"
#include "protocol/messages.h"
#include "tables/equipment_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/widgets/equip_obj.h"

REGISTER(UIUpdateAccSlot);
REGISTER(UIUpdateChipSlot);
REGISTER(UIUpdateEquipSlot);

using proto::guild::GuildMemberDetailInfo;

namespace {

void ClearAll(const std::vector<Ref<Object>>& slots) {
  for (auto& slot : slots) slot->DestroyChildren();
}

// Puts a copy into the slot of this number, in place of what was there. Null when there is no such slot.
Object* PutInto(const std::vector<Ref<Object>>& slots, int32_t number, const engine::Prefab& sample) {
  // Numbers count from 1: with six slots, 1 to 6 become indexes 0 to 5, while 0 and 7 give null
  // and the caller leaves that piece out.
  if (number < 1 || number > std::ssize(slots)) return nullptr;
  Object& slot = *slots[size_t(number - 1)];
  slot.DestroyChildren();
  return &sample.New(&slot);
}

}  // namespace

template <class Pieces>
void UIUpdateWearSlot::ShowPieces(const Pieces& pieces) {
  Show();
  ClearAll(slot);
  for (auto& [key, piece] : InOrder(pieces))
    if (Object* cell = PutInto(slot, piece.use(), prefabObj))
      cell->Get<ItemCommonPrefab>().RefreshData(piece.cid(), 0);
}

void UIUpdateAccSlot::UpdateData(const GuildMemberDetailInfo& member) { ShowPieces(member.accessory()); }

void UIUpdateChipSlot::UpdateData(const GuildMemberDetailInfo& member) { ShowPieces(member.chips()); }

void UIUpdateEquipSlot::UpdateData(const GuildMemberDetailInfo& member) {
  Show();
  ClearAll(CurEquipRoot);
  for (const auto& gems : gemSlotList) gems->SetGuildPlayerGeminfo(member);
  int32_t index = 0;
  for (auto& [key, record] : InOrder(member.equips())) {
    if (!Utils::Table::Load<DREquipment>(record.cid())) continue;
    const auto piece = std::make_shared<EquipModel>(record);
    if (!piece->IsEquip()) continue;
    // The index grows only inside the if, so it numbers the pieces that got a slot, without gaps
    // for those skipped.
    if (Object* cell = PutInto(CurEquipRoot, piece->Table->Part, Obj))
      cell->Get<EquipObj>().SetData(piece, {.index = index++});
  }
}
