#pragma once
// The window in which a draw activity explains itself: one tab for the rules, one for the chances.
#include "data/activities/draw_odds.h"
#include "ui/framework/screen.h"
#include "ui/widgets/tabs.h"

class DrawTipsPages : public ComponentBase {
 public:
  enum Page { Desc = 1, Proba = 2 };

  void Show(const DrawActivityDetails& details);  // stays on the current tab; starts on the rules
  void SetPage(Page page) { tabs->Select(page); }

  Ref<Tabs> tabs;
  Ref<Object> DescNode, ProbaNode, ProbaItemParent;
  Ref<Label> Desc_Text;
  Prefab ProbaItem, ProbaTemp;
  DESCRIBE(tabs, DescNode, ProbaNode, ProbaItemParent, Desc_Text, ProbaItem, ProbaTemp)

 private:
  void ShowPage(int32_t page);
};
