#pragma once
// The preview of a level's enemies. It holds the battle until the player closes it.
#include "battle/scene/battle_popup.h"
#include "engine/ui/layout.h"
#include "framework/objects/component_base.h"
#include "ui/framework/screen.h"

class BattleEnemyGen : public GameComponent {
 public:
  void InitData();  // opens it
  void OnClickLeft() { ScrollToIndex(Index - 1); }
  void OnClickRight() { ScrollToIndex(Index + 1); }
  Task<> OnClickClose();
  Action<> closing;  // called when the player closes it

  Prefab EnemyTemp;
  Ref<engine::RowLayout> layoutGroup;  // holds the cells
  Ref<Object> BgNode, window;
  Ref<Object> MoveEndRoot;  // where the window flies when it closes
  Ref<Object> LeftButton, RightButton;
  DESCRIBE(EnemyTemp, layoutGroup, BgNode, window, MoveEndRoot, LeftButton, RightButton)
  ACTIONS(OnClickLeft, OnClickRight, OnClickClose)

 private:
  void ScrollToIndex(int32_t index);

  BattlePopup popup_;
  int32_t EnemyAmount = 0;
  int32_t Index = 0;  // of the first visible cell
};
