// The hero trial in the whole game, where one battle can follow another without the main scene between them.
#include "data/player/game_session.h"
#include "game/game_screens.h"
#include "tables/trial_level_tables.h"

namespace {

using TrialGame = GameScreens;

TEST_F(TrialGame, TheVictoryLeadsOnToTheNextStage) {
  game.MakeRich(kAllOpen);
  ReachMainScreen();
  game.complaints.clear();
  Utils::UI::OpenUI("UIHeroTower");
  game.Play(1);
  Tap("OnClickHero");
  for (const int32_t stage : {1, 2}) {
    Tap("OnClickFight", 5);
    ASSERT_TRUE(game.InBattle() && !TheBattle().GameOver);
    EXPECT_EQ(Global<GameSession>().battleData->TrialTable->Id, stage);
    EXPECT_EQ(TheBattle().heroes.size(), 1u);
    Tap("OnClickClose");
    Tap("OnClickDecline");
    TheBattle().PassLevel();
    game.Play(6);
    game.Picture("trial_victory");
    Tap("OnClickTrialGoOn");
  }
  EXPECT_EQ(game.Disagreement(), "");
}

}  // namespace
