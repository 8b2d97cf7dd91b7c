// What lives and ends: hooks, owners, references, copies, places. Described values as documents.
#include <gtest/gtest.h>

#include "engine/core/log_book.h"
#include "engine/core/scene.h"
#include "engine/core/stored.h"
#include "engine/host/device.h"
#include "engine/render/screen.h"

using namespace engine;

namespace {

// Shared by every test that uses a Tracer, so each clears it before the part it wants to compare.
std::vector<std::string> trace;
// Writes down each hook as it is called.
class Tracer : public Component {
  void OnCreate() override { trace.push_back("create"); }
  void OnEnable() override { trace.push_back("enable"); }
  void OnStart() override { trace.push_back("start"); }
  void Update() override {
    trace.push_back("update");
    // Thrown after the entry was written, so the trace still shows the second update. The step has
    // to go on with "late" all the same.
    if (++updates_ == 2) throw std::runtime_error("tired");
  }
  void LateUpdate() override { trace.push_back("late"); }
  void OnDisable() override { trace.push_back("disable"); }
  void OnDestroy() override { trace.push_back("destroy"); }
  int updates_ = 0;
  DESCRIBE()
};
// Counts its updates and holds one reference meant for inside a copied tree and one for outside
// it.
class Counter : public Component {
 public:
  int updates = 0;
  Ref<Counter> partner;
  Ref<Object> outside;

 private:
  void Update() override { ++updates; }
  DESCRIBE(updates, partner, outside)
};
REGISTER(Tracer);
REGISTER(Counter);

// Marks where a waiting task continues within a step: after a Delay between Update and LateUpdate,
// after EndOfStep behind both.
Task<> DestroyLater(Ref<Object> o) {
  co_await Delay(0.2);
  trace.push_back("task");
  co_await EndOfStep();
  trace.push_back("end");
  o->Destroy();
}

// The second wait begins where the first one ended, which is where rounding to whole steps would
// add up.
Task<> WaitTwice(double seconds) {
  co_await Delay(seconds);
  co_await Delay(seconds);
}
// 20 rounds of two waits make 40, so 0.1 seconds each should end at 4.
Task<> WaitForty(double seconds, double* end) {
  for (int i = 0; i < 20; ++i) co_await WaitTwice(seconds);
  *end = Now().game;
}

// Takes its first neighbour along in whichever hook it is told to.
class Spoiler : public Component {
 public:
  bool at_disable = false;

 private:
  // Removes a component while the object is going through its list of them, which must not make it
  // skip the next one.
  void Spoil() {
    if (auto* neighbour = object().Find<Counter>()) neighbour->Remove();
  }
  void OnDisable() override {
    if (at_disable) Spoil();
  }
  void OnDestroy() override { Spoil(); }
  DESCRIBE(at_disable)
};
REGISTER(Spoiler);

struct Widths {
  int32_t a = 0;
  uint32_t b = 0;
  int64_t c = 0;
  uint64_t d = 0;
  DESCRIBE(a, b, c, d)
};
// One member of each kind that stored text can fail to fit: a list, a map of records and a plain
// value with a default that is not empty.
struct Shelf {
  std::vector<int32_t> ids;
  OrderedMap<int32_t, Widths> by_id;
  std::string name = "none";
  DESCRIBE(ids, by_id, name)
};

}  // namespace

TEST(Object, HooksComeInOrderAndAThrowLeavesOthersRunning) {
  App app;
  trace.clear();
  // Made inactive, so adding the component may not call any hook yet.
  Object& o = Object::New("o", nullptr, false);
  Ref<Tracer> ref(o.Add<Tracer>());
  auto& other = Object::New("other").Add<Counter>();
  EXPECT_TRUE(trace.empty());
  o.SetActive(true);
  Spawn(DestroyLater(o));
  // Work handed over with Later runs in the next step, before OnStart, though the object has been
  // enabled already.
  App::Later(*ref, [] { trace.push_back("arrival"); });
  app.Step(0.1);
  // The Delay of 0.2 is not yet over after this step of 0.1, so no "task" appears here.
  EXPECT_EQ(trace, (std::vector<std::string>{"create", "enable", "arrival", "start", "update", "late"}));
  trace.clear();
  app.Step(0.1);
  EXPECT_EQ(trace, (std::vector<std::string>{"update", "task", "late", "end", "disable", "destroy"}));
  EXPECT_FALSE(ref);
  // A reference to something destroyed turns false, and using it throws instead of reaching into
  // freed memory.
  EXPECT_THROW(ref->On(), Missing);
  // The neighbour got both updates, although the Tracer threw in the second.
  EXPECT_EQ(other.updates, 2);
  EXPECT_TRUE(App::State<LogBook>().Find("Tracer.Update: tired"));
}

