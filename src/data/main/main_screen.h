#pragma once
// Ways to the main screen for code that is not part of it. Nothing happens while it is not open.
#include "data/core/global.h"

// The tabs, then what opens as a screen of its own.
ENUM(PageType, None = -1, Shop, Equip, Battle, Role, Recruit, MainGuild, Count, Talent, Challenge);

class MainScreen : public Feature {
 public:
  // To a page, then to what `type` and `taskJump` name there; -1: nothing more. The main screen listens.
  struct Jump {
    PageType page = PageType::Shop;
    int32_t type = -1, taskJump = -1;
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
