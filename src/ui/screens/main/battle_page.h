#pragma once
// The page that the main screen shows first: the selected level with its record and chests, and the buttons
// that start or sweep it. It also offers to resume an interrupted battle.
#include "engine/ui/graphic.h"
#include "ui/screens/main/base_main_page.h"
#include "ui/screens/main/chapter_select.h"
#include "ui/screens/main/level_effect_view.h"

class BattlePage : public BaseMainPage {
 public:
  void OnClickBattle();
  Task<> OnClickSweep();
  void OnClickLevelEffect();  // the level's enemies and rewards
  void OnClickMilestones();
  void OnClickGMPanel();

  Ref<engine::Label> levelname, levelNumber, RecordLabel, sweepLevelName;
  std::vector<Ref<engine::Label>> CostEnergyText;
  Ref<Object> sweepBtn, GMBtn;
  Ref<ChapterSelect> chapterSelect;
  Ref<LevelEffectView> levelEffView;
  DESCRIBE(levelname, levelNumber, RecordLabel, sweepLevelName, CostEnergyText, sweepBtn, GMBtn,
           chapterSelect, levelEffView)
  ACTIONS(OnClickBattle, OnClickSweep, OnClickLevelEffect, OnClickMilestones, OnClickGMPanel)

 private:
  void CpnStart() override;
  void InitInfo();
  bool HoldBackForPopUps();
  void EnterFight(int32_t id);

  void CheckSaveFight();
  Task<> ContinueFight();
  void AskAgain();
  Task<> DiscardFight();
  void OfferUnusedRun();

  double curClicktime = 0;  // of the last press that was held back
};
