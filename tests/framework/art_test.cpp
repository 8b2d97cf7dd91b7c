// Animations of heroes and effects.
#include "engine/assets/resources.h"
#include "framework/art/art_parts.h"
#include "framework/art/spine_animation.h"
#include "start_scene.h"

namespace {

// Plays animations, effects and sprite sequences made from small text templates and checks what is
// shown and called back after given times. The fixture writes the motion set Moves, with a looping
// idle of 1 s and an atk of 0.5 s. Make<T> turns a template, which must contain a T, into an
// object.
struct Art : Framework {
  Art() {
    App::State<engine::Resources>().Write("Moves", R"(
+MotionSet
  motions.0 name=idle length=1 loop=true tracks=[Body.y(0:0 1:0)]
  motions.1 name=atk length=0.5 tracks=[Body.y(0:0 0.5:1)]
)");
  }
  template <class T>
  T& Make(std::string text) {
    App::State<engine::Resources>().Write("Thing", text);
    return *App::State<engine::Resources>().Get("Thing").New().FindBelow<T>();
  }
};

}  // namespace

TEST_F(Art, AnAnimationTellsItsEndToTheLastWhoAsked) {
  auto& hero =
      Make<SpineAnimation>("+SpineAnimation\n  - Figure +Skeleton data=Moves animation=idle\n    - Body\n");
  std::string heard;
  Play(0.1);
  hero.Play("atk", [&](auto&) { heard += "never "; });
  hero.Play("atk", [&](auto& name) {
    heard += name + " ";
    hero.PlayLoop("idle");
  });
  hero.SetTimeScale(2);
  // At double speed atk ends after 0.25 s. Only the second callback hears it, because the second
  // Play replaced the first.
  Play(0.3);
  EXPECT_EQ(heard, "atk ");
  EXPECT_EQ(hero.AnimationName(), "idle");
  // The callback stays in force after atk and hears a round of idle end as well, until ClearEvent.
  Play(0.5);
  EXPECT_EQ(heard, "atk idle ");
  hero.ClearEvent();
  Play(1);
  EXPECT_EQ(heard, "atk idle ");
  EXPECT_EQ(hero.Length("atk"), 0.5f);
  hero.Play("dance");
  EXPECT_TRUE(log.Find("dance"));
  Make<SpineAnimation>("+SpineAnimation\n").PlayLoop("idle");
  EXPECT_TRUE(log.Find("no skeleton"));
}

TEST_F(Art, EffectsHideWhenDoneAndStartAnew) {
  auto& effect = Make<SpineEffect>(
      "+SpineEffect\n  - Hit +Skeleton data=Moves animation=atk loop=false\n    - Body\n"
      "  - Glow +Skeleton data=Moves animation=idle\n    - Body\n");
  Object &hit = *effect.object().Child("Hit"), &glow = *effect.object().Child("Glow");
  for (int round = 0; round < 2; ++round) {
    effect.ReStart();
    Play(0.4);
    EXPECT_TRUE(hit.Active());
    // Now 0.7 s have passed, more than atk's 0.5 s. The second round proves that ReStart shows Hit
    // again.
    Play(0.3);
    EXPECT_FALSE(hit.Active());
    EXPECT_TRUE(glow.Active());
  }
  const Color& color = glow.Get<engine::Skeleton>().color;
  effect.Flicker(false, 0.5f);
  Play(0.6);
  EXPECT_LT(color.a, 180);
  Play(0.5);
  EXPECT_GT(color.a, 180);
  effect.Flicker(true, 0);
  EXPECT_EQ(color.a, 255);
}

TEST_F(Art, ASequenceCallsBackAtItsEndEachTime) {
  auto& steps = Make<SequenceAnimation>(
      "+SequenceAnimation 1x1\n  strips.0 name=walk sprites=[coin gem heart] time=0.1\n");
  int ends = 0;
  for (int i = 1; i <= 2; ++i) {
    steps.ReStart([&] { ++ends; });
    // Three sprites of 0.1 s each end at 0.3 s, between the two checks.
    Play(0.2);
    EXPECT_EQ(ends, i - 1);
    Play(0.5);
    EXPECT_EQ(ends, i);
  }
}
