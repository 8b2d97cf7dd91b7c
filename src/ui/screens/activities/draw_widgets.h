#pragma once
// Small parts that the screens of the lucky draw, the dragon treasure and the festival wheel share.
#include "ui/framework/screen.h"

// Returns `running`. When that is false, tells the player that the activity has ended.
bool RequireRunning(bool running);

// An item's icon with an amount: the price on a button.
class DrawCostItem : public Component {
 public:
  // Shows the last entry; `prefix` stands before the amount.
  void Show(const IntMap& price, const std::string& prefix = "");

  Ref<Image> icon;
  Ref<Label> amount;
  DESCRIBE(icon, amount)
};

// The check box that skips a draw's animation. It ignores taps while a draw is running.
class DrawSkipSwitch : public ComponentBase {
 public:
  bool IsOn() const { return mark->Active(); }
  void OnClickSkipAni();

  Ref<Object> mark;
  std::string setting;  // the choice is stored under this name; empty: it lasts as long as the screen
  DESCRIBE(mark, setting)
  ACTIONS(OnClickSkipAni)

 private:
  void CpnStart() override;
};
