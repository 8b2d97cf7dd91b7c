#pragma once
// Box levels: drawing earns experience, and each level adds gifts to the draws. ShopBoxInfo is the bar that
// shows the level and announces a new one; CheckShopBoxLevel is the panel that says what each level gives.
#include "ui/framework/screen.h"

// It lies hidden over its page, as the last line of the template.
class CheckShopBoxLevel : public GameComponent {
 public:
  void InitInfo(int32_t type);  // a BoxPrivilegeType; one without levels hides the panel
  void OnLeftBtn() { UpdatePage(curLevel - 1); }
  void OnRightBtn() { UpdatePage(curLevel + 1); }
  void OnCloseBtn();

  Ref<Label> level, remainTimes, HighremainTimes, box1Tips, box2Tips;
  DESCRIBE(level, remainTimes, HighremainTimes, box1Tips, box2Tips)
  ACTIONS(OnLeftBtn, OnRightBtn, OnCloseBtn)

 private:
  void UpdatePage(int32_t shown);  // ignores a level that does not exist

  int32_t curtype = 0, curLevel = 1;
};

class ShopBoxInfo : public GameComponent {
 public:
  void InitInfo(int32_t type);  // a BoxPrivilegeType; from then on it follows the shop record
  void OpenBoxLevel();

  Ref<Label> Level, progress;
  Ref<Slider> slider;
  Ref<CheckShopBoxLevel> checkboxLevel;
  DESCRIBE(Level, progress, slider, checkboxLevel)
  ACTIONS(OpenBoxLevel)

 private:
  void Refresh();
  Task<> OpenPrivilegeLevelTips(int32_t level);

  int32_t curtype = 0;
  int32_t seen_ = 0;  // the level when it last looked
};

namespace Utils::UIParameter {
struct UIPrivilegeLevelUp {
  int32_t curtype = 1;  // BoxPrivilegeType
  int32_t newLevel = 0;
};
}  // namespace Utils::UIParameter
