#pragma once
// Base of the pages of the main screen, one for each tab. A page is a template in its own area (ShopPage,
// EquipPage, RolePage, RecruitPage, MainGuildPage) whose root carries a class derived from this one. It is
// created once, then only shown and hidden for as long as the main screen lives. It covers the whole screen;
// the top bar (up to 190 high) and the tab bar (170) are drawn over it.
#include "data/main/main_screen.h"
#include "framework/objects/component_base.h"

class BaseMainPage : public GameComponent {
 public:
  // Its tab was tapped. A page that needs the server first asks it here; false keeps the current tab.
  virtual Task<bool> Prepare() { co_return true; }
  // Its tab was chosen: pages override this to refresh themselves.
  virtual void ShowPage() {
    object().SetLocalPosition({});
    object().SetActive(true);
  }
  virtual void HidePage() {
    constexpr float kBesideScreen = -1580;
    object().SetLocalPosition({kBesideScreen, 0});
    object().SetActive(false);
  }
  // A jump leads to a part of the page (MainScreen::Jump::type). Called after ShowPage; `was_open` when the
  // player was on this page already.
  virtual void Goto(int32_t /*part*/, bool /*was_open*/) {}
  DESCRIBE()
};
