/*
 * Turns plain calls into signals: the GoTo functions raise one shared event with a kind and, for a
 * battle, its scenery, while restart and quit only set a wish on the running App.
 */
#include "framework/loading/scene_change.h"

namespace {
void Request(SceneChange::Kind kind, const std::string& scenery = "") {
  App::State<SceneChange>().Requested.Raise(kind, scenery);
}
}  // namespace

void GoToMainScene() { Request(SceneChange::Kind::Main); }
void GoToGuildHall() { Request(SceneChange::Kind::GuildHall); }
void GoToNowhere() { Request(SceneChange::Kind::Nowhere); }
void GoToBattle(const std::string& scenery) { Request(SceneChange::Kind::Battle, scenery); }

void Utils::Game::RestartGame() { App::Current().wish = App::Wish::Restart; }
void Utils::Game::QuitGame() { App::Current().wish = App::Wish::Quit; }
