// Values that change over time: their clocks, ends and owners.
#include "engine/async/tween.h"

#include <gtest/gtest.h>

#include "engine/core/log_book.h"

using namespace engine;

namespace {
// The callbacks write into the fixture, so tests read value and done after each step. Value starts
// at -1, outside the 0 to 10 of the tweens, which shows whether set was called at all.
class TweenTest : public testing::Test {
 protected:
  App app;
  Object& o = Object::New("o");
  float value = -1;
  int done = 0;
  std::function<void(float)> set = [this](float v) { value = v; };
  std::function<void()> end = [this] { ++done; };
  // With even speed, half the time is half the way, so the expected values can be worked out by
  // hand.
  TweenOptions Linear(TweenOptions options = {}) {
    options.ease = Ease::Linear;
    return options;
  }
};
}  // namespace

TEST_F(TweenTest, RunsThroughItsRoundsAndEndsOnce) {
  // During a delay the start value already stands: the case before leaves 10, yet 0 is expected.
  // Between rounds the value jumps to 0 at once, only the last round ends on 10, and going back
  // and forth twice ends on 0. Negative times never end.
  struct {
    TweenOptions options;
    std::vector<float> values;  // after each half second
    int done;
  } cases[] = {
      {{}, {5, 10, 10}, 1},
      {{.delay = 0.5f}, {0, 5, 10, 10}, 1},
      {{.times = 2}, {5, 0, 5, 10, 10}, 1},
      {{.times = 2, .back_and_forth = true}, {5, 10, 5, 0, 0}, 1},
      {{.times = -1}, {5, 0, 5, 0, 5}, 0},
  };
  for (auto& c : cases) {
    done = 0;
    auto tween = Tween(o, 0, 10, 1, set, Linear(c.options)).Done(end);
    for (float v : c.values) {
      app.Step(0.5);
      EXPECT_EQ(value, v) << &c - cases;
    }
    EXPECT_EQ(done, c.done);
    EXPECT_EQ(tween.Running(), c.done == 0);
    // The endless case would otherwise go on writing into the value that a later tween uses.
    tween.Kill();
  }
  for (auto& e : TypeOf<Ease>().names()) {
    EXPECT_NEAR(Eased(Ease(e.value), 0), 0, 1e-5f) << e.name;
    EXPECT_NEAR(Eased(Ease(e.value), 1), 1, 1e-5f) << e.name;
  }
}

TEST_F(TweenTest, EndsByHandByKeyAndWithItsOwnersLife) {
  auto a = Tween(o, 0, 10, 1, set, Linear()).Done(end);
  app.Step(0.5);
  a.Kill();
  app.Step(1);
  EXPECT_EQ(value, 5);
  EXPECT_EQ(done, 0);
  // Both callbacks are kept and run once each, which makes two; the second Complete does nothing.
  a = Tween(o, 0, 10, 1, set).Done(end).Done(end);
  a.Complete();
  a.Complete();
  EXPECT_EQ(value, 10);
  EXPECT_EQ(done, 2);

  int first = 0;
  // A key counts within one object. The third tween replaces the first, while the one on the other
  // object runs on, so first is 10 and not 11.
  Tween(o, 0, 1, 1, [&](float) { ++first; }, {.key = "k"});
  Tween(Object::New("other"), 0, 1, 1, [&](float) { first += 10; }, {.key = "k"});
  Tween(o, 0, 1, 1, set, {.key = "k"});
  app.Step(0.1);
  EXPECT_EQ(first, 10);
  KillTweens(o);

  TweenMove(o, {8, 0}, 1, Linear());
  app.Step(0.5);
  o.Recycle();
  app.Step(0.5);
  EXPECT_EQ(o.Position(), (Vec2{4, 0}));

  // from its own callback, its object with it
  Tween(o, 0, 1, 1, [&](float) { o.DestroyNow(); }).Done(end);
  Tween(App::Current().Lifetime(), 0, 1, 1, [&](float) { throw std::runtime_error("odd"); }).Done(end);
  app.Step(0.1);
  app.Step(2);
  EXPECT_EQ(done, 2);
  EXPECT_EQ(App::State<LogBook>().errors, 1);
}

TEST_F(TweenTest, GameTimeStandsInAPauseAndRealTimeRunsOn) {
  float real = 0;
  Tween(o, 0, 10, 1, set, Linear());
  Tween(o, 0, 10, 1, [&](float v) { real = v; }, Linear({.real_time = true}));
  app.Step(0.2);
  // Holds game time from here to the end of the scope: 0.2 s give 2, while real time reaches 0.7 s
  // and gives 7.
  Pause pause;
  app.Step(0.5);
  EXPECT_EQ(value, 2);
  EXPECT_EQ(real, 7);
}

TEST_F(TweenTest, SequencesPlayStepsInTurnAndTogether) {
  Object& p = Object::New("p");
  std::string calls;
  // One round takes 3 s: move and scale together for 1, wait 1, move 1. The sequence must run on
  // after its local handle is gone.
  auto build = [&](TweenOptions options) {
    o.SetLocalPosition({});
    p.SetLocalScale(1);
    TweenSequence s(o, options);
    s.Then(TweenMove(o, {4, 0}, 1, Linear()))
        .With(TweenScale(p, {3, 3}, 0.5f, Linear()))
        .Call([&] { calls += "a"; })
        .Wait(1)
        .Then(TweenMove(o, {4, 4}, 1, Linear()).Done([&] { calls += "b"; }));
    s.whole.Done([&] { calls += "!"; });
  };
  build({});
  app.Step(0.5);
  EXPECT_EQ(o.Position(), (Vec2{2, 0}));
  EXPECT_EQ(p.LocalScale(), (Vec2{3, 3}));
  app.Step(1);
  EXPECT_EQ(o.Position(), (Vec2{4, 0}));
  EXPECT_EQ(calls, "a");
  app.Step(1);
  EXPECT_EQ(o.Position(), (Vec2{4, 2}));
  app.Step(1);
  EXPECT_EQ(calls, "ab!");
  calls = "";
  build({.times = 2});
  // 6.5 s cover two rounds of 3 s; the end of the whole is called once, after both.
  for (int i = 0; i < 13; ++i) app.Step(0.5);
  EXPECT_EQ(calls, "abab!");
  calls = "";
  // With no steps it still ends in the next step of the app, not inside Done.
  TweenSequence(o).whole.Done([&] { calls += "empty"; });
  EXPECT_EQ(calls, "");
  app.Step(0.1);
  EXPECT_EQ(calls, "empty");
}

TEST_F(TweenTest, PathsPassTheirPointsAndShakesComeBack) {
  o.SetLocalPosition({0, 0});
  TweenPath(o, {{1, 1}, {2, 0}}, 2, Linear());
  app.Step(1);
  EXPECT_NEAR((o.Position() - Vec2{1, 1}).Length(), 0, 0.02f);
  app.Step(1);
  EXPECT_EQ(o.Position(), (Vec2{2, 0}));
  TweenShake(o, {1, 0}, 1);
  float furthest = 0;
  for (int i = 0; i < 10; ++i) {
    app.Step(0.05);
    furthest = std::max(furthest, std::abs(o.Position().x - 2));
    EXPECT_EQ(o.Position().y, 0);
  }
  EXPECT_GT(furthest, 0.1f);
  app.Step(1);
  EXPECT_EQ(o.Position(), (Vec2{2, 0}));
}
