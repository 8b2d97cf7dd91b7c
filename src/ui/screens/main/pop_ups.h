#pragma once
// The pop-ups that the main screen shows by itself: when each is due, and how it opens. PopUpQueue decides
// when.
#include <span>

#include "data/main/main_screen.h"
#include "framework/enumerations/functions.h"
#include "util/must.h"

struct PopUp {
  PopUI type;
  const char* screen;
  Must<Const::TableDefine::Function> function;  // comes only while this is unlocked, or None
  bool (*due)();                                // asked when the main screen opens; changes nothing
  void (*show)();  // null: just opens the screen. May find that there is nothing to show any more.
};

std::span<const PopUp> Notices();  // about what has just happened; they come first
std::span<const PopUp> Offers();   // they wait for the Battle tab
const PopUp& PopUpOf(PopUI type);
bool IsDue(const PopUp& popUp);
StringList GetAllPopUIList();  // the templates of those that are due, for preloading

// The setting that ends the rating prompts once it is 1. A good rating sets it; from this level on, where the
// prompt comes after each new level, so does closing it.
inline constexpr const char* kAppGoodScore = "AppGoodScore";
inline constexpr int32_t kRatingFromLevel = 13;
