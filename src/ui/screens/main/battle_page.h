#pragma once
// The page that the main screen shows first: the level that the player fights next.
#include "engine/ui/graphic.h"
#include "ui/screens/main/base_main_page.h"

class BattlePage : public BaseMainPage {
 public:
  void ShowPage() override;
  void OnClickBattle();
  void EnterFight(int32_t id);  // after checking the energy

  Ref<engine::Label> levelname, levelNumber, RecordLabel, CostEnergyText;
  Ref<engine::Image> levelIcon;
  DESCRIBE(levelname, levelNumber, RecordLabel, CostEnergyText, levelIcon)
  ACTIONS(OnClickBattle)

 private:
  void CpnStart() override;
  void CheckSaveFight();  // offers to resume an interrupted battle
  Task<> ContinueFight();
  void DiscardFight();
};
