#pragma once
// Base of the readouts, buttons and notices of the HUD. The page finds all of them in its template, hidden
// ones too, and calls these hooks, each inside a guard: a part that fails does not stop the others.
#include "battle/battle.h"
#include "framework/objects/component_base.h"
#include "ui/framework/screen.h"

class HudPart : public GameComponent {
 public:
  virtual void InitData() = 0;  // once, when the page is set up: subscribe to the battle here

  // These come only while the battle is ready and not over.
  virtual void CustomUpdate(float /*game seconds*/) {}
  virtual void UpdateGameSecond() {}
  virtual void UpdateTenthFrame() {}  // also while the game is paused

  DESCRIBE()
};
