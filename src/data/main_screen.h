#pragma once
// Ways to the main screen for code that is not part of it. Nothing happens while it is not open.
#include "app/global.h"

class MainScreen : public Feature {
 public:
  // To a page, then to what `type` and `taskJump` name there; -1: nothing more. The main screen listens.
  struct Jump {
    int32_t page = 0, type = -1, taskJump = -1;
  };
  Event<Jump> Skip;
  void UIMainSkip(int32_t jump);  // by the number that tasks and gifts have in the tables

  // The player has reached a new level. The main screen listens and shows it when its turn comes; elsewhere
  // it is shown at once.
  Event<> LevelUp;
  void OpenLevelUp();
};

namespace Utils::UIParameter {
struct UIPlayerLevelUp {
  bool checkOpenFunc = false;  // then announce new functions
};
}  // namespace Utils::UIParameter
