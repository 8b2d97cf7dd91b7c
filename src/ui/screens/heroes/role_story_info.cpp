/*
 * Fills the panel with a hero's name, rarity, story and portrait, and shows the page whose number
 * the tabs pass to OnBnt.
 */
#include "ui/screens/heroes/role_story_info.h"

#include "tables/hero_tables.h"
#include "ui/screens/heroes/paragraphs.h"

REGISTER(RoleStoryInfo);

namespace {

constexpr int32_t kPortraitPage = 1, kStoryPage = 2;

}  // namespace

void RoleStoryInfo::SetData(Row<DRRole> table) {
  object().SetActive(bool(table));
  // Everything below reads the row, so a null one must stop here.
  if (!table) return;
  roleNameCtrl->Setup(table);
  rarityInfo->SetData(table->Rank, table->IsSpecial);
  SetTextEx(roleDesc, WithLineBreaks(table->Desc));
  Spawn(root->LoadRolePortraitASync(table));
  pages->SetTabs({{kPortraitPage, "Hero_Portrait"}, {kStoryPage, "Hero_Story"}},
                 {this, &RoleStoryInfo::OnBnt});
}

void RoleStoryInfo::OnBnt(int32_t page) {
  SetObjActive(PortraitObj, page == kPortraitPage);
  SetObjActive(storyObj, page == kStoryPage);
}
