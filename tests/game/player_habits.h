#pragma once
// What the scripted player thinks of a widget when he sees it.
#include "game/finger.h"

// The stronger interests first.
enum class Interest {
  Gain,    // claims or buys something: pressed again for as long as it pays
  Look,    // leads somewhere: pressed once
  Daily,   // a challenge: tried once a day
  Choice,  // a cell or a picture that changes what the rest of the screen is about
  Tab,
  Leave,  // closes what is on top
  None,
};

Interest InterestIn(const Widget& widget);
// In a battle: cards, hints, skills and results.
bool IsWantedInBattle(const Widget& widget);
