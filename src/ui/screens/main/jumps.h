#pragma once
// What lies behind the numbers of a jump (MainScreen::Jump), and where the player lands after a battle.
#include <vector>

#include "data/main/main_screen.h"
#include "data/main/return_page.h"

// Opens the screens that the jump names. Returns false when one is locked: the tab then stays as it is.
bool OpenJumpTargets(const MainScreen::Jump& jump);

struct BattleReturn {
  BattleReturnPage from = BattleReturnPage::Normal;
  MainScreen::Jump jump{.page = PageType::Battle};
  std::vector<const char*> screens{};  // one over the other
};
BattleReturn ReturnOf(BattleReturnPage from);
