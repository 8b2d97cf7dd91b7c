/*
 * Drives a UISpine through loops, single plays and timed plays, and checks the result on the
 * skeleton it steers, also when the figure is added only after the player.
 */
#include "framework/art/ui_spine.h"

#include "engine/assets/resources.h"
#include "ui/player_screens.h"

TEST_F(PlayerScreens, AFigurePlaysOnceInALoopAndForATime) {
  Object& figure = App::State<engine::Resources>().Get("figure/Mage").New();
  auto& player = figure.Add<UISpine>();
  const auto& skeleton = figure.Get<engine::Skeleton>();
  EXPECT_FALSE(player.PlayAnimation("walk", true));  // becomes the starting animation
  run.Play(0.3);
  EXPECT_EQ(skeleton.animation, "walk");
  // Asking for the loop that already runs must not start it over, so its time stays above 0.
  player.PlayLoop("walk");
  EXPECT_GT(skeleton.Time(), 0);

  StringList completed;
  player.PlayOnce("atk", [&](const std::string& name) {
    completed.push_back(name);
    player.PlayLoop("idle");
  });
  // Long enough for the idle loop to follow; its rounds must not reach the callback of "atk".
  run.Play(4);
  EXPECT_EQ(completed, StringList{"atk"});

  player.PlayForTime("walk", 2, "idle", true, false);
  // 1.5 seconds are short of the 2 asked for, 2.5 are past them.
  run.Play(1.5);
  EXPECT_EQ(player.GetCurAction(), "walk");
  run.Play(1);
  EXPECT_EQ(player.GetCurAction(), "idle");
  EXPECT_FALSE(player.PlayAnimation("dance", true));

  player.PlayOnce([] {});
  EXPECT_FALSE(skeleton.loop);
  player.PlayLoop("walk");
  EXPECT_TRUE(skeleton.loop);
}

TEST_F(PlayerScreens, AFigureThatComesLaterReportsItsEnd) {
  Object& place = Object::New("Place", &App::State<engine::Scene>().interface());
  auto& player = place.Add<UISpine>();
  run.Play(0.1);
  App::State<engine::Resources>().Get("figure/Mage").New(&place);
  int ends = 0;
  player.PlayOnce("atk", [&](auto&) { ++ends; });
  run.Play(4);
  EXPECT_EQ(ends, 1);
}
