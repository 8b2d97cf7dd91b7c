#include "ui/screens/heroes/skill_video.h"

#include "data/heroes/hero_actions.h"
#include "data/heroes/skill_texts.h"
#include "engine/render/animated.h"
#include "framework/constants.h"
#include "tables/hero_tables.h"
#include "tables/skill_tables.h"
#include "tables/weapon_tables.h"
#include "ui/screens/heroes/skill_cards.h"
#include "ui/widgets/model_holder.h"
#include "ui/widgets/tabs.h"

using Parameter = Utils::UIParameter::UICheckSkillVideo;
using Utils::Table::Load;

// The picture, with a tab for the weapon and one for each kind of footage that the row has beyond it.
class RoleSkillVideo : public ComponentBase {
 public:
  void SetData(Row<DRWeapon> weapon, Row<DRRole> role, Row<DRRoleSkin> skin);

  Ref<Tabs> kinds;
  Ref<ModelHolder> hero;
  Ref<Image> still, element;
  Ref<Object> superEffect;
  Ref<Label> caption;
  DESCRIBE(kinds, hero, still, element, superEffect, caption)

 private:
  enum Kind { Normalskill = 1, Superskill, Tenskill };  // keys of the rows' Video
  void Play(int32_t kind);
  Row<DRSkill> super_card_;
};
REGISTER(RoleSkillVideo);

void RoleSkillVideo::SetData(Row<DRWeapon> weapon, Row<DRRole> role, Row<DRRoleSkin> skin) {
  SetPicture(*still, *weapon, "Icon");
  SetPicture(*element, *weapon, "AttributeBg");
  if (role) Spawn(hero->Show(skin ? skin->Portrait : role->Portrait));
  super_card_ = Utils::Table::FindItem<DRSkill>([&](const DRSkill& card) {
    return role && card.roleid == role->Id && CardLook(card.BgType) == CardLook::Super;
  });
  std::vector<TabInfo> tabs{{Normalskill, "Hero_NormalSkill"}};
  if (super_card_) tabs.push_back({Superskill, "Hero_SuperSkill"});
  if (role && (skin ? skin->Video : role->Video).Has(Tenskill)) tabs.push_back({Tenskill, "Hero_TenSkill"});
  kinds->SetTabs(tabs, {this, &RoleSkillVideo::Play});
}

void RoleSkillVideo::Play(int32_t kind) {
  SetObjActive(superEffect, kind != Normalskill);
  SetObjActive(caption, kind == Superskill);
  if (kind == Superskill) SetText(caption, super_card_->Desc);
  if (auto* figure = hero->Figure() ? hero->Figure()->FindBelow<engine::Animated>() : nullptr)
    figure->Play(kind == Normalskill ? "idle" : "atk2", true);
}

class CheckRoleSkillEff : public GameComponent {
 public:
  void SetData(Row<DRRole> role, Row<DRRoleSkin> skin = {});
  void SetWeaponData(Row<DRWeapon> weapon) { ShowWeapons(weapon, {}, {}); }
  void SetSkinData(Row<DRRoleSkin> skin) { SetData(Load<DRRole>(skin->Role), skin); }
  void OnToggleFull();

  Ref<Label> skillName, skillDesc, passSkillName, passSkillDesc;
  Ref<RoleSkillVideo> skillVideo;
  Ref<Object> Full, Window;  // the two frames for the picture
  DESCRIBE(skillName, skillDesc, passSkillName, passSkillDesc, skillVideo, Full, Window)
  ACTIONS(OnToggleFull)

 private:
  void ShowWeapons(Row<DRWeapon> weapon, Row<DRRole> role, Row<DRRoleSkin> skin);
  static void ShowTexts(const Ref<Label>& name, const Ref<Label>& desc, Row<DRWeapon> weapon);
};
REGISTER(CheckRoleSkillEff);

void CheckRoleSkillEff::SetData(Row<DRRole> role, Row<DRRoleSkin> skin) {
  ShowWeapons(Load<DRWeapon>(role ? MainWeaponOf(*role) : 0), role, skin);
  if (!role) return;
  for (const auto& [passive, star] : role->PassiveStar)
    ShowTexts(passSkillName, passSkillDesc, Load<DRWeapon>(passive));
}

void CheckRoleSkillEff::ShowWeapons(Row<DRWeapon> weapon, Row<DRRole> role, Row<DRRoleSkin> skin) {
  object().SetActive(bool(weapon));
  if (!weapon) return;
  ShowTexts(skillName, skillDesc, weapon);
  skillVideo->SetData(weapon, role, skin);
}

void CheckRoleSkillEff::ShowTexts(const Ref<Label>& name, const Ref<Label>& desc, Row<DRWeapon> weapon) {
  if (!weapon) return;
  SetText(name, weapon->Name);
  SetText(desc, Utils::Game::WeaponDescKey(*weapon));
}

void CheckRoleSkillEff::OnToggleFull() {
  const bool full = !Full->Active();
  Full->SetActive(full);
  skillVideo->object().SetParent(full ? Full.Get() : Window.Get(), false);
}

struct DataUICheckSkillVideo : Parameter {};
using ControllerUICheckSkillVideo = CopyController<DataUICheckSkillVideo, Parameter>;

class UICheckSkillVideo : public UIDisplay<DataUICheckSkillVideo> {
 public:
  void OnRefreshView(const std::any&) override {
    if (DisplayData->table) return skillVideo->SetData(DisplayData->table);
    if (DisplayData->weapontable) return skillVideo->SetWeaponData(DisplayData->weapontable);
    if (DisplayData->skintable) skillVideo->SetSkinData(DisplayData->skintable);
  }
  void OnClickBackGround() override { CloseSelf(); }

  Ref<CheckRoleSkillEff> skillVideo;
  DESCRIBE(skillVideo)
};
SCREEN(UICheckSkillVideo, [] { return Parameter{.table = Load<DRRole>(Const::DefaultRoleID)}; });

void OpenSkillVideo(Row<DRRole> role, Row<DRRoleSkin> skin) {
  Utils::UI::OpenUI("UICheckSkillVideo", skin ? Parameter{.skintable = skin} : Parameter{.table = role});
}
