// The collection handbook: monsters, skills, heroes and equipment on four pages (handbook_pages.h), and below
// them the reward for collecting.
#include "platform/analytics.h"
#include "ui/framework/visit.h"
#include "ui/screens/handbook/handbook_pages.h"
#include "ui/screens/handbook/handbook_rewards.h"
#include "ui/widgets/tabs.h"

using Const::TableDefine::HandbookType;

struct DataUIHandbook {};
using ControllerUIHandbook = EmptyController<DataUIHandbook>;

class UIHandbook : public UIDisplay<DataUIHandbook> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  void OpenSkillSeal() { Utils::UI::Visit("UISkillSeal"); }

  Ref<Tabs> tabs;
  std::vector<Ref<HandBookBasePage>> pageView;  // by HandbookType - 1
  Ref<HandbookRoleLevel> RoleLevelNode;
  Ref<HandbookTotalStar> totalStarInfo;
  DESCRIBE(tabs, pageView, RoleLevelNode, totalStarInfo)
  ACTIONS(OpenSkillSeal)

 private:
  void OnToggleValue(int32_t type);
};
SCREEN(UIHandbook);

void UIHandbook::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("8-6");
  // The last argument names the monsters' tab as the one to begin with. Nothing else in this class
  // shows a page or a reward panel, so both depend on the tabs calling OnToggleValue.
  tabs->SetTabs({{int32_t(HandbookType::Monster), "Handbook_TabMonsters", {RedDotType::Handbook}},
                 {int32_t(HandbookType::Skill), "Handbook_TabSkills", {RedDotType::Handbook}},
                 {int32_t(HandbookType::Hero), "Handbook_TabHeroes", {RedDotType::Bond}},
                 {int32_t(HandbookType::Equip), "Handbook_TabGear", {RedDotType::Bond}}},
                {this, &UIHandbook::OnToggleValue}, int32_t(HandbookType::Monster));
}

// The tab ids are the enum's own values and index pageView from 1, so id 2 shows pageView[1]. The
// pages in the prefab must keep that order, and at() throws for an id without a page.
void UIHandbook::OnToggleValue(int32_t type) {
  for (const auto& page : pageView) SetObjActive(page, false);
  pageView.at(size_t(type) - 1)->ShowPage();
  const bool has_stars =
      HandbookType(type) == HandbookType::Monster || HandbookType(type) == HandbookType::Skill;
  // Both panels are hidden first because a panel only shows itself. The level panel may also stay
  // hidden when it has no goal, and then neither is seen.
  SetObjActive(totalStarInfo, false);
  SetObjActive(RoleLevelNode, false);
  has_stars ? totalStarInfo->SetData(HandbookType(type)) : RoleLevelNode->InitData();
}
