// The framework as a whole: its start, an hour of play, changes of scene, and the start after that.
#include "engine/assets/resources.h"
#include "engine/core/scene.h"
#include "engine/services/entities.h"
#include "engine/services/events.h"
#include "engine/services/scenes.h"
#include "engine/ui/graphic.h"
#include "framework/art/art_scene.h"
#include "framework/loading/actor_loaders.h"
#include "framework/loading/framework_loader.h"
#include "framework/locks/game_lock.h"
#include "framework/objects/component_base.h"
#include "start_scene.h"

using testing::ElementsAre;

namespace {

// It outlives every App, so SceneChange empties it before each of its tests.
std::string told;  // by the objects of the tests

// A scene that writes down its own course: "begin", then a word for each knight, then "all" when
// no load is left. The number of knights comes in as user data.
struct Fight : LogicSceneBase<Fight> {
  void OnLoadChildEntity(const std::any& userData) override {
    told += "begin ";
    // The data has to hold an int, as any_cast throws on anything else or on nothing; that is why
    // Change passes 0 by default. The knights are loaded side by side, not one after the other.
    for (int i = std::any_cast<int>(userData); i > 0; --i) Spawn(Arrive());
  }
  Task<> Arrive() {
    auto load = Utils::Actor::LoadHero<EntityBase>("Knight");
    auto knight = co_await load;
    // A load that was given up ends with an empty reference, not with an exception.
    told += knight ? knight->object().name + " " : "nobody ";
  }
  void OnChildEntityLoaded() override { told += "all "; }
  DESCRIBE()
};
// The test scenes name the class in their text as "+Fight", so it has to be known by name.
REGISTER(Fight);

// Counts three kinds of calls that must keep in step: one a second, one a frame, and a timer that
// rings every two seconds, three times in all.
struct Clockwork : ComponentBase {
  int seconds = 0, frames = 0, rings = 0;
  bool IsEnableUpdate1S() override { return true; }
  bool IsEnableUpdateEveryFrame() override { return true; }
  void OnUpdate1S(float) override { ++seconds; }
  void OnUpdateEveryFrame(float) override { ++frames; }
  void CpnStart() override {
    SchedulerTrigger(2, [this](float) { ++rings; }, 3);
  }
  DESCRIBE()
};

struct Arrow : EntityBase {
  bool flying = false;
  int frames = 0;
  bool IsEnableUpdateEveryFrame() override { return flying; }
  void OnUpdateEveryFrame(float) override { ++frames; }
};

// The answer of IsEnableUpdateEveryFrame may change at any time and has to count at once, so it
// must not be remembered from OnShow.
TEST_F(Framework, AnEntityIsAskedInEveryFrameWhetherItUpdates) {
  auto& arrow = Object::New("arrow").Add<Arrow>();
  arrow.OnShow({});
  for (bool flying : {false, true, false, true}) {
    arrow.flying = flying;
    arrow.frames = 0;
    // Three frames of 0.1 seconds each.
    Play(0.3);
    EXPECT_EQ(arrow.frames, flying ? 3 : 0);
    // The next round goes on with the same object and no second OnShow, so being recycled must not
    // cost it its updates.
    arrow.object().Recycle();
  }
}

struct SceneChange : Framework {
  engine::Entities& entities = App::State<engine::Entities>();
  SceneChange() {
    told.clear();
    auto& store = App::State<engine::Resources>();
    // The tree's colour is 200, 100, 0 in decimal, which the test of dimmed scenery counts on.
    store.Write("Scenes/ArtScenes/Meadow", "+ArtScene\n  - Tree 1x1 +Image color=#c86400\n");
    store.Write("Scenes/ArtScenes/Cave", "+ArtScene\n");
    store.Write("Scenes/LogicScenes/Fight", "+Fight\n");
    store.Write("Entity/Hero/Knight", "1x1\n");
  }
  // Changes the scene and plays until that is done. The names are given their full path here,
  // while other tests pass the short one; the loader has to understand both. An empty logic stays
  // empty and asks for scenery alone, which gives an empty reference.
  Ref<SceneBase> Change(std::string art, std::string logic, std::any data = 0) {
    constexpr std::string_view kRoot = "Assets/Data/Index/CodeReferencePrefab/Scenes/";
    if (!logic.empty()) logic = std::string(kRoot) + "LogicScenes/" + logic;
    return Finish(ClientEntry::FrameworkLoader()->LoadSceneComplete(std::string(kRoot) + "ArtScenes/" + art,
                                                                    logic, data));
  }
};

}  // namespace

