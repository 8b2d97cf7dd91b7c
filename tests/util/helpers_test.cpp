// The small helpers that all of the game uses: draws, directions, scene objects, settings, switches.
#include <gtest/gtest.h>

#include <set>

#include "engine/core/content.h"
#include "engine/core/log_book.h"
#include "engine/services/sounds.h"
#include "framework/build_settings.h"
#include "util/collections.h"
#include "util/debugger.h"
#include "util/geometry.h"
#include "util/random.h"
#include "util/scene_objects.h"
#include "util/setting.h"
#include "util/sound.h"

using namespace engine;

// Checks the small helpers one by one, each by its results at the edges of its range. Settings,
// sounds, log and scene objects live in the state of an App, so the tests that touch them create
// one first and begin with fresh state. The plain calculations and list helpers run without it.
TEST(BuildSettings, AreThereBeforeAnySceneAndDecideWhatIsLogged) {
  App app;
  auto& build = App::State<BuildSettings>();
  EXPECT_TRUE(build.languageReplace);
  EXPECT_EQ(NameOf(ServerKind::Release), "正式服");

  // Being quiet does not keep lines out of the book: the second message is found although this
  // stays set. What decides is DebugLog.
  App::State<LogBook>().quiet = true;
  Utils::Debugger::Log("quiet");
  build.DebugLog = true;
  Utils::Debugger::Log("loud");
  EXPECT_FALSE(App::State<LogBook>().Find("quiet"));
  EXPECT_TRUE(App::State<LogBook>().Find("loud"));
}

TEST(Draws, StayInTheirBounds) {
  App app;
  std::set<int32_t> numbers;
  std::vector<int> weighted(3);
  // With 1000 draws, missing one of four equally likely numbers is practically impossible, so the
  // whole set can be compared below.
  for (int i = 0; i < 1000; ++i) {
    numbers.insert(Utils::RandomInt(-1, 3));
    ++weighted[*Utils::RandomWeight(std::vector{10, 0, 30})];
    EXPECT_LE((Utils::RandomCirclePos(2, {5, 5}) - Vec2{5, 5}).Length(), 2.001f);
    // The larger distance comes first, and the result lies in the ring between 2 and 3.
    const float ring = Utils::RandomPosInRange(3, 2).Length();
    EXPECT_TRUE(ring > 1.999f && ring < 3.001f) << ring;
  }
  // The lower bound can be drawn, the upper one cannot. Equal bounds give that number.
  EXPECT_EQ(numbers, (std::set<int32_t>{-1, 0, 1, 2}));
  EXPECT_EQ(Utils::RandomInt(7, 7), 7);
  EXPECT_EQ(weighted[1], 0);
  // A weight of 30 out of 40 makes 750 of 1000 draws. The spread is about 14, so 60 leaves room
  // for more than four times that.
  EXPECT_NEAR(weighted[2], 750, 60);
  // Without any weight there is nothing to choose, and the result is empty instead of an index.
  EXPECT_FALSE(Utils::RandomWeight(std::vector{0, 0}));

  EXPECT_EQ(Utils::RandomList(std::vector<int>{}), 0);
  // Asked for five out of three, it gives each entry once and stops there.
  auto drawn = Utils::NoRepeatRandom(5, std::vector{1, 2, 3});
  EXPECT_EQ(std::set(drawn.begin(), drawn.end()), (std::set{1, 2, 3}));
  EXPECT_EQ(drawn.size(), 3u);
}

TEST(Directions, ClockwiseCountsUp) {
  // Up to right is a quarter turn clockwise and counts as 90, down to right as -90. Opposite
  // directions give 180 whichever comes first, not -180.
  const struct {
    Vec2 from, to;
    float angle;
  } cases[] = {{{0, 2}, {1, 0}, 90},
               {{0, -1}, {3, 0}, -90},
               {{1, 0}, {-1, 0}, 180},
               {{-1, 0}, {1, 0}, 180},
               {{}, {1, 0}, 0}};
  for (auto& c : cases) {
    EXPECT_NEAR(Utils::Math::VectorAngle(c.from, c.to), c.angle, 1e-3f);
    // A zero vector has no direction: its angle is 0 by rule, and turning it would prove nothing.
    if (c.from == Vec2{}) continue;
    const Vec2 turned = Utils::Math::VecRotateRoundDir(c.from, c.angle);
    // A cross product of 0 says that both lie on one line, and the positive dot product that they
    // point the same way. Lengths may differ: (0, 2) turned by 90 becomes (2, 0) and is compared
    // with (1, 0).
    EXPECT_NEAR(Cross(turned, c.to), 0, 1e-4f);
    EXPECT_GT(Dot(turned, c.to), 0);
  }
}

