// The first screen plays for a while: bodies stay where they belong, its button works, nothing is logged.
#include "app/demo.h"

#include <gtest/gtest.h>

#include "engine/assets/resources.h"
#include "engine/core/log.h"
#include "engine/ui/press.h"

using namespace engine;

TEST(Demo, Plays) {
  App app;
  auto& scene = App::State<Scene>();
  Demo& demo = App::State<Resources>().Get("demo/Demo").New(&scene.interface()).Get<Demo>();
  for (int i = 0; i < 100; ++i) app.Step(0.02);
  Press("Toss");
  const Rect field = scene.FindObject("Field")->WorldRect();
  for (int i = 0; i < 500; ++i) app.Step(0.02);
  const auto things = scene.world().AllBelow<Bouncer>();
  EXPECT_EQ(things.size(), size_t(demo.things) + 1);
  EXPECT_EQ(demo.count->text, "x15");
  for (auto* thing : things)
    EXPECT_TRUE(field.Has(thing->object().Position())) << thing->object().Position().ToText();
  EXPECT_TRUE(App::State<LogBook>().lines.empty());
}