TEST_F(Framework, ServicesStartInTheirOrder) {
  std::vector<std::string> names;
  for (auto& service : ClientEntry::GetAllComponent()) names.emplace_back(service->Class().name);
  // The list is complete and in order, so a new service has to be entered here at its place.
  EXPECT_THAT(names,
              ElementsAre("SimpleEventCallbackComponent", "GameObjectPoolComponent", "AsynConditionComponent",
                          "SchedulerComponent", "DataLoaderComponent", "GlobalComponent",
                          "FrameworkLoaderComponent", "GameLockComponent", "InitController",
                          "PreLoadResourceComponent", "TableReferenceResourceLoaderComponent",
                          "UIDisplayManagerComponent", "LogicUIComponent", "LogicConfigComponent",
                          "LogicSoundComponent", "StorageComonent", "MaterialCacheComponentShell"));
  EXPECT_EQ(log.errors, 0);
}

// Each second one guest comes and some go, and everyone's counts are compared with their age. A
// timer that is lost, called twice or mixed up with another owner's shows within a second.
TEST_F(Framework, AnHourOfTimersWithOwnersComingAndGoing) {
  constexpr double kStep = 0.125;  // exact, so that the seconds are too
  struct Guest {
    Ref<Object> object;
    Ref<Clockwork> clockwork;
    int age = 0;
  };
  std::vector<Guest> guests;
  int left = 0;
  for (int second = 0; second < 3600; ++second) {
    Object& o = Object::New("Guest");
    guests.push_back({o, o.Add<Clockwork>()});
    Play(1, kStep);
    // There are eight frames to a second. At age 5 a guest has 5 seconds, 40 frames and 2 rings;
    // from age 6 on it stays at 3 rings.
    for (auto& g : guests) {
      ++g.age;
      ASSERT_EQ(g.clockwork->seconds, g.age);
      ASSERT_EQ(g.clockwork->frames, g.age * 8);
      ASSERT_EQ(g.clockwork->rings, std::min(g.age / 2, 3));
    }
    std::erase_if(guests, [&](Guest& g) {
      // Guests leave only on a 0 out of 0 to 7, about one in eight each second, so some go before
      // their three rings and others long after.
      if (app.show.Below(8) > 0) return false;
      g.object->Destroy();
      // Counts the guest and is true in any case, so that it is taken from the list.
      return ++left > 0;
    });
  }
  EXPECT_GT(left, 3000);
  EXPECT_EQ(log.Find("exception"), nullptr);
}

TEST_F(SceneChange, BringsTheLogicAndWhatItBeginsWith) {
  Ref<SceneBase> fight = Change("Meadow", "Fight", 2);
  ASSERT_TRUE(fight);
  EXPECT_EQ(Fight::Instance(), fight);
  EXPECT_TRUE(fight->ArtScene);
  // The change is complete as soon as the scene stands; its knights are still on their way.
  EXPECT_FALSE(fight->ChildEntityIsLoaded());
  Play(0.5, 0.02);
  EXPECT_TRUE(fight->ChildEntityIsLoaded());
  // "all" has to come last, after both knights.
  EXPECT_EQ(told, "begin Knight(Clone)2 Knight(Clone)3 all ");
  EXPECT_EQ(fight->object().children().size(), 2u);

  // The same scene once more: nothing of the old one stays.
  told.clear();
  // Asking for the scene that is already there still builds a new one. With no knights to wait
  // for, "all" is told before the change is done.
  Ref<SceneBase> again = Change("Meadow", "Fight", 0);
  EXPECT_FALSE(fight);
  EXPECT_EQ(told, "begin all ");
  EXPECT_EQ(Fight::Instance(), again);
  // The old scenery has to be gone as well, or two would be shown at once.
  EXPECT_EQ(App::State<engine::Scene>().All<ArtScene>().size(), 1u);

  EXPECT_FALSE(Change("Cave", ""));
  EXPECT_FALSE(Fight::Instance());
  EXPECT_FALSE(SceneBase::CurrentLogicScene());
}

// Three changes are begun without waiting. The first two end with nothing as the third takes over,
// and the Fight of the first never gets as far as "begin", so told holds the words of one scene
// only.
TEST_F(SceneChange, OnlyTheLastOfSeveralChangesCounts) {
  auto& loader = *ClientEntry::FrameworkLoader();
  auto first = loader.LoadSceneComplete("ArtScenes/Meadow", "LogicScenes/Fight", 0);
  auto second = loader.LoadSceneComplete("ArtScenes/Cave", "", 0);
  auto third = loader.LoadSceneComplete("ArtScenes/Meadow", "LogicScenes/Fight", 0);
  EXPECT_TRUE(Finish(std::move(third)));
  // Read without another frame: the overtaken changes are already over when the third is.
  EXPECT_FALSE(first.Get());
  EXPECT_FALSE(second.Get());
  EXPECT_EQ(told, "begin all ");
  EXPECT_EQ(App::State<engine::Scene>().All<ArtScene>().size(), 1u);
}

