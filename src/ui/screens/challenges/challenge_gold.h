#pragma once
// The gold mine's difficulty selector. It remembers the pick on this device, hands it to the battle data and
// to its card, and shows the best result at that difficulty.
#include "framework/objects/component_base.h"
#include "ui/framework/screen.h"
#include "util/table.h"

struct DRLevelSpecialTime;

class ChallengeGold : public GameComponent {
 public:
  void InitData(Action<Row<DRLevelSpecialTime>> CallBack);  // rebuilds the list and picks a row
  void ClickSwitchDifficulty(Row<DRLevelSpecialTime> row, bool IsUnLock);
  void OnClickDiffList();  // opens or closes the list
  void OnClickTips();

  Ref<Label> difficultyText, GoldHighest, meantFor;
  std::vector<Ref<Object>> Stars;
  Prefab difficultyTemp;
  Ref<Object> difficultyTempParent;  // the list
  Ref<Object> SweepButtonNode;
  DESCRIBE(difficultyText, GoldHighest, meantFor, Stars, difficultyTemp, difficultyTempParent,
           SweepButtonNode)
  ACTIONS(OnClickDiffList, OnClickTips)

 private:
  void ShowPick(Row<DRLevelSpecialTime> row);
  void RefreshUI();

  int32_t difficulty = 0;
  Action<Row<DRLevelSpecialTime>> CallBack_;
};
