// The main screen with a player who has logged in against the embedded server.
#include <cstdlib>

#include "../app/player_run.h"
#include "data/functions.h"
#include "data/rewards.h"
#include "data/wallet.h"
#include "engine/assets/resources.h"
#include "engine/render/snapshot.h"
#include "engine/ui/press.h"
#include "framework/dictionaries.h"
#include "ui/framework/open_ui.h"
#include "ui/screens/main/ui_main.h"

namespace {

// The tables and texts are loaded before the login, and each test gets a run of its own.
struct MainScreenTest : testing::Test {
  PlayerRun run;
  MainScreenTest() {
    LoadAllTables();
    LoadDictionaries();
    run.Login();
  }
};

}  // namespace

TEST_F(MainScreenTest, Pictures) {
  const char* folder = std::getenv("SHOTS");
  // Checks nothing and only saves pictures, so without a folder to put them in it is skipped.
  if (!folder) GTEST_SKIP();
  for (auto [w, h] : {std::pair{750, 1334}, {1080, 2400}, {1000, 1334}}) {
    // The picture has its own size in each round, so the screen is opened anew for each.
    engine::Snapshot picture(w, h);
    engine::App::State<engine::Resources>().Get("Scenes/ArtScenes/SceneMain").New();
    Utils::UI::OpenUI("UIMain");
    run.Play(2);
    picture.Save(std::string(folder) + "/main_" + std::to_string(w) + ".png");
    Global<Rewards>().ShowUIAward({{204001, 23456}, {203001, 50}, {301104, 2}, {501002, 1}, {210001, 3}});
    run.Play(2);
    picture.Save(std::string(folder) + "/award_" + std::to_string(w) + ".png");
    Utils::UI::CloseAll();
    // The picture is taken only half a second after the award closes, while things are still
    // moving. The two seconds at the end let them settle before the next size.
    run.Play(0.5, 0.02);
    picture.Save(std::string(folder) + "/fly_" + std::to_string(w) + ".png");
    run.Play(2);
  }
}
