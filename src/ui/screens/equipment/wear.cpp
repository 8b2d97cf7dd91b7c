/*
 * Compares a piece with the one worn on its part, and carries out changes of wear. The comparisons
 * read the held equipment and leave it as it is. ChangeWear notes the worn piece and the attack,
 * waits for the server, and passes the difference to the gear page if that is open.
 */
#include "ui/screens/equipment/wear.h"

#include "data/equipment/equipment.h"
#include "data/heroes/heroes.h"
#include "data/player/red_dots.h"
#include "framework/tips.h"
#include "tables/equipment_tables.h"
#include "ui/screens/equipment/equip_page.h"

namespace {

Task<bool> Send(const std::string& uid, WearAction action) {
  auto& equipment = Global<Equipment>();
  if (action == WearAction::Replace) return equipment.RpcReplaceEquip(uid);
  return action == WearAction::PutOn ? equipment.RpcUseEquip(uid) : equipment.RpcUseEquip("", uid);
}

}  // namespace

bool BeatsWornPiece(const EquipModel& piece) {
  const auto part = Equipment::EquipPart(piece.Table->Part);
  return piece.Beats(Global<Equipment>().GetWearPartEquipData(part).get());
}

bool IsFinerThanWorn(const EquipModel& piece) {
  const EquipPtr worn = Global<Equipment>().GetWearPartEquipData(Equipment::EquipPart(piece.Table->Part));
  if (!worn) return true;
  // Both copies go to the higher of the two levels, each capped by its own table. With levels 10
  // and 50 and a maximum of 40 for the first, they meet at 40 and 50.
  const int32_t level = std::max(piece.Level, worn->Level);
  EquipModel spare = piece, rival = *worn;
  for (EquipModel* one : {&spare, &rival}) one->UpdateLevel(std::min(level, one->Table->MaxLevel));
  return spare.Beats(&rival);
}

bool WearHasChanged(const EquipModel& shown) {
  // A piece that is no longer held counts as unchanged.
  const EquipPtr now = Global<Equipment>().Equips.Find(shown.uid);
  return now && now->IsEquip() != shown.IsEquip();
}

Task<bool> ChangeWear(EquipPtr piece, WearAction action) {
  const int32_t part = piece->Table->Part;
  // The worn piece and the attack have to be read before the request, because an accepted change
  // replaces both.
  const EquipPtr removed = Global<Equipment>().GetWearPartEquipData(Equipment::EquipPart(part));
  const int32_t before = Global<Heroes>().heroModel->Atk();
  const bool accepted = co_await Send(piece->uid, action);
  if (!accepted) {
    if (action != WearAction::Replace) Utils::UI::OpenUITips("Tips_EquipFail", true);
    co_return false;
  }
  const int32_t change = Global<Heroes>().heroModel->Atk() - before;
  if (const auto page = EquipPage::Inst()) page->EquipChangle(part, change, removed);
  UpdateRedHot(RedDotType::EquipSyn);
  co_return true;
}
