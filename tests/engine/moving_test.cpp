// What moves by itself: figures, sequences of pictures, particles and lines, as templates describe them.
#include <gtest/gtest.h>

#include "engine/assets/resources.h"
#include "engine/core/log_book.h"
#include "engine/core/scene.h"
#include "engine/render/animator.h"
#include "engine/render/line.h"
#include "engine/render/particles.h"
#include "engine/render/sequence.h"
#include "engine/render/skeleton.h"
#include "engine/render/snapshot.h"
#include "engine/render/timeline.h"
#include "engine/render/video.h"

using namespace engine;

namespace {

struct Moving : testing::Test {
  App app;
  Resources& store = App::State<Resources>();
  std::string heard;
  Moving() {
    App::State<SortingLayers>().names = {"Default", "Enemy", "Front"};
    // A track names its part, then the property, then keys of time:value. The track for Nobody
    // names a part that the Mage below does not have, and the tests expect no fault from it.
    store.Write("skeleton/Steps", R"(+MotionSet
  motions.0 name=idle loop=true length=1 tracks=[Body.y(0:0 0.5:0.2 1:0) Body/Arm.angle(0:-20 0.5:20 1:-20)]
  motions.1 name=atk length=0.5 tracks=[Arm.angle(0:0 0.2:-90 0.5:0) Arm.picture(0:sword 0.3:bolt) Nobody.x(0:1)]
  skins.0 name=rich pictures=[Body,gem]
)");
    // Body rests at y 0.5, and a track of y adds to the place of rest: the key 0.2 of idle puts it
    // at 0.7.
    store.Write("skeleton/Mage", R"(+Skeleton data=skeleton/Steps animation=idle sorting=Enemy
  - Body @0,0.5 +SpriteRenderer sprite=heart
    - Arm @0.3,0 +SpriteRenderer sprite=sword pivot=0.5,0.1
)");
  }
  void Listen(Event<std::string>& event) {
    event.Add(App::Current().Lifetime(), [this](std::string name) { heard += name + " "; });
  }
};

}  // namespace

TEST_F(Moving, SkeletonsPlayClipsOfTheirTemplate) {
  Object& mage = store.Get("skeleton/Mage").New();
  EXPECT_EQ(store.faults, std::vector<std::string>{});
  auto& skeleton = mage.Get<Skeleton>();
  Object &body = *mage.Child("Body"), &arm = *body.Child("Arm");
  Listen(skeleton.Completed);
  app.Step(0.5);
  EXPECT_NEAR(body.LocalPosition().y, 0.7f, 1e-4f);
  EXPECT_NEAR(arm.LocalAngle(), 20, 1e-3f);
  // 2.1 seconds have passed by now, and a looping clip of length 1 reports its end at 1 and at 2.
  app.Step(1.6);
  EXPECT_EQ(heard, "idle idle ");

  EXPECT_EQ(skeleton.Length("atk"), 0.5f);
  EXPECT_EQ(skeleton.Length("fly"), 0);
  EXPECT_FALSE(skeleton.Play("fly"));
  EXPECT_EQ(skeleton.animation, "idle");
  mage.SetActive(false);  // remembered, and played once it shows
  EXPECT_TRUE(skeleton.Play("atk"));
  // Three seconds would be plenty for a clip of half a second, but its time stands still while the
  // figure is hidden.
  app.Step(3);
  EXPECT_FALSE(skeleton.Done());
  mage.SetActive(true);
  // atk has no track for Body, so it returns to its place of rest. The change of picture is due at
  // 0.3 and has not come yet.
  app.Step(0.2);
  EXPECT_NEAR(arm.LocalAngle(), -90, 1e-3f);
  EXPECT_EQ(body.LocalPosition().y, 0.5f);
  EXPECT_EQ(arm.Get<SpriteRenderer>().sprite.name, "sword");
  app.Step(0.2);
  EXPECT_EQ(arm.Get<SpriteRenderer>().sprite.name, "bolt");
  heard.clear();
  // 0.6 seconds into a clip of 0.5 it has ended, and the further second must not report it again.
  app.Step(0.2);
  app.Step(1);
  EXPECT_EQ(heard, "atk ");
  EXPECT_TRUE(skeleton.Done());

  skeleton.SetSkin("poor");
  EXPECT_EQ(body.Get<SpriteRenderer>().sprite.name, "heart");
  skeleton.SetSkin("rich");
  skeleton.SetAttachment("Arm", "ring");
  skeleton.SetAttachment("Leg", "ring");
  // No step follows before the checks, so skin and attachment have to show at once. The attachment
  // also outlasts the start of another clip.
  skeleton.Play("idle");
  EXPECT_EQ(body.Get<SpriteRenderer>().sprite.name, "gem");
  EXPECT_EQ(arm.Get<SpriteRenderer>().sprite.name, "ring");
  skeleton.speed = 0;
  app.Step(0.5);
  EXPECT_EQ(body.LocalPosition().y, 0.5f);
}

