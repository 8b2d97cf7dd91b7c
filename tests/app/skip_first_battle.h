#pragma once
// For tests that start the whole game and expect the main scene: a new player would begin in his first
// battle.
#include "data/levels/levels.h"
#include "data/player/local_save.h"

// Marks the player as one who has fought, as soon as the login has read his records.
inline void SkipFirstBattle() {
  Global<Levels>().LevelInfo.Changed.Add(App::Current().Lifetime(),
                                         [](const auto&) { Global<LocalSave>()->beginPlot = true; });
}
