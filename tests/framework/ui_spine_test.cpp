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
  player.PlayLoop("walk");
  EXPECT_GT(skeleton.Time(), 0);

  StringList completed;
  player.PlayOnce("atk", [&](const std::string& name) {
    completed.push_back(name);
    player.PlayLoop("idle");
  });
  run.Play(4);
  EXPECT_EQ(completed, StringList{"atk"});

  player.PlayForTime("walk", 2, "idle", true, false);
  run.Play(1.5);
  EXPECT_EQ(player.GetCurAction(), "walk");
  run.Play(1);
  EXPECT_EQ(player.GetCurAction(), "idle");
  EXPECT_FALSE(player.PlayAnimation("dance", true));
}
