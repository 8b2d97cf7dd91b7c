#pragma once
// A player who comes back on later days: each visit is a new run of the game with the same saved data.
#include "app/player_helpers.h"
#include "app/player_steps.h"

struct PlayerDays : testing::Test {
  DataFolder folder;
  std::unique_ptr<PlayerRun> run;

  PlayerDays() { Visit(0); }
  void Visit(int32_t daysLater) { VisitAt(kMidnight + daysLater * 86'400 + 43'200); }
  void VisitAt(int64_t stamp) {
    run.reset();
    run = std::make_unique<PlayerRun>(folder.path, stamp);
    LoadContent();
    run->Login();
  }
  void Open(const char* screen) {
    Utils::UI::OpenUI(screen);
    run->Play(1);
  }
};
