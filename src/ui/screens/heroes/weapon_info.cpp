// The two pop-ups that explain weapons: one weapon at its present stars, and a pet's weapons level by level.
#include "ui/screens/heroes/weapon_info.h"

#include "battle/weapons/weapon_types.h"
#include "tables/weapon_tables.h"
#include "ui/framework/screen.h"
#include "ui/screens/heroes/paragraphs.h"
#include "ui/widgets/fill.h"
#include "ui/widgets/stars.h"

namespace UIParameter = Utils::UIParameter;
using Utils::Table::Load;

namespace {

constexpr int32_t kFullStarsText = 6;  // in an exclusive passive's Desc
constexpr int32_t kSampleWeapon = 10600;

// Levels beyond the list read as the last one.
std::string DescAt(const DRWeapon& weapon, int32_t level) {
  if (weapon.Desc.empty()) return "";
  return WithLineBreaks(weapon.Desc[size_t(std::clamp(level, 0, int32_t(weapon.Desc.size()) - 1))]);
}

}  // namespace

class PassiveExcusiveMainWeaponItem : public Component {
 public:
  void UpdateData(const IntList& weapons) {  // shows the first
    const auto weapon = Load<DRWeapon>(weapons.empty() ? 0 : weapons.front());
    object().SetActive(bool(weapon));
    if (!weapon) return;
    SetPicture(*Icon, *weapon, "Icon");
    SetText(nameLabel, weapon->Name);
  }

  Ref<Label> nameLabel;
  Ref<Image> Icon;
  DESCRIBE(nameLabel, Icon)
};
REGISTER(PassiveExcusiveMainWeaponItem);

struct DataUISkillInfo : UIParameter::UISkillInfo {};
using ControllerUISkillInfo = CopyController<DataUISkillInfo, UIParameter::UISkillInfo>;

class UISkillInfo : public UIDisplay<DataUISkillInfo> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<Label> NameLabel, DescLabel;
  Ref<Object> PassiveExclusiveRoot;
  Ref<PassiveExcusiveMainWeaponItem> mainWeapon, superWeapon;
  DESCRIBE(NameLabel, DescLabel, PassiveExclusiveRoot, mainWeapon, superWeapon)
};
SCREEN(UISkillInfo, [] { return UIParameter::UISkillInfo{Load<DRWeapon>(kSampleWeapon)}; });

void UISkillInfo::OnRefreshView(const std::any&) {
  const DRWeapon& weapon = *DisplayData->weapn;
  const int32_t stars = DisplayData->Starlevel;
  const bool passive = WeaponGroupType(weapon.Type) == WeaponGroupType::Passive;
  const bool exclusive =
      passive && WeaponAppearConditions(weapon.AppearConditions) == WeaponAppearConditions::WithRelatedWeapon;
  SetText(NameLabel, weapon.Name);
  SetObjActive(PassiveExclusiveRoot, exclusive);
  if (!passive) return SetTextEx(DescLabel, WithLineBreaks(weapon.WeaponDesc));
  if (!exclusive) return SetTextEx(DescLabel, DescAt(weapon, stars));
  SetTextEx(DescLabel,
            DescAt(weapon, 0) + (stars >= StarRow::starNum ? "\n" + DescAt(weapon, kFullStarsText) : ""));
  mainWeapon->UpdateData(weapon.Compose);
  superWeapon->UpdateData(weapon.CompositeResults);
}

struct WeaponInfoPrefabModel {
  std::string content;  // text key
  int32_t level = 1;
};

class WeaponInfoPrefabItem : public OSAItem<WeaponInfoPrefabModel> {
 public:
  void UpdateViews() override {
    const bool issuper = data->level > StarRow::starNum;
    SetTextEx(desc, WithLineBreaks(data->content, "\n\n"));
    SetObjActive(superstar, issuper);
    SetObjActive(normalstar, !issuper);
    if (!issuper) normalstar->SetStar(data->level);
  }

  Ref<StarRoot> normalstar;
  Ref<Object> superstar;
  Ref<Label> desc;
  DESCRIBE(normalstar, superstar, desc)
};
CELL(WeaponInfoPrefabModel, WeaponInfoPrefabItem);

struct DataUICheckWeaponInfo : UIParameter::UICheckWeaponInfo {};
using ControllerUICheckWeaponInfo = CopyController<DataUICheckWeaponInfo, UIParameter::UICheckWeaponInfo>;

class UICheckWeaponInfo : public UIDisplay<DataUICheckWeaponInfo> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<OSAListAdapter> itemlist;
  Ref<Label> WeaponName, funcpetSkillDesc;
  DESCRIBE(itemlist, WeaponName, funcpetSkillDesc)
};
SCREEN(UICheckWeaponInfo, [] { return UIParameter::UICheckWeaponInfo{{Load<DRWeapon>(kSampleWeapon)}}; });

void UICheckWeaponInfo::OnRefreshView(const std::any&) {
  std::vector<WeaponInfoPrefabModel> lines;
  for (const auto weapon : DisplayData->weaponlist)
    for (const std::string& key : weapon->Desc) lines.push_back({key, int32_t(lines.size()) + 1});
  if (!DisplayData->weaponlist.empty()) SetText(WeaponName, DisplayData->weaponlist.front()->Name);
  SetObjActive(funcpetSkillDesc, DisplayData->isFuncPet);
  SetObjActive(itemlist, !DisplayData->isFuncPet);
  if (!lines.empty()) SetText(funcpetSkillDesc, lines.back().content);
  itemlist->SetItems(std::move(lines));
}