TEST(Object, RemovingANeighbourInAHookLeavesNobodyOut) {
  for (bool at_disable : {false, true}) {
    App app;
    Object& o = Object::New("o");
    // The order matters: the Spoiler removes the Counter in front of it, so everything behind
    // moves up by one and the Tracer is the one that could be missed.
    o.Add<Counter>();
    o.Add<Spoiler>().at_disable = at_disable;
    o.Add<Tracer>();
    trace.clear();
    if (at_disable) o.SetActive(false);
    // Switching off calls only "disable". The later destruction adds "destroy" without a second
    // "disable", so both rounds end with the same trace.
    EXPECT_EQ(trace.size(), at_disable ? 1u : 0u);
    o.DestroyNow();
    EXPECT_EQ(trace, (std::vector<std::string>{"disable", "destroy"}));
  }
}

TEST(Object, ATreeIsDisabledBeforeAnyPartIsDestroyed) {
  App app;
  Object& o = Object::New("o");
  o.Add<Tracer>();
  Object::New("child", &o).Add<Tracer>();
  trace.clear();
  o.DestroyNow();
  // Both parts are disabled before the first is destroyed, so a hook in OnDisable can still reach
  // the rest of its tree.
  EXPECT_EQ(trace, (std::vector<std::string>{"disable", "disable", "destroy", "destroy"}));
}

TEST(Object, InnerReferencesOfACopyPointIntoTheCopy) {
  App app;
  Object& far = Object::New("far");
  Object& a = Object::New("camp");
  auto& one = a.Add<Counter>();
  auto& two = Object::New("tent", &a).Add<Counter>();
  one.updates = 5;
  // The tent belongs to what is copied and far does not. The copy's partner must be its own tent,
  // while outside still leads to the same object.
  one.partner = two;
  one.outside = far;
  Object& copy = Object::Copy(a);
  auto& twin = copy.Get<Counter>();
  EXPECT_EQ(copy.name, "camp(Clone)");
  EXPECT_EQ(twin.updates, 5);
  EXPECT_EQ(twin.partner.Get(), copy.Child("tent")->Find<Counter>());
  EXPECT_EQ(twin.outside.Get(), &far);
}

TEST(Object, PlacesFollowParentsAndKeepWhenMovedOver) {
  App app;
  Object& parent = Object::New("parent");
  Object& child = Object::New("child", &parent);
  child.SetLocalPosition({1, 0});
  parent.SetPosition({10, 0});
  parent.SetAngle(90);
  parent.SetLocalScale(2);
  // The child's (1, 0) is doubled to (2, 0), turned by 90 degrees to (0, 2) and moved by the
  // parent to (10, 2).
  EXPECT_NEAR(child.Position().x, 10, 1e-4);
  EXPECT_NEAR(child.Position().y, 2, 1e-4);
  // Without its parent the child keeps its place in the world, so scale and angle move into its
  // own values.
  child.SetParent(nullptr);
  EXPECT_NEAR(child.Position().y, 2, 1e-4);
  EXPECT_NEAR(child.LocalScale().x, 2, 1e-4);
  EXPECT_NEAR(child.Angle(), 90, 1e-3);

  Object& panel = Object::New("panel", &App::State<Scene>().interface());
  panel.Fill();
  Object& corner = Object::New("corner", &panel);
  corner.SetAnchoring({.anchor = {1, 1}, .at = {-10, -10}, .size = {100, 50}});
  // The upper right corner of the piece lies 10 inside the panel's corner at (375, 667). Its
  // centre is half its size further in: 10 + 50 = 60 and 10 + 25 = 35.
  EXPECT_EQ(corner.WorldRect(), (Rect{{375 - 60, 667 - 35}, {100, 50}}));
}

TEST(Object, WhoeverAsksForActiveOnesGetsNoHiddenOnes) {
  App app;
  Object& hidden = Object::New("hidden");
  auto& shown = Object::New("shown").Add<Counter>();
  hidden.Add<Counter>();
  Object::New("inside", &hidden).Add<Counter>();
  hidden.SetActive(false);
  // All leaves out whatever is hidden itself or lies below something hidden, while AllBelow counts
  // all three.
  EXPECT_EQ(App::State<Scene>().All<Counter>(), std::vector<Counter*>{&shown});
  EXPECT_EQ(App::State<Scene>().world().AllBelow<Counter>().size(), 3u);
}

