/*
 * Shows a title and a description in a small popup, drawn from a skill row, from a hero's main
 * weapon or from the strings passed in, in that order. Whatever the source, the title goes through
 * as a text key and the description as finished text.
 */
#include "ui/screens/heroes/role_skill_tips.h"

#include "data/heroes/hero_actions.h"
#include "data/heroes/skill_texts.h"
#include "framework/constants.h"
#include "tables/hero_tables.h"
#include "tables/skill_tables.h"
#include "tables/weapon_tables.h"
#include "ui/framework/screen.h"
#include "util/text.h"

using Parameter = Utils::UIParameter::UIRoleSkillTips;
using Utils::Table::Load;

struct DataUIRoleSkillTips : Parameter {};
using ControllerUIRoleSkillTips = CopyController<DataUIRoleSkillTips, Parameter>;

class UIRoleSkillTips : public UIDisplay<DataUIRoleSkillTips> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<Label> title, desc;
  DESCRIBE(title, desc)

 private:
  void SetNameDesc(const std::string& nameKey, std::string text) {
    SetText(title, nameKey);
    SetTextEx(desc, std::move(text));
  }
};
SCREEN(UIRoleSkillTips, [] { return Parameter{.role = Load<DRRole>(Const::DefaultRoleID)}; });

void UIRoleSkillTips::OnRefreshView(const std::any&) {
  if (const auto skill = DisplayData->skill)
    return SetNameDesc(skill->Name, Utils::Game::GetSkillValueDescString(skill->Id));
  if (!DisplayData->role) return SetNameDesc(DisplayData->name, DisplayData->desc);
  const auto weapon = Load<DRWeapon>(MainWeaponOf(*DisplayData->role));
  // The weapon's Desc holds text keys, so the first is translated here, because SetNameDesc puts
  // its second argument on the label as it is.
  SetNameDesc(weapon->Name, Utils::Text::GetLanguageText(weapon->Desc.at(0)));
}
