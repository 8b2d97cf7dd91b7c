/*
 * Shows a weapon row with its star level in a slot, and remembers both for the press that opens
 * the explanation. SetPetData builds on SetData and adds the pet's figure and background. Figures
 * load in spawned tasks, so they may appear after the call has returned.
 */
#include "ui/screens/battle/pause/weapon_view_item.h"

#include "battle/scene/level_buffs.h"
#include "battle/weapons/weapon_types.h"
#include "tables/pet_tables.h"
#include "tables/weapon_tables.h"
#include "ui/framework/visit.h"
#include "ui/screens/heroes/weapon_info.h"

REGISTER(WeaponViewItem);

void WeaponViewItem::SetData(Row<DRWeapon> weapon, int32_t star) {
  weaponTable = weapon;
  starLevel = star;
  // The slot also appears outside a battle, so the instance is checked before the buffs are read.
  // This comes before the early return, so an empty slot can show the lock too.
  SetObjActive(LockObj, Battle::Instance() && InBattle<LevelBuffs>().EquipSlotReduce);
  root->SetActive(bool(weapon));
  if (!weapon) return;

  const auto group = WeaponGroupType(weapon->Type);
  const bool super = group == WeaponGroupType::Super || group == WeaponGroupType::PetSuper;
  SetObjActive(superStar, super);
  if (super) superStar->SetStar(star + 1, false);
  SetPicture(*Icon, *weapon, "Icon");
  Spawn(heroRoot->LoadWeaponRolePortraitSync(weapon));
}

// The weapon may be empty, but the pet's row is read and must exist. A figure already standing is
// kept.
void WeaponViewItem::SetPetData(Row<DRPet> pet, Row<DRWeapon> weapon, int32_t star) {
  SetData(weapon, star);
  pet_ = pet;
  if (bg && weapon)
    SetPicture(*bg, sprites, WeaponGroupType(weapon->Type) == WeaponGroupType::PetSuper ? 1 : 0);
  if (PetRoot->Figure() || pet->GuiseId.empty()) return;
  Spawn(PetRoot->Show(Utils::Table::Load<DRPetGuise>(pet->GuiseId.front())->ModelId));
}

void WeaponViewItem::OnClickItem() {
  if (weaponTable) Utils::UI::Visit("UISkillInfo", Utils::UIParameter::UISkillInfo{weaponTable, starLevel});
}

void WeaponViewItem::OnClickCheckPetWeapon() {
  if (!pet_ || pet_->WeaponID.empty()) return;
  Utils::UIParameter::UICheckWeaponInfo info;
  for (const int32_t id : pet_->WeaponID) info.weaponlist.push_back(Utils::Table::Load<DRWeapon>(id));
  Utils::UI::Visit("UICheckWeaponInfo", info);
}
