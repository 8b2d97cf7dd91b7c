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

struct PlayerScreens : testing::Test {
  PlayerRun run;
  PlayerScreens() {
    LoadContent();
    run.Login();
  }
};
