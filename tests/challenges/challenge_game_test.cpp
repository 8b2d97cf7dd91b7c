// Challenges in the whole game: the way from one battle to the next, and back to the hub.
#include "data/player/game_session.h"
#include "engine/ui/scroll.h"
#include "game/game_screens.h"
#include "tables/trial_level_tables.h"
#include "util/scene_search.h"

namespace {

using ChallengeGame = GameScreens;

// Wins two stages in a row through the buttons alone. Each round has to end where the next
// OnClickFight can be found, and the stage must have moved on by one without being chosen.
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
  EXPECT_FALSE(Utils::UI::IsOpen("UILevelVictory"));
  Tap("OnClickBackGround");
  game.Until([this] { return game.InMainScene(); }, 30);
  EXPECT_TRUE(game.InMainScene()) << "nothing is left of the battle that is over";
  EXPECT_EQ(game.Disagreement(), "");
}

// The hub's scroll place is kept for the way back from a fight, but not when the hub is opened
// anew.
TEST_F(ChallengeGame, AFightLeadsBackToItsCardInTheHub) {
  game.MakeRich(kAllOpen);
  ReachMainScreen();
  game.complaints.clear();
  // Looks the scroll area up afresh at each call, because the hub is closed and built again in
  // between and an old pointer would not outlast that.
  const auto hub = [this] {
    game.Until([] { return Utils::UI::FindUI("UIChallenge") != nullptr; }, 30);
    game.Play(1);
    return Utils::UI::FindUI("UIChallenge")->object().FindBelow<engine::ScrollArea>();
  };
  Utils::UI::OpenUI("UIChallenge");
  EXPECT_EQ(hub()->Place().y, 1);
  Utils::UI::DeleteUI("UIBuffInfo");
  // Neither the starting place of 1 nor the other end, so finding it again after the fight means
  // that it was remembered.
  hub()->SetPlace({0, 0.25f});
  engine::PressBelow(*Utils::FindChild(hub()->object(), "Heroes"), "OnClickFight");
  game.Play(5);
  Tap("OnClickClose");
  Tap("OnClickDecline");
  TheBattle().PassFail();
  game.Play(6);
  engine::PressBelow(Utils::UI::FindUI("UILevelFail")->object(), "OnClickOK");
  EXPECT_NEAR(hub()->Place().y, 0.25f, 0.01f);
  Utils::UI::DeleteUI("UIChallenge");
  game.Play(1);
  Utils::UI::OpenUI("UIChallenge");
  // The same window opened by hand, not by a fight that ended, starts at 1 again.
  EXPECT_EQ(hub()->Place().y, 1);
}

}  // namespace
