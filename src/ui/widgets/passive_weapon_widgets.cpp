#include "ui/widgets/passive_weapon_widgets.h"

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

int32_t IdAt(const IntList& ids, size_t index) { return index < ids.size() ? ids[index] : 0; }

}  // namespace

void PassvieEquipEffItemPrefab::SetData(const PassiveWeaponEffects& weapon, int32_t effectId) {
  weapon_ = weapon;
  eff_ = Utils::Table::Load<DREquipmentEff>(effectId);
  object().SetActive(bool(eff_));
  if (eff_) SetPicture(*Icon, *eff_, "Icon");
}

void PassvieEquipEffItemPrefab::OnClickItem() {
  if (!eff_) return;
  Utils::UI::Visit("UIPassiveWeaponUnLockEffect",
                   Utils::UIParameter::UIPassiveWeaponUnLockEffect{eff_, weapon_.level, weapon_.table});
}

void PassvieEquipEffPrefab::SetNextData(const PassiveWeaponEffects& weapon, int32_t nextLevel) {
  IntList effects = weapon.unLockEffList;
  for (auto& waiting : weapon.WaitUnLockEquipEffs)
    if (waiting.Level <= nextLevel) effects.push_back(waiting.EuipEffID);
  ShowEffects(weapon, effects);
}

void PassvieEquipEffPrefab::ShowEffects(const PassiveWeaponEffects& weapon, const IntList& effects) {
  object().SetActive(bool(weapon.table));
  for (size_t i = 0; i < EffItems.size(); ++i) EffItems[i]->SetData(weapon, IdAt(effects, i));
}

void PassiveLinkWeaponItemPrefab::SetData(int32_t weaponId) {
  const auto weapon = Utils::Table::Load<DRWeapon>(weaponId);
  object().SetActive(bool(weapon));
  if (weapon) SetPicture(*Icon, *weapon, "Icon");
}

void PassiveLinkWeaponPrefab::SetData(Row<DRWeapon> weapon) {
  const bool shown = weapon && weapon->ShowLinkWeapon && !weapon->Compose.empty();
  object().SetActive(shown);
  for (size_t i = 0; shown && i < Items.size(); ++i) Items[i]->SetData(IdAt(weapon->Compose, i));
}

void PassvieWeaponItemPrefab::UpdateViews() {
  SetPicture(*Icon, *data->table, "Icon");
  start->SetStar(data->level + 1);
}

void PassvieWeaponItemPrefab::OnClickItem() {
  Utils::UI::Visit("UISkillInfo", Utils::UIParameter::UISkillInfo{data->table, data->level});
}
