#pragma once
// The page that the main screen shows first: the level that the player fights next.
#include "engine/ui/graphic.h"
#include "ui/screens/main/base_main_page.h"

class BattlePage : public BaseMainPage {
 public:
  void ShowPage() override;
  void OnClickBattle();

  Ref<engine::Label> levelname, levelNumber, RecordLabel, CostEnergyText;
  Ref<engine::Image> levelIcon;
  DESCRIBE(levelname, levelNumber, RecordLabel, CostEnergyText, levelIcon)
  ACTIONS(OnClickBattle)
};
