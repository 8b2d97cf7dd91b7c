// Presents one hero or skin: when his cell is tapped anywhere, and with a burst of light when he is new.
#include "data/heroes/heroes.h"
#include "data/heroes/skill_texts.h"
#include "framework/constants.h"
#include "tables/function_unlock_tables.h"
#include "tables/hero_tables.h"
#include "ui/screens/heroes/check_role_widgets.h"
#include "ui/screens/heroes/hero_badges.h"
#include "ui/screens/heroes/recruit_reveal.h"
#include "util/contains.h"
#include "util/short_text.h"

using Parameter = Utils::UIParameter::UICheckRole;
using Utils::Table::Load;

// Adds no fields, so the screen's data has the same shape as the parameter that its caller passes.
struct DataUICheckRole : Parameter {};
using ControllerUICheckRole = CopyController<DataUICheckRole, Parameter>;

class UICheckRole : public UIDisplay<DataUICheckRole> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<RoleName> roleNameCtrl;
  Ref<RoleRarityInfo> rarity;
  Ref<ModelHolder> root;
  Ref<CheckRoleSkill> skill;
  Ref<CheckRoleGetWay> getWay;
  Ref<Object> tips, effectRoot, joined;
  Ref<Label> skinSkillDesc, wornSkillDesc;  // what a skin gives for owning and for wearing it
  std::vector<Prefab> animEff;              // by rank
  DESCRIBE(roleNameCtrl, rarity, root, skill, getWay, tips, effectRoot, joined, skinSkillDesc, wornSkillDesc,
           animEff)

 private:
  void UpdateRoleInfo(Row<DRRole> role, Row<DRRoleSkin> skin);
};
SCREEN(UICheckRole,
       [] { return Parameter{.roleTable = Load<DRRole>(Const::DefaultRoleID), .isUnlcok = true}; });

namespace {

constexpr float kBurstDelay = 0.75f;

// What the handbook gives for owning the skin.
std::string OwnerBonusOf(const DRRoleSkin& skin) {
  // The first entry that both lists the skin and yields some text wins. A listed entry whose skill
  // values all give empty descriptions is passed over, and the search goes on.
  for (const auto& entry : Utils::Table::LoadAll<DRGuideListEx>()) {
    if (!Contains(entry.UITarget, skin.Id)) continue;
    std::string text;
    for (int32_t id : entry.SkillValueId)
      Utils::Text::AddToList(text, Utils::Game::GetSkillValueDescString(id));
    if (!text.empty()) return text;
  }
  return "";
}

}  // namespace

void UICheckRole::OnRefreshView(const std::any&) {
  // A hero row takes precedence over a skin. For a skin, the hero is looked up through the skin's
  // Role, and with neither row nothing is redrawn.
  if (DisplayData->roleTable) return UpdateRoleInfo(DisplayData->roleTable, {});
  if (const auto skin = DisplayData->skintable) UpdateRoleInfo(Load<DRRole>(skin->Role), skin);
}

// The role must be a real row, as it is dereferenced at once; the skin may be null, which means
// the hero himself is presented.
void UICheckRole::UpdateRoleInfo(Row<DRRole> role, Row<DRRoleSkin> skin) {
  roleNameCtrl->Setup(role, skin);
  rarity->SetData(role->Rank, role->IsSpecial);
  Spawn(root->Show(skin ? skin->Portrait : role->Portrait));
  skill->SetData(role, skin);
  SetObjActive(tips, bool(skin));
  if (skin) {
    SetTextEx(skinSkillDesc, OwnerBonusOf(*skin));
    SetTextEx(wornSkillDesc, Utils::Game::GetSkillValueDescString(skin->SkinAttribute));
    getWay->SetData(skin);
  } else {
    // A null row hides the panel, because a hero who has already joined needs no ways to get him.
    // The typed null also picks the overload for heroes.
    getWay->SetData(DisplayData->isUnlcok ? Row<DRRole>() : role);
  }
  SetObjActive(joined, DisplayData->isUnlcok);
  // Clears the burst of an earlier refresh first, so that bursts do not pile up when the view is
  // refreshed again.
  effectRoot->DestroyChildren();
  if (DisplayData->isUnlcok)
    animEff.at(RevealIndexOf(*role)).New(effectRoot.Get()).Get<RecruitRoleAnimEff>().Play(kBurstDelay);
}
