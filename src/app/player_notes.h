#pragma once
// What start-up and session tell the player, also before any screen of the game stands.
#include <functional>
#include <string>

#include "framework/base.h"

struct PlayerQuestion {
  std::string content, ok, cancel{};  // keys; without `cancel` there is only one button
  std::function<void()> OnOk, OnCancel{};
};
struct PlayerNotes {
  Event<std::string, bool> Tip;  // a toast; true: the text is a key
  Event<PlayerQuestion> Question;
};