TEST_F(SceneChange, WhatCannotBeLoadedIsToldToWhoeverWaits) {
  std::string broken;
  engine::EventOf<DataBroken>().Add(app.Lifetime(), [&](auto& b) { broken += b.what; });
  Ref<SceneBase> fight = Change("Meadow", "Fight", 1);
  // Gives up the loads that are under way, so the knight ends as "nobody". That is no broken data,
  // and nothing is told about it.
  entities.HideLoading();
  Play(0.5, 0.02);
  EXPECT_EQ(told, "begin nobody all ");
  EXPECT_EQ(broken, "");
  EXPECT_FALSE(Change("Meadow", "Nowhere"));
  // The news goes out with a frame, so one has to pass before it is heard.
  Play(0.1);
  EXPECT_THAT(broken, testing::EndsWith("LogicScenes/Nowhere"));

  broken.clear();
  Spawn(
      App::State<engine::Scenes>().Load("Scenes/ArtScenes/Cave"));  // by nobody's change, so it is in the way
  Play(0.5);
  Spawn(ClientEntry::FrameworkLoader()->LoadSceneComplete("ArtScenes/Cave", "LogicScenes/Fight", 0));
  Play(0.5);
  EXPECT_EQ(broken, "Scenes/ArtScenes/Cave");
  // The failure must leave nothing behind that would hold up a later change.
  EXPECT_TRUE(Change("Meadow", "Fight"));  // the next one is not spoilt
}

TEST_F(SceneChange, ActorsComeOnlyWhileTheirParentIsThere) {
  Ref<SceneBase> fight = Change("Meadow", "Fight");
  auto load = [](EntityBase* parent = nullptr) {
    return Utils::Actor::LoadHero<EntityBase>("Knight", parent);
  };
  auto knight = Finish(load());
  // The squire is still loading when its parent is removed, so it must not appear, neither below
  // the knight nor in the scene.
  auto squire = load(knight.Get());
  Utils::Actor::RemoveScenesEntity(knight);
  EXPECT_FALSE(Finish(std::move(squire)));
  // An empty name ends with nothing, like a load that was given up.
  EXPECT_FALSE(Finish(Utils::Actor::LoadHero<EntityBase>("")));
  Play(0.1);
  EXPECT_TRUE(fight->object().children().empty());
}

TEST_F(SceneChange, SceneryIsDimmedAndComesBack) {
  Change("Meadow", "");
  auto& art = *App::State<engine::Scene>().FindFirst<ArtScene>();
  // A reference, so the checks below read the colour of the moment.
  const Color& tree = art.object().FindBelow<engine::Image>()->color;
  art.SetObjectLuminance(0.5f, 2);
  Play(0.6);
  // Half of 200, 100, 0. The reset must go back to the colour at the start, not on from the dimmed
  // one.
  EXPECT_EQ(tree, (Color{100, 50, 0}));
  art.ResetObjectLuminanceToDefault();
  Play(0.3);
  EXPECT_EQ(tree, (Color{200, 100, 0}));
}

// A plain TEST, because it needs to see the time before and between Apps. Whatever outlives an
// App, such as a pointer to a service or a counter, would show in the next round.
TEST(Restart, BeginsAnewInTheSameProcess) {
  for (int run = 0; run < 3; ++run) {
    EXPECT_FALSE(ClientEntry::Scheduler());
    App app;
    App::State<engine::LogBook>().quiet = true;
    // The App alone brings no services; they come with InitFrameworkComponents.
    EXPECT_FALSE(ClientEntry::Scheduler());
    ClientEntry::OpenStartScene();
    ClientEntry::InitFrameworkComponents([] {}, {});
    auto& timers = *ClientEntry::Scheduler();
    // Handles are counted from 1 again, so the timers of the last run are forgotten.
    EXPECT_EQ(timers.SchedulerEveryFrame(0, app.Lifetime(), [](float) {}).handle, 1u);
    EXPECT_FALSE(SceneBase::CurrentLogicScene());
    Spawn(ClientEntry::FrameworkLoader()->LoadSceneComplete("ArtScenes/SceneMain", ""));
    ClientEntry::GameLock()->Lock("left over");
    // One frame in the first round, two in the second, three in the third, so the App ends at
    // different points of loading, with a lock still held.
    for (int i = 0; i <= run; ++i) app.Step(0.1);  // ends in the middle of things
  }
}