TEST_F(Moving, SequencesAndAnimatorsGoFromStateToState) {
  // Strips belong to states by name, and Gone has none. The second change waits in Gone until the
  // flag is set.
  store.Write("enemy/Boss", R"(+Animator flags=[Survive] triggers=[Dead] +Sequence +SpriteRenderer
  strips.0 name=Move sprites=[coin gem] time=0.1 loop=true
  strips.1 name=Dead sprites=[heart ring bolt] time=0.1
  states.0 name=Move
  states.1 name=Dead next=Gone
  states.2 name=Gone
  changes.0 to=Dead when=Dead
  changes.1 from=Gone to=Move when=Survive
)");
  Object& boss = store.Get("enemy/Boss").New();
  EXPECT_EQ(store.faults, std::vector<std::string>{});
  auto& animator = boss.Get<Animator>();
  auto& shown = boss.Get<SpriteRenderer>().sprite.name;
  Listen(animator.Entered);
  Listen(boss.Get<Sequence>().Completed);
  app.Step(0.05);
  EXPECT_EQ(shown, "coin");
  app.Step(0.1);
  EXPECT_EQ(shown, "gem");
  EXPECT_TRUE(animator.HasParameter("Dead"));
  EXPECT_FALSE(animator.HasParameter("Resurrection"));
  animator.Trigger("Dead");
  // Trigger changes the state without a step: the length is already that of Dead, three pictures
  // of 0.1.
  EXPECT_NEAR(animator.Length(), 0.3f, 1e-5f);
  app.Step(0.15);
  EXPECT_EQ(shown, "ring");
  app.Step(0.2);
  EXPECT_EQ(shown, "bolt");
  animator.Set("Survive", true);
  EXPECT_EQ(animator.Current(), "Move");
  // Both events write into one text. The first Dead is the state entered, the second the strip
  // completed, which is told after the animator has gone on to Gone.
  EXPECT_EQ(heard, "Dead Gone Dead Move ");
}

TEST_F(Moving, ParticlesShowAnyTimeAndTimelinesAndVideosEnd) {
  auto& sparks = Object::New("sparks").Add<Particles>();
  sparks.duration = 0.5f;
  sparks.life = {0.2f, 0.4f};
  // Sparks are born for 0.5 seconds and live 0.4 at most, so the last one is gone by 0.9: still
  // playing at 0.8, over at 1.
  app.Step(0.8);
  EXPECT_TRUE(sparks.Playing());
  app.Step(0.2);
  EXPECT_FALSE(sparks.Playing());
  sparks.Play();
  EXPECT_TRUE(sparks.Playing());
  sparks.Stop();
  app.Step(0.5);
  EXPECT_FALSE(sparks.Playing());

  store.Write("scene/Opening",
              "+MotionSet\n  motions.0 name=open length=2 tracks=[Door.on(0:0 1:1) Door.x(0:0 2:4)]\n");
  store.Write("scene/Hall", "+Timeline asset=scene/Opening\n  - Door\n");
  auto& timeline = store.Get("scene/Hall").New().Get<Timeline>();
  Listen(timeline.Completed);
  Object& door = *timeline.object().Child("Door");
  timeline.Play();
  // Play applies the keys of time 0 right away, before any step.
  EXPECT_FALSE(door.Active());
  app.Step(1);
  EXPECT_TRUE(door.Active());
  EXPECT_EQ(timeline.Length(), 2);
  app.Step(1);
  EXPECT_EQ(heard, "open ");
  EXPECT_EQ(door.LocalPosition().x, 4);

  auto& video = Object::New("video", &App::State<Scene>().interface()).Add<Video>();
  video.Prepared.Add(video, [&] { video.Play(); });
  video.Ended.Add(video, [&] { heard += "end"; });
  video.length = 3;
  video.Prepare("https://somewhere/skill7.mp4");
  EXPECT_FALSE(video.Playing());
  app.Step(0.1);
  EXPECT_EQ(video.sprite.name, "skill7");
  app.Step(2);
  EXPECT_TRUE(video.Playing());
  app.Step(2);
  EXPECT_EQ(heard, "open end");
}

