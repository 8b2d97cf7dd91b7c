/*
 * Shows passive weapons with their stars, their equipment effects and the weapons they combine
 * from. A weapon cell gives its row to the effect strip, which finds the held weapon in the
 * running battle and hands one effect id to each item. Strips may have more items than ids; the
 * spare ones get 0 and hide themselves. Taps work from what was stored at the last fill.
 */
#include "ui/widgets/passive_weapon_widgets.h"

#include "battle/battle.h"
#include "battle/scene/party.h"
#include "battle/weapons/passive_weapon.h"
#include "framework/loading/table_pictures.h"
#include "tables/equipment_tables.h"
#include "tables/weapon_tables.h"
#include "ui/framework/visit.h"
#include "ui/screens/heroes/weapon_info.h"

REGISTER(PassvieEquipEffItemPrefab);
REGISTER(PassvieEquipEffPrefab);
REGISTER(PassiveLinkWeaponItemPrefab);
REGISTER(PassiveLinkWeaponPrefab);
CELL(PassvieWeaponItemModel, PassvieWeaponItemPrefab);

namespace {

// With the ids {7, 9}, index 1 gives 9 and index 2 gives 0. This relies on 0 not being the id of a
// table row.
int32_t IdAt(const IntList& ids, size_t index) { return index < ids.size() ? ids[index] : 0; }

// Null without a row or a battle, for a weapon not held, and for a held one that is not passive,
// so callers need a single test. The battle must be checked before InBattle is used.
const PassiveWeapon* HeldWeapon(Row<DRWeapon> table) {
  if (!table || !Battle::Instance()) return nullptr;
  return dynamic_cast<const PassiveWeapon*>(InBattle<Party>().GetWeapon(table->Id));
}

}  // namespace

// Keeps the row and level instead of the weapon, so a later tap does not depend on the battle
// object.
void PassvieEquipEffItemPrefab::SetData(const PassiveWeapon& weapon, int32_t effectId) {
  weapon_ = weapon.tableData;
  level_ = weapon.Level();
  eff_ = Utils::Table::Load<DREquipmentEff>(effectId);
  object().SetActive(bool(eff_));
  if (eff_) SetPicture(*Icon, *eff_, "Icon");
}

void PassvieEquipEffItemPrefab::OnClickItem() {
  if (!eff_) return;
  Utils::UI::Visit("UIPassiveWeaponUnLockEffect",
                   Utils::UIParameter::UIPassiveWeaponUnLockEffect{eff_, level_, weapon_});
}

void PassvieEquipEffPrefab::SetData(Row<DRWeapon> table) {
  constexpr int32_t kBelowAllLevels = -1;
  SetNextData(table, kBelowAllLevels);
}

void PassvieEquipEffPrefab::SetNextData(Row<DRWeapon> table, int32_t nextLevel) {
  const PassiveWeapon* weapon = HeldWeapon(table);
  object().SetActive(weapon != nullptr);
  if (!weapon) return;
  // A copy, since the locked effects added below must not end up in the weapon's own list. With
  // locked effects at levels 2 and 4, a nextLevel of 3 adds only the first.
  IntList effects = weapon->equipEffList;
  for (const auto& [level, effect] : weapon->LockEquEffs)
    if (level <= nextLevel) effects.push_back(effect);
  for (size_t i = 0; i < EffItems.size(); ++i) EffItems[i]->SetData(*weapon, IdAt(effects, i));
}

void PassiveLinkWeaponItemPrefab::SetData(int32_t weaponId) {
  const auto weapon = Utils::Table::Load<DRWeapon>(weaponId);
  object().SetActive(bool(weapon));
  if (weapon) SetPicture(*Icon, *weapon, "Icon");
}

void PassiveLinkWeaponPrefab::SetData(Row<DRWeapon> weapon) {
  const bool shown = weapon && weapon->ShowLinkWeapon && !weapon->Compose.empty();
  object().SetActive(shown);
  // The loop tests shown first because weapon may be null when it is false.
  for (size_t i = 0; shown && i < Items.size(); ++i) Items[i]->SetData(IdAt(weapon->Compose, i));
}

void PassvieWeaponItemPrefab::UpdateViews() {
  SetPicture(*Icon, *data->table, "Icon");
  // Levels count from 0 and stars from 1, so level 2 shows three stars.
  start->SetStar(data->level + 1);
  if (EuipEffContrl) EuipEffContrl->SetData(data->table);
}

void PassvieWeaponItemPrefab::OnClickItem() {
  Utils::UI::Visit("UISkillInfo", Utils::UIParameter::UISkillInfo{data->table, data->level});
}
