#pragma once
// The panel of the Heroes tab that raises a hero's level. It shows his weapon's numbers, the bonuses of
// certain levels, and the price. For a hero whom the player lacks it leads to the keepsakes instead.
#include "ui/screens/heroes/hero_badges.h"
#include "ui/widgets/cost_material.h"
#include "ui/widgets/effects.h"

struct DRWeapon;

class RoleUpgradeInfo : public GameComponent {
 public:
  void SetData(Row<DRRole> table, Action<> UpdatePage);  // and shows the panel
  Task<> OnUpgradeBtn();
  void OnClickGoto();
  void OnClickAttackType();
  void OnCloseBtn() { Hide(); }

  Ref<RoleName> roleNameCtrl;
  Ref<RoleRarityInfo> rarityInfo;
  Ref<Image> Icon;
  Ref<Label> roleLevel, progress, weaponName, weaponDesc;
  Ref<Slider> slider;
  std::vector<Ref<Object>> AttackTypeIcons;
  Ref<Object> UpBtn, gotoButton, attrItemParent, speciaItemParent;
  Prefab attrItemTemplate, speciaItemTemplate;
  Ref<CostMaterialCommon> materialCommon, materialCommonMoney;
  Ref<CommonUpgradeAni> ani;
  DESCRIBE(roleNameCtrl, rarityInfo, Icon, roleLevel, progress, weaponName, weaponDesc, slider,
           AttackTypeIcons, UpBtn, gotoButton, attrItemParent, speciaItemParent, attrItemTemplate,
           speciaItemTemplate, materialCommon, materialCommonMoney, ani)
  ACTIONS(OnUpgradeBtn, OnClickGoto, OnClickAttackType, OnCloseBtn)

 private:
  int32_t GetLevel() const;
  void Redraw();
  void Follow();  // the records have been read again
  void ShowPrice();
  Task<> SetupUpAttrItem();

  Row<DRRole> curtable;
  Row<DRWeapon> weapon;
  Action<> on_raised_;
};
