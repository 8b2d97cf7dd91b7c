#pragma once
// The two tutorial steps of a new player's first battle. Each removes itself when it is done.
#include "battle/scene/battle_popup.h"
#include "framework/action.h"
#include "framework/objects/component_base.h"

class BattleGuideBase : public GameComponent {
 public:
  DESCRIBE()

 protected:
  void Complete(int32_t step);
};

// Explains the field while the game is paused. The battle screen creates it from the template BattleGuide1.
class BattleGuide1 : public BattleGuideBase {
 public:
  Ref<Object> Step1, Step2;
  float LockTime = 1.5f;  // seconds until Step2 appears
  Action<> closed;
  void OnClickPanel();
  DESCRIBE(Step1, Step2, LockTime)
  ACTIONS(OnClickPanel)

 private:
  void CpnAwake() override;
  Task<> ShowSecondStep();
  BattlePopup popup_;  // pauses the battle, and makes the first cards wait
};

// A hint above the hero until the first level-up. The hero creates it from the template BattleGuide2.
class BattleGuide2 : public BattleGuideBase {
 public:
  void OnHeroLvUp();
  DESCRIBE()

 private:
  void CpnStart() override;
};
