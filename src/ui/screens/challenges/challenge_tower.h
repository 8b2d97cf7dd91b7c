#pragma once
// The tower's card on the challenge page: the floors climbed, the tries left, and one more for a video.
#include "framework/objects/component_base.h"
#include "ui/framework/screen.h"

class ChallengeTower : public GameComponent {
 public:
  void Open();  // asks for the tower's record, and follows it
  void OnClickEnter();
  void OnClickHelp();
  void OnClickBuy();

  Ref<Label> history, times;
  Ref<Object> adButton;
  Ref<engine::Image> enter;  // grey while no climb is possible
  DESCRIBE(history, times, adButton, enter)
  ACTIONS(OnClickEnter, OnClickHelp, OnClickBuy)

 private:
  void RefreshUI();
};