TEST(Object, UpdatesComeInOrderOfFirstActivation) {
  App app;
  // Static because a local struct cannot use the automatic variables of the function around it.
  static std::string order;
  struct Named : Component {
    void Update() override { order += object().name; }
  };
  order.clear();
  Object& a = Object::New("a");
  a.Add<Named>();
  Object::New("b").Add<Named>();
  a.SetActive(false);
  app.Step(0.1);
  a.SetActive(true);
  app.Step(0.1);
  // The first step finds only b. When a returns it has its old place before b, which adds "ab"; at
  // the end of the line it would have been "ba".
  EXPECT_EQ(order, "bab");
}

TEST(Event, KeepsNothingOfListenersThatHaveEndedEvenWhenItIsNeverRaised) {
  App app;
  Event<> event;
  const auto kept = std::make_shared<int>();
  for (int i = 0; i < 1000; ++i) {
    // Ends with each turn, so every listener is already dead when the next one is added.
    Living listener;
    event.Add(Owner(listener), [kept] {});
  }
  // The event is never raised, so the dead ones must be dropped while others are added. Each one
  // kept would hold a copy of the pointer, up to 1001 uses.
  EXPECT_LT(kept.use_count(), 10);
}

TEST(Waiting, ManyShortWaitsLastAsLongAsTheirSum) {
  for (const double speed : {1., 2.}) {
    for (const double step : {1 / 30., 1 / 60.}) {
      App app;
      app.speed = speed;
      double end = 0;
      const Task<> waiting = WaitForty(0.1, &end);
      while (!waiting.Done() && Now().game < 10) app.Step(step);
      // One step of game time is all the error allowed. At double speed with 1/30, each wait
      // rounded up to whole steps would last 0.133, and 40 of them 5.3 instead of 4.
      EXPECT_NEAR(end, 4, speed * step + 1e-6) << speed << " " << step;
    }
  }
}

TEST(Frames, AreTwoStepsAtDoubleSpeedAndDrawnOnce) {
  struct Steps : Component {
    void Update() override {
      ++all;
      // Added up over the updates of a frame, so 1 means that just one of its steps was to be
      // drawn.
      drawn += App::State<Screen>().draws;
    }
    int all = 0, drawn = 0;
  };
  for (const int rate : {45, 60}) {
    for (const int speed : {0, 1, 2}) {
      App app;
      App::State<Device>().frame_rate = rate;
      app.speed = float(speed);
      const Steps& steps = Object::New("steps").Add<Steps>();
      app.StepFrame();
      // Even at speed 0 a frame takes one step; at 2 it takes two.
      EXPECT_EQ(steps.all, std::max(speed, 1)) << rate;
      EXPECT_EQ(steps.drawn, 1) << rate;
      // Real time moves on by one frame, whatever the speed of the game.
      EXPECT_NEAR(Now().real, 1. / rate, 1e-6);
    }
  }
}

TEST(Json, NumbersThatDoNotFitStopAtTheNearestEnd) {
  Widths w;
  // Each number lies outside its field: a and c stop at the highest value of their types, the
  // unsigned b and d at 0.
  ReadRecord(R"({"a":1e300,"b":-5,"c":18446744073709551615,"d":-1e300})", w);
  EXPECT_EQ(WriteRecord(w), R"({"a":2147483647,"b":0,"c":9223372036854775807,"d":0})");
}

TEST(Json, WhatAnotherVersionStoredLosesOnlyWhatHasNoPlace) {
  Shelf shelf;
  LeftOut left_out;
  // Here "two" is no number, "x" no valid key, "8" holds a list instead of a record, and the a of
  // "9" is text. Each loses only itself, so the 9 in b survives next to the failed a.
  ReadStored(
      TypeOf<Shelf>(), &shelf,
      R"({"ids":[1,"two",3],"by_id":{"7":{"a":7,"e":1},"x":{},"8":[],"9":{"a":"9","b":9}},"name":1,"size":2})",
      left_out);
  EXPECT_EQ(shelf.ids, (std::vector<int32_t>{1, 3}));
  ASSERT_EQ(shelf.by_id.size(), 2u);
  EXPECT_EQ(shelf.by_id.Get(7).a, 7);
  EXPECT_EQ(shelf.by_id.Get(9).b, 9u);
  // A number does not fit a string, so the default stays.
  EXPECT_EQ(shelf.name, "none");
  // Sorted and without repeats: by_id stands here once, although two of its entries were dropped.
  // Unknown names such as size and e are reported too.
  EXPECT_EQ(left_out,
            (LeftOut{"Shelf.by_id", "Shelf.ids", "Shelf.name", "Shelf.size", "Widths.a", "Widths.e"}));
}
