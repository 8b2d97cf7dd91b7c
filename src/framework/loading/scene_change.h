#pragma once
// Requests for another scene, from any layer of the game. The app's procedures listen and carry them out
// behind the loading view.
#include <string>

#include "framework/base.h"

struct SceneChange {
  enum class Kind { Main, GuildHall, Nowhere, Battle };
  Event<Kind, std::string> Requested;  // with the scenery of a battle
};

void GoToMainScene();
void GoToGuildHall();
void GoToNowhere();                           // an empty scene
void GoToBattle(const std::string& scenery);  // a scene of the level, such as "SceneMeadow"

namespace Utils::Game {
void RestartGame();  // after this step, in the same process; settings and saves stay
void QuitGame();
}  // namespace Utils::Game
