/*
 * Fills small panels from table rows and switches off the panel's own object when there is nothing
 * to show. The weapon panel also keeps its rows, so that a later tap can open the video for the
 * same hero and skin. The panel of ways turns a hero or a skin into a list of text keys and draws
 * both alike.
 */
#include "ui/screens/heroes/check_role_widgets.h"

#include "data/heroes/hero_actions.h"
#include "data/heroes/heroes.h"
#include "data/heroes/skill_texts.h"
#include "inventory.pb.h"
#include "tables/function_unlock_tables.h"
#include "tables/hero_tables.h"
#include "tables/weapon_tables.h"
#include "ui/screens/heroes/skill_video.h"
#include "ui/widgets/fill.h"
#include "util/contains.h"

REGISTER(CheckRoleSkill);
REGISTER(CheckRoleAddEffect);
REGISTER(CheckRoleGetWay);

void CheckRoleSkill::SetData(Row<DRRole> role, Row<DRRoleSkin> skin) {
  const auto weapon = Utils::Table::Load<DRWeapon>(role ? MainWeaponOf(*role) : 0);
  object().SetActive(bool(weapon));
  if (!weapon) return;
  // Kept for CheckSkillVideo, which does nothing until a hero with a weapon has been set.
  curtable = role;
  skin_ = skin;
  SetPicture(*skillIcon, *weapon, "Icon");
  SetText(skillName, weapon->Name);
}

void CheckRoleSkill::CheckSkillVideo() {
  if (curtable) OpenSkillVideo(curtable, skin_);
}

void CheckRoleAddEffect::SetData(Row<DRGuideListEx> row, Row<DRRoleSkin> skin) {
  object().SetActive(bool(row));
  if (!row) return;
  const auto& skins = Global<Heroes>().RoleInfo->unlockedskins();
  // The first target alone decides the colour of the lines. An entry without targets counts as
  // locked, and the emptiness test keeps front() from being called on an empty list.
  const bool owned = !row->UITarget.empty() && Contains(skins, row->UITarget.front());
  FillFrom<Label>(*allRoot, textPrefab, row->EffList, [&](Label& line, const std::string& effects) {
    line.text = Utils::Game::GetGuideListExEffDesc(effects);
    line.color = owned ? unlockColor : lockColor;
  });
  if (skin) SetTextEx(battleEffLabel, Utils::Game::GetSkillValueDescString(skin->SkinAttribute));
}

void CheckRoleGetWay::SetData(Row<DRRole> role) { ShowWays(role ? role->GetWay : StringList()); }
void CheckRoleGetWay::SetData(Row<DRRoleSkin> skin) { ShowWays(skin ? skin->GetWay : StringList()); }

// Both overloads end here. A null row arrives as an empty list, so it hides the panel just as a
// row without ways does.
void CheckRoleGetWay::ShowWays(const StringList& keys) {
  object().SetActive(!keys.empty());
  FillFrom<Label>(*ViewRoot, textPrefab, keys,
                  [](Label& line, const std::string& key) { SetText(line, key); });
}
