#pragma once
// A weapon slot with its hero's figure, on the pause page and in the support offer. A press explains the
// weapon.
#include "framework/objects/component_base.h"
#include "ui/framework/screen.h"
#include "ui/widgets/model_holder.h"
#include "ui/widgets/stars.h"
#include "util/table.h"

struct DRPet;
struct DRWeapon;

class WeaponViewItem : public GameComponent {
 public:
  void SetData(Row<DRWeapon> weapon, int32_t star);  // without a row the slot is empty
  void SetPetData(Row<DRPet> pet, Row<DRWeapon> weapon, int32_t star);
  void OnClickItem();
  void OnClickCheckPetWeapon();

  Ref<Object> root;  // all that an empty slot hides
  Ref<Image> Icon, bg;
  std::vector<Sprite> sprites;  // of `bg`: normal, a pet's super weapon
  Ref<ModelHolder> heroRoot, PetRoot;
  Ref<StarRoot> superStar;
  Ref<Object> LockObj;
  DESCRIBE(root, Icon, bg, sprites, heroRoot, PetRoot, superStar, LockObj)
  ACTIONS(OnClickItem, OnClickCheckPetWeapon)

 private:
  Row<DRWeapon> weaponTable;
  Row<DRPet> pet_;
  int32_t starLevel = 0;
};
