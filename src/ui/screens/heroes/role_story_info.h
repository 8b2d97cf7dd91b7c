#pragma once
// The panel of the Heroes tab with a hero's portrait on one page and his story on the other.
#include "ui/screens/heroes/hero_badges.h"
#include "ui/widgets/model_holder.h"
#include "ui/widgets/tabs.h"

class RoleStoryInfo : public GameComponent {
 public:
  void SetData(Row<DRRole> table);  // shows the panel; a null row hides it
  void OnCloseBtn() { Hide(); }

  Ref<RoleName> roleNameCtrl;
  Ref<RoleRarityInfo> rarityInfo;
  Ref<Label> roleDesc;
  Ref<ModelHolder> root;
  Ref<Object> PortraitObj, storyObj;
  Ref<Tabs> pages;
  DESCRIBE(roleNameCtrl, rarityInfo, roleDesc, root, PortraitObj, storyObj, pages)
  ACTIONS(OnCloseBtn)

 private:
  void OnBnt(int32_t page);
};