TEST_F(Moving, CurvesAreSmoothAndStayWithinTheirKeys) {
  Curve c;
  c.FromText("1:2 2:4 3:4 4:0");
  struct {
    float time, value;
  } cases[] = {{0, 2}, {1, 2}, {2, 4}, {2.5f, 4}, {3, 4}, {9, 0}};
  // Before the first key and after the last the end values hold, and between the equal keys at 2
  // and 3 the curve stays flat at 4.
  for (auto& x : cases) EXPECT_NEAR(c.At(x.time), x.value, 1e-5f) << x.time;
  for (float t = 0, before = 9; t < 5; t += 0.1f) {
    EXPECT_LE(c.At(t), 4.0001f);
    if (t > 3) EXPECT_LE(c.At(t), before);
    before = c.At(t);
  }
  EXPECT_EQ(c.ToText(), "1:2 2:4 3:4 4:0");
  EXPECT_THROW(c.FromText("2:1 1:1"), std::runtime_error);
  EXPECT_THROW(c.FromText("2"), std::runtime_error);
}

TEST_F(Moving, AllIsDrawnInTheWorldAndFiguresInTheInterfaceToo) {
  Object::New("camera").Add<Camera>().size = 3;
  Object& left = store.Get("skeleton/Mage").New();
  left.SetPosition({-1, 1});
  Object& right = store.Get("skeleton/Mage").New();
  right.SetPosition({1, 1});
  right.Get<Skeleton>().fill = {255, 0, 0, 180};
  right.Child("Body/Arm")->Get<SpriteRenderer>().flipX = true;
  Object& ui = store.Get("skeleton/Mage").New(&App::State<Scene>().interface());
  ui.SetLocalScale(100);
  ui.SetLocalPosition({0, 300});
  auto& sparks = Object::New("sparks").Add<Particles>();
  sparks.sprite = {"coin"};
  sparks.rate = 60;
  sparks.life = {1, 1};
  sparks.spread = 60;
  sparks.speed = {2, 3};
  sparks.turn = {-200, 200};
  sparks.gravity = {0, -3};
  sparks.size = {0.2f, 0.3f};
  sparks.object().SetPosition({0, -1});
  auto& line = Object::New("line").Add<Line>();
  line.points = {{-1.5f, -2}, {0, -1.5f}, {0.5f, -2.2f}, {1.5f, -2}};
  line.width = 0.3f;
  line.sprite = {"bolt"};
  line.tile = 0.4f;
  auto& ring = Object::New("ring").Add<Line>();
  ring.closed = true;
  ring.width = 0.05f;
  ring.color = {90, 200, 255, 255};
  // 40 points 9 degrees apart make the full turn, and closed joins the last to the first.
  for (int i = 0; i < 40; ++i) ring.points.push_back(Direction(float(i) * 9) * 1.6f);
  auto& trail = Object::New("comet").Add<Trail>();
  trail.color = {255, 200, 80, 255};
  trail.object().SetLocalScale(3);  // does not widen it
  // The trail needs time between the places, so each move gets its own step; the points run from 0
  // to 174 degrees.
  for (int i = 0; i < 30; ++i) {
    trail.object().SetPosition(Direction(float(i) * 6) * 1.3f + Vec2{0, -0.5f});
    app.Step(0.02);
  }
  Snapshot shot(500, 890);
  const Pixels& picture = shot.Take();
  // Places are pixels of this 500 by 890 picture, counted from its upper left corner. Camera size
  // 3 is half the height, so a unit takes 890 / 6 = 148 pixels, and the left of the ring lies at
  // 250 - 1.6 * 148 = 13.
  const struct {
    const char* what;
    int x, y;
    uint32_t rgb;
  } spots[] = {{"ground", 250, 350, 0x161d3a},
               {"figure", 62, 190, 0xff8080},
               {"red figure", 397, 190, 0xff2020},
               {"in the interface", 232, 192, 0xff5060},
               {"ring", 14, 445, 0x5ac8ff},
               {"trail", 61, 482, 0xffc850},
               {"beside the trail", 91, 482, 0x161d3a}};
  for (auto& s : spots) {
    const uint32_t seen = picture.At(s.x, s.y);
    // Each colour channel may differ by 60 of 255, and the top byte is left out.
    for (int shift : {0, 8, 16})
      EXPECT_NEAR(int(seen >> shift & 255), int(s.rgb >> shift & 255), 60)
          << s.what << std::hex << " " << seen;
  }
  EXPECT_EQ(App::State<LogBook>().errors, 0);
}
