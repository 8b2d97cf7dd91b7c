#pragma once
// Where tests of screens begin: a player who has logged in against the embedded server, with all tables and
// texts.
//
//   TEST_F(PlayerScreens, ShowMails) {
//     Utils::UI::OpenUI("UIEmail");
//     run.Play(1);
//     engine::Press("OnClickReadAll");
//     EXPECT_THAT(run.Texts("UIEmail"), Contains("Claimed"));
//   }
#include "app/player_helpers.h"

// A test fails when the game logs an exception, unless it sets `exceptions_expected`.
struct PlayerScreens : testing::Test {
  PlayerRun run;
  bool exceptions_expected = false;
  PlayerScreens() {
    LoadContent();
    run.Login();
  }
  ~PlayerScreens() override {
    if (exceptions_expected) return;
    EXPECT_EQ(std::ranges::count(run.log.lines, engine::LogLine::kException, &engine::LogLine::kind), 0)
        << "exceptions";
  }
};