// The diagonals of a square meet in its middle. Sharing an end point or lying on one another does
// not count as crossing.
TEST(Directions, LinesCrossOnlyInside) {
  auto cross = Utils::Math::SegmentsInterPoint({0, 0}, {4, 4}, {0, 4}, {4, 0});
  ASSERT_TRUE(cross);
  EXPECT_NEAR((*cross - Vec2{2, 2}).Length(), 0, 1e-5f);
  EXPECT_FALSE(Utils::Math::SegmentsInterPoint({0, 0}, {4, 4}, {4, 4}, {8, 0}));  // touch
  EXPECT_FALSE(Utils::Math::SegmentsInterPoint({0, 0}, {4, 0}, {1, 0}, {8, 0}));  // one line
}

TEST(SceneObjects, CopiesAppearOnTheirParentsPlace) {
  App app;
  Object& panel = Object::New("Panel");
  // Created switched off, as templates in a list are. The copy has to be active all the same, at
  // its parent's origin, and with the scale of the template.
  Object& cell = Object::New("Cell", &panel, false);
  cell.SetLocalPosition({30, 40});
  cell.SetLocalScale(2);
  Object& copy = Utils::EngineHelp::Instantiate(cell, panel);
  EXPECT_TRUE(copy.ActiveInTree());
  EXPECT_EQ(copy.LocalPosition(), Vec2());
  EXPECT_EQ(copy.LocalScale(), (Vec2{2, 2}));
  EXPECT_EQ(Utils::EngineHelp::GetFullName(cell), "Cell<-");

  // Clears the panel but spares the given child, so the template survives for the next filling.
  Utils::EngineHelp::DestoryAllChild(panel, cell);
  ASSERT_EQ(panel.children().size(), 1u);
  Utils::SetObjActive(Ref<Object>(cell), true);
  EXPECT_TRUE(cell.Active());
  // A null reference is accepted and nothing happens.
  Utils::SetObjActive(Ref<Component>(), true);
}

TEST(Collections, HoldEverythingOnce) {
  std::vector<int> list{1, 2};
  // Adding reports whether the value was new. Removing one that is not in the list changes
  // nothing.
  EXPECT_FALSE(Utils::Collections::ListAdd(list, 2));
  EXPECT_TRUE(Utils::Collections::ListAdd(list, 3));
  Utils::Collections::ListRemove(list, 1);
  Utils::Collections::ListRemove(list, 7);
  EXPECT_EQ(list, (std::vector{2, 3}));
}

TEST(Setting, ASwitchWritesAllThatWaits) {
  using enum Const::LocalSettingKey;
  const std::string data = testing::TempDir() + "setting_test";
  // A known content to begin with, so that the test can tell whether the file has been written.
  WriteFile(data + "/settings.json", "{}");
  App app({.data = data});
  EXPECT_TRUE(Utils::Setting::Get(Vibrate, true));
  EXPECT_FALSE(Utils::Setting::HasSetting(HidePass));
  // A number is kept in memory only: the file is unchanged after it. Setting the switch afterwards
  // writes both, so the number reaches the file with it.
  Utils::Setting::Set(HidePass, 1);
  EXPECT_EQ(ReadFile(data + "/settings.json"), "{}");
  Utils::Setting::Set(Vibrate, false);
  const std::string written = ReadFile(data + "/settings.json").value();
  EXPECT_NE(written.find("HidePass"), written.npos) << written;
  EXPECT_FALSE(Utils::Setting::Get(Vibrate, true));
  EXPECT_EQ(Utils::Setting::Get(HidePass, 0), 1);
}

TEST(Silence, OfAMomentLeavesThePlayersSwitchesAlone) {
  using enum Const::LocalSettingKey;
  App app;
  auto& sounds = App::State<Sounds>();
  // Both states of the player's switches are tried, because the end of the pop-up must bring back
  // sound in one case and keep it off in the other.
  for (bool player : {false, true}) {
    Utils::Sound::StopWeaponSound();
    Utils::Sound::MuteMusic(true);
    Utils::Setting::Set(SoundMute, player);  // changed while a pop-up is open
    Utils::Setting::Set(MusicMute, player);
    // Takes over the changed settings without lifting the passing silence: two groups stay muted
    // for either value, while Sound follows the player at once.
    Utils::Sound::RefreshMutes();
    for (auto* group : {"WeaponSound", "Music"}) EXPECT_TRUE(sounds.Muted(group));
    EXPECT_EQ(sounds.Muted("Sound"), player);
    Utils::Sound::ResumeWeaponSound();
    Utils::Sound::MuteMusic(false);
    // Back to the player's choice as it is now, not as it was when the silence began.
    for (auto* group : {"WeaponSound", "Music"}) EXPECT_EQ(sounds.Muted(group), player);
  }
}
