#include "ui/screens/equipment/equip_slot_item.h"

#include "data/equipment/equip_slots.h"
#include "data/equipment/equipment.h"
#include "data/equipment/gems.h"
#include "engine/core/text.h"
#include "guild.pb.h"
#include "protocol/messages.h"
#include "tables/item_tables.h"
#include "ui/framework/screen.h"
#include "util/short_text.h"

REGISTER(EquipSlotItem);

using proto::guild::GuildMemberDetailInfo;

IntList MemberSockets(const GuildMemberDetailInfo& member, int32_t part) {
  IntList sockets;
  if (const auto* slot = Find(member.gemsplans().slots(), part))
    for (const std::string& gem : slot->gemidlist()) sockets.push_back(engine::ParseOr0(gem));
  sockets.resize(kGemSockets);
  return sockets;
}

int32_t MemberSlotLevel(const GuildMemberDetailInfo& member, int32_t part) {
  const auto* slot = Find(member.parts(), part);
  return slot ? slot->islv() : 0;
}

void EquipSlotItem::ShowOwn() {
  const auto which = EquipSlots::EquipPart(part);
  const EquipPtr piece = Global<Equipment>().GetWearPartEquipData(which);
  Show(piece ? piece->Level : 0, Global<EquipSlots>().GetSlotLevel(which), Global<Gems>().GetSockets(part));
}

void EquipSlotItem::SetGuildPlayerGeminfo(const GuildMemberDetailInfo& member) {
  const auto* piece = Find(member.equips(), part);
  Show(piece ? piece->lvl() : 0, MemberSlotLevel(member, part), MemberSockets(member, part));
}

void EquipSlotItem::Show(int32_t pieceLevel, int32_t partLevel, const IntList& sockets) {
  SetTextEx(level, pieceLevel > 0 ? Utils::Text::LevelText(pieceLevel) : "");
  SetObjActive(forged, partLevel > 0);
  SetTextEx(slotLevel, std::to_string(partLevel));
  const auto& dots = GemRoot->children();
  for (size_t i = 0; i < std::min(dots.size(), sockets.size()); ++i) {
    const auto gem = Utils::Table::Load<DRItem>(sockets[i]);
    SetPicture(dots[i]->Get<Image>(), GemQualitySprites, gem ? gem->Quality : 0);
  }
}
