// Challenges in the whole game: the way from one battle to the next.
#include "data/player/game_session.h"
#include "game/game_screens.h"
#include "tables/trial_level_tables.h"

namespace {

using ChallengeGame = GameScreens;

TEST_F(ChallengeGame, ATrialsVictoryLeadsOnToTheNextStage) {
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
    Tap("OnClickClaim");
    EXPECT_TRUE(Utils::UI::FindUI("UIAward")) << "at once, not after the last battle";
    Utils::UI::DeleteUI("UIAward");
    game.Play(0.5);
  }
  EXPECT_EQ(game.Disagreement(), "");
}

}  // namespace
