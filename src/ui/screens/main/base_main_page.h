#pragma once
// Base of the pages of the main screen, one for each tab. A page is its own template, Page/Shop and so on; it
// is made hidden, then only shown and hidden for as long as the main screen lives.
#include "data/main/main_screen.h"
#include "framework/objects/component_base.h"

class BaseMainPage : public GameComponent {
 public:
  // Its tab was chosen: pages override this to show what is new.
  virtual void ShowPage() {
    object().SetLocalPosition({});
    object().SetActive(true);
  }
  virtual void HidePage() {
    object().SetLocalPosition({-1580, 0});
    object().SetActive(false);
  }
  // Others send the player to a part of the page, before it is shown.
  virtual void Goto(int32_t /*part*/) {}
  DESCRIBE()
};
