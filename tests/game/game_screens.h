#pragma once
// For tests that enter a mode in the whole game and leave it again, by pressing what a player presses. Any
// warning in the log fails them.
#include "app/player_helpers.h"
#include "battle/ui/hud_run.h"
#include "data/tutorial/guide_component.h"
#include "game/whole_game.h"

struct GameScreens : testing::Test {
  WholeGame game;

  ~GameScreens() override {
    for (const auto& line : game.complaints) ADD_FAILURE() << line.text;
  }
  void ReachMainScreen() {
    game.Until([&] { return game.InMainScene(); }, 30);
    Global<GuideComponent>().SkipAllGuide();
    game.Play(1);
    for (int popUps = 0; popUps < 30; ++popUps) {
      game.Play(0.5);
      Utils::UI::CloseAll("UIMain");
    }
  }
  void Tap(const char* handler, double wait = 1) {
    engine::Press(handler);
    game.Play(wait);
  }
  // Answers the pages of cards until the time is up or the result shows.
  void Fight(double seconds) {
    game.Until(
        [&] {
          if (Utils::UI::FindUI("UILevelVictory") || Utils::UI::FindUI("UILevelFail")) return true;
          Utils::UI::DeleteUI("UIMarquee");  // of a chest that a helper may drop
          if (!UIBattle::Instance() || !HudRun::PickPage().object().ActiveInTree()) return false;
          game.Play(1);
          auto& page = HudRun::PickPage();
          if (page.EnemyBuffNode->Active()) Tap("OnClickBuffYes");
          const auto picked = [](const auto& card) { return card->SelectedNode->Active(); };
          for (const auto& card : page.selectList)
            if (card->object().Active() && std::ranges::count_if(page.selectList, picked) < 2) {
              engine::Press(card->object());
              game.Play(0.2);
            }
          Tap("OnClickYes");
          return false;
        },
        seconds);
  }
};
