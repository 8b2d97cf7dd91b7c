// Pop-ups about weapons: those that a new level unlocks, and a new effect of a passive weapon.
#include "battle/battle.h"
#include "battle/weapons/weapon_types.h"
#include "data/heroes/skill_texts.h"
#include "data/levels/levels.h"
#include "tables/equipment_tables.h"
#include "tables/level_tables.h"
#include "tables/weapon_tables.h"
#include "ui/framework/screen.h"
#include "ui/screens/battle/popups/battle_popup_screen.h"
#include "ui/screens/heroes/weapon_info.h"
#include "ui/widgets/passive_weapon_widgets.h"

struct NewSkillUnlockModel {
  Row<DRWeapon> table{};
  bool IsShow = false;  // its formula instead of its description
};

class NewSkillUnlockPrefab : public OSAItem<NewSkillUnlockModel> {
 public:
  void UpdateViews() override;

  Ref<Label> skillName, skillDesc;
  Ref<Image> skillIcon, bgImg;
  std::vector<Sprite> bgSprite;  // by the weapon's type - 1
  Ref<Object> normalObj, formulaObj;
  std::vector<Ref<Image>> formula;  // the two parts, then the result
  DESCRIBE(skillName, skillDesc, skillIcon, bgImg, bgSprite, normalObj, formulaObj, formula)
};
CELL(NewSkillUnlockModel, NewSkillUnlockPrefab);

struct DataUINewSkillUnlock {};
using ControllerUINewSkillUnlock = EmptyController<DataUINewSkillUnlock>;

class UINewSkillUnlock : public UIDisplay<DataUINewSkillUnlock> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<OSAListAdapter> itemlist;
  DESCRIBE(itemlist)
};
SCREEN(UINewSkillUnlock);

using PassiveEffect = Utils::UIParameter::UIPassiveWeaponUnLockEffect;
struct DataUIPassiveWeaponUnLockEffect : PassiveEffect {};
using ControllerUIPassiveWeaponUnLockEffect = CopyController<DataUIPassiveWeaponUnLockEffect, PassiveEffect>;

class UIPassiveWeaponUnLockEffect : public BattlePopupScreen<DataUIPassiveWeaponUnLockEffect> {
 public:
  // Nobody can read it while the wall is under attack.
  void OnInitPopup() override {
    // popup_ is opened only while a battle exists, so the screen can be shown outside one as well.
    if (Battle::Instance()) popup_.Open(BattlePopup::Kind::WeaponEffect);
  }
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<PassvieWeaponItemPrefab> passiveWeapon;
  Ref<Image> MainIcon;
  Ref<Object> MainWeapon;  // the one that it changes, and the arrow to it
  Ref<Label> MainDesc;
  DESCRIBE(passiveWeapon, MainIcon, MainWeapon, MainDesc)
};
SCREEN(UIPassiveWeaponUnLockEffect, [] {
  using Utils::Table::FindItem;
  return PassiveEffect{FindItem<DREquipmentEff>([](auto&) { return true; }), 3,
                       FindItem<DRWeapon>([](auto& weapon) { return !weapon.Icon.empty(); })};
});

namespace {

// A missing row hides the image, so that no earlier picture stays visible in it.
void SetWeaponIcon(const Ref<Image>& icon, int32_t id) {
  const auto weapon = Utils::Table::Load<DRWeapon>(id);
  SetObjActive(icon, bool(weapon));
  if (weapon) SetPicture(*icon, *weapon, "Icon");
}

// Lists differ in length from row to row. An index past the end gives 0, which the callers treat
// as no weapon.
int32_t At(const IntList& list, size_t index) { return index < list.size() ? list[index] : 0; }

}  // namespace

// A cell shows one of two halves. The formula half returns early, before the texts and the
// background are set.
void NewSkillUnlockPrefab::UpdateViews() {
  const DRWeapon& weapon = *data->table;
  SetObjActive(normalObj, !data->IsShow);
  SetObjActive(formulaObj, data->IsShow);
  if (data->IsShow) {
    // The last image is kept for the result, so three images take parts 0 and 1 and then the
    // weapon itself. formula must not be empty, since back() needs that image.
    for (size_t i = 0; i + 1 < formula.size(); ++i) SetWeaponIcon(formula[i], At(weapon.MergeWeapon, i));
    return SetWeaponIcon(formula.back(), weapon.Id);
  }
  SetText(skillName, weapon.Name);
  SetText(skillDesc, Utils::Game::WeaponDescKey(weapon));
  SetWeaponIcon(skillIcon, weapon.Id);
  // Types count from 1 and sprites from 0: type 3 takes bgSprite[2].
  SetPicture(*bgImg, bgSprite, weapon.Type - 1);
}

// A weapon of the Super type appears twice, first with its description and then with its formula.
// The formulas are gathered apart and appended, so they follow all descriptions: if 7 and 9 are
// unlocked and 9 is Super, the list is 7, 9, formula of 9.
void UINewSkillUnlock::OnInitDisplay() {
  std::vector<NewSkillUnlockModel> models, formulas;
  for (int32_t id : Utils::Table::Load<DRLevel>(Global<Levels>().LastPassLevelID())->UnlockWeapon) {
    const auto weapon = Utils::Table::Load<DRWeapon>(id);
    models.push_back({weapon});
    if (WeaponGroupType(weapon->Type) == WeaponGroupType::Super) formulas.push_back({weapon, true});
  }
  models.insert(models.end(), formulas.begin(), formulas.end());
  itemlist->SetItems(std::move(models));
}

void UIPassiveWeaponUnLockEffect::OnRefreshView(const std::any&) {
  const PassiveEffect& shown = *DisplayData;
  // Both rows are needed; if one is missing, the view stays as it was.
  if (!shown.weaponTable || !shown.EquipEffectTable) return;
  // Only the first entry of Compose counts. A 0, from the row or from an empty list, means that no
  // weapon is changed, and MainWeapon disappears.
  const int32_t main = At(shown.weaponTable->Compose, 0);
  MainWeapon->SetActive(main != 0);
  SetWeaponIcon(MainIcon, main);
  SetText(MainDesc, shown.EquipEffectTable->Desc);
  passiveWeapon->SetData(shown.WeaponLevel, shown.weaponTable);
}
