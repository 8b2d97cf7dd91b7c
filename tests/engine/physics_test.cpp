// Who touches whom, who is told of it, and what queries find.
#include "engine/physics/physics.h"

#include <gtest/gtest.h>

#include <functional>

#include "engine/core/log_book.h"
#include "engine/core/scene.h"

using namespace engine;

namespace {

constexpr uint32_t kAll = ~0u;

// Writes down what it is told as "enter name", and may act on it.
class Feeler : public Component {
 public:
  std::string heard;
  std::function<void(Collider&)> entered;

 private:
  void Note(const char* what, Collider& other) {
    heard += (heard.empty() ? "" : ", ") + std::string(what) + " " + other.object().name;
  }
  void OnTriggerEnter(Collider& other) override {
    Note("enter", other);
    // Runs after the note is written, so a test can end objects in the middle of the callbacks of
    // a step.
    if (entered) entered(other);
  }
  void OnTriggerStay(Collider& other) override { Note("stay", other); }
  void OnTriggerExit(Collider& other) override { Note("exit", other); }
  void OnCollisionEnter(Collider& other) override { Note("hit", other); }
  void OnCollisionStay(Collider& other) override { Note("press", other); }
  DESCRIBE()
};

class PhysicsTest : public testing::Test {
 protected:
  CircleCollider& Ball(std::string name, Vec2 at, float radius = 0.5f, bool trigger = true) {
    Object& o = Object::New(std::move(name));
    o.SetPosition(at);
    auto& c = o.Add<CircleCollider>();
    c.radius = radius;
    c.isTrigger = trigger;
    return c;
  }
  // What `f` has heard in the next physics step.
  std::string Hear(Feeler& f) {
    f.heard.clear();
    app.Step(Clock::kPhysicsStep);
    return f.heard;
  }
  template <class F>
  std::string Found(F query) {
    // The query fills at most these 8 places and returns how many it used; the names keep its
    // order, which the tests compare.
    Collider* found[8];
    std::string names;
    for (size_t i = 0, n = query(std::span(found)); i < n; ++i)
      names += (i ? " " : "") + found[i]->object().name;
    return names;
  }
  std::string Around(Vec2 at, float radius, uint32_t mask = kAll) {
    return Found([&](auto to) { return physics.InCircle(at, radius, mask, to); });
  }

  App app;
  Physics& physics = App::State<Physics>();
};

}  // namespace

TEST_F(PhysicsTest, TriggersMovedByHandEnterStayAndExit) {
  auto& a = Ball("a", {0, 0});
  auto& b = Ball("b", {5, 0});
  auto& feeler = a.object().Add<Feeler>();
  EXPECT_EQ(Hear(feeler), "");
  // The centres are 0.5 apart and the radii add up to 1.
  b.object().SetPosition({0.5f, 0});
  EXPECT_EQ(Hear(feeler), "enter b");
  EXPECT_EQ(Hear(feeler), "stay b");

  // whatever takes the other one away ends the contact, and its return begins a new one
  struct {
    const char* how;
    std::function<void()> go, come;
  } ways[] = {
      {"place", [&] { b.object().SetPosition({9999, 9999}); }, [&] { b.object().SetPosition({0, 0}); }},
      {"component", [&] { b.SetEnabled(false); }, [&] { b.SetEnabled(true); }},
      {"object", [&] { b.object().SetActive(false); }, [&] { b.object().SetActive(true); }},
      {"layer", [&] { b.object().layer = 8; }, [&] { b.object().layer = 0; }},
      {"size", [&] { b.object().SetLocalScale(0); }, [&] { b.object().SetLocalScale(-1); }},
  };
  // Layers 0 and 8 ignore each other, which is what makes the row named layer end the contact. In
  // the row named size, scale 0 leaves no extent, while -1 only mirrors the circle.
  physics.SetCollides(0, 8, false);
  for (auto& way : ways) {
    SCOPED_TRACE(way.how);
    way.go();
    EXPECT_EQ(Hear(feeler), "exit b");
    EXPECT_EQ(Hear(feeler), "");
    way.come();
    EXPECT_EQ(Hear(feeler), "enter b");
  }
  b.SetEnabled(false), b.SetEnabled(true);  // between two steps
  // Switched off and on again, b is a new contact: the old one ends and the next begins in the
  // same step, though b has not left its place.
  EXPECT_EQ(Hear(feeler), "exit b, enter b");
  b.object().DestroyNow();
  // The exit is told in the step after DestroyNow and still gives the name, so the collider has to
  // stay readable until then.
  EXPECT_EQ(Hear(feeler), "exit b");
  EXPECT_EQ(App::State<LogBook>().errors, 0);
}

TEST_F(PhysicsTest, CallbacksMayEndWhomTheyTouchAndLaterOnesLeaveThemOut) {
  auto& a = Ball("a", {0, 0});
  for (const char* name : {"b", "c", "d", "e"}) Ball(name, {0.1f, 0});
  auto object = [](const char* name) { return Ref(App::State<Scene>().FindObject(name)); };
  Ref<Object> b = object("b"), c = object("c"), d = object("d"), e = object("e");
  auto& of_e = e->Add<Feeler>();
  auto& feeler = a.object().Add<Feeler>();
  // While the entry of b is told, all four others are changed. c, switched off, and d, moved to
  // another layer, are no longer told of; e still is; and the exit of b follows in the same step.
  feeler.entered = [&](Collider& other) {
    if (&other.object() != b.Get()) return;
    b->DestroyNow();
    c->Get<Collider>().SetEnabled(false);
    d->layer = 5;
    e->Recycle();  // its second life hears nothing of the contacts of the first
  };
  EXPECT_EQ(Hear(feeler), "enter b, enter e, exit b");
  EXPECT_EQ(of_e.heard.substr(0, 5), "");
}

TEST_F(PhysicsTest, TheObjectWithTheBodyHearsForItsChildren) {
  Object& hero = Object::New("hero");
  hero.Add<Body>();
  auto& feeler = hero.Add<Feeler>();
  Object& hand = Object::New("hand", &hero);
  hand.SetLocalPosition({2, 0});
  hand.Add<CircleCollider>().isTrigger = true;
  hero.Add<CircleCollider>().isTrigger = true;
  Ball("drop", {2, 0});
  // hand touches the drop, but the feeler sits on hero, which carries the body.
  EXPECT_EQ(Hear(feeler), "enter drop");
  hero.SetPosition({-5, 0});
  EXPECT_EQ(Hear(feeler), "exit drop");
  EXPECT_EQ(Around({-3, 0}, 0.1f), "hand");
  // Leaving the parent keeps the place in the world: hand stays at -3 when hero moves on.
  hand.SetParent(nullptr);
  hero.SetPosition({0, 3});
  EXPECT_EQ(Around({-3, 0}, 0.1f), "hand");
  // A body that is not simulated takes its colliders out of queries, without a step in between.
  hero.Get<Body>().simulated = false;
  EXPECT_EQ(Around({0, 3}, 0.1f), "");
}

TEST_F(PhysicsTest, BodiesPushOneAnotherAndKeepTheirVelocity) {
  auto& a = Ball("a", {-1, 0}, 0.5f, false).object();
  auto& b = Ball("b", {0.5f, 0}, 0.5f, false).object();
  Object& wall = Object::New("wall");
  wall.SetPosition({4, 0});
  wall.Add<BoxCollider>().size = {1, 10};
  auto& feeler = b.Add<Feeler>();
  a.Add<Body>().velocity = {3, 0};
  b.Add<Body>().mass = 2;
  app.Step(0.1);
  // 0.1 seconds at 3 per second, with a gap of 0.5 between the balls, is still free flight: -1 +
  // 0.3.
  EXPECT_NEAR(a.Position().x, -0.7f, 1e-4f);
  app.Step(0.4);
  EXPECT_EQ(feeler.heard.substr(0, 14), "hit a, press a");
  EXPECT_GT(b.Position().x, 0.6f);
  // Unhindered, a would stand at 0.5 by now; pushing b slows it down, while its velocity stays as
  // set.
  EXPECT_LT(a.Position().x, 0.3f);
  EXPECT_EQ(a.Get<Body>().velocity, (Vec2{3, 0}));
  a.Get<Body>().velocity = {};
  app.Step(0.1);
  float rests = b.Position().x;
  app.Step(1);
  EXPECT_NEAR(b.Position().x, rests, 0.01f);
  a.Get<Body>().velocity = {5, 0};
  app.Step(5);
  // The wall begins at 3.5 and the radius of b is 0.5, hence 3.
  EXPECT_NEAR(b.Position().x, 3, 0.1f);  // held by the wall
  EXPECT_EQ(wall.Position(), (Vec2{4, 0}));
  // MoveTo covers the whole way in the next step. 90 degrees a second over a step of 0.02 give
  // 1.8.
  b.Get<Body>().MoveTo({-7, 2});
  a.Get<Body>().angular_velocity = 90;
  app.Step(Clock::kPhysicsStep);
  EXPECT_NEAR((b.Position() - Vec2{-7, 2}).Length(), 0, 1e-4f);
  EXPECT_NEAR(a.Angle(), 1.8f, 1e-3f);
}

TEST_F(PhysicsTest, QueriesTakeShapesMasksAndPlacesAsTheyAreNow) {
  Ball("a", {0, 0}).object().layer = 8;
  Ball("b", {1, 0}).object().layer = 9;
  Ball("c", {9, 0}).object().layer = 9;
  physics.NameLayer(8, "Hero");
  physics.NameLayer(9, "Enemy");
  EXPECT_EQ(Around({0.5f, 0}, 0.2f), "a b");
  EXPECT_EQ(Around({0.5f, 0}, 0.2f, physics.Mask({"Enemy", "no such"})), "b");
  EXPECT_EQ(physics.Layer("no such"), -1);
  App::State<Scene>().FindObject("c")->SetPosition({0, 0});
  // c is found at its new place without a step. b, with its edge at 0.5, is out of reach of 0.2.
  EXPECT_EQ(Around({0, 0}, 0.2f), "a c");
  EXPECT_EQ(Found([&](auto to) { return physics.InBox({{1.2f, 0}, {0.2f, 9}}, kAll, to); }), "b");

  // a sword whose blade is a hollow wedge
  Object& sword = Object::New("sword");
  auto& blade = sword.Add<PolygonCollider>();
  blade.points = {{0, 0}, {4, 2}, {1, 0}, {4, -2}};
  auto touched = [&] { return Found([&](auto to) { return physics.Touching(blade, kAll, to); }); };
  // The balls now lie at 3.2 and 4.2 along the blade, between its arms and more than 0.5 from
  // either. A hull around the points would touch both.
  sword.SetPosition({-3.2f, 0});
  EXPECT_EQ(touched(), "");  // in the hollow
  sword.SetPosition({-0.7f, 0});
  EXPECT_EQ(touched(), "a b c");
  sword.SetLocalScale({-1, 1});
  // Mirrored, the wedge opens to the left with its tip at 0.45, and b begins at 0.5.
  sword.SetPosition({0.45f, 0});
  EXPECT_EQ(touched(), "a c");
}

TEST_F(PhysicsTest, RaysGiveEachColliderOnceNearestFirst) {
  Ball("inside", {0, 0});
  Ball("far", {6, 0});
  Object& line = Object::New("line");
  line.Add<EdgeCollider>().points = {{3, 1}, {3, 1}, {3, -1}, {9, -1}};
  RayHit hits[8];
  size_t n = physics.RayAll({0, 0}, {9, 0}, kAll, hits);
  std::string names;
  for (size_t i = 0; i < n; ++i) names += hits[i].collider->object().name + " ";
  EXPECT_EQ(names, "inside line far ");
  EXPECT_NEAR(hits[2].distance, 5.5f, 1e-4f);
  // The direction gives no length: 3 units from x 1 reach past the line at 3, and 1 unit does not,
  // although the vector is 5 long. Without a direction nothing is hit.
  EXPECT_EQ(physics.Ray({1, 0}, {5, 0}, 3, kAll).normal, (Vec2{-1, 0}));
  EXPECT_EQ(physics.Ray({1, 0}, {5, 0}, 1, kAll).normal, (Vec2{}));
  EXPECT_FALSE(physics.Ray({1, 0}, {0, 0}, 1, kAll).collider);
}

TEST_F(PhysicsTest, ShapesWithoutExtentAreNone) {
  const float none = std::nanf(""), endless = INFINITY;
  Object& o = Object::New("odd");
  o.Add<Body>();
  auto& circle = o.Add<CircleCollider>();
  auto& box = o.Add<BoxCollider>();
  auto& polygon = o.Add<PolygonCollider>();
  auto& edge = o.Add<EdgeCollider>();
  struct {
    float radius;
    Vec2 size;
    std::vector<Vec2> points;
    Vec2 scale, at;
  } cases[] = {
      {0, {0, 0}, {}, {1, 1}, {}},
      {-1, {0, 5}, {{1, 1}}, {1, 1}, {}},
      {1e-9f, {1e-9f, 1e-9f}, {{1, 1}, {1, 1}}, {1, 1}, {}},
      {none, {none, 1}, {{none, 1}, {endless, 0}}, {1, 1}, {}},
      {1, {1, 1}, {{0, 0}, {1, 0}, {0, 1}}, {0, 0}, {}},
      {1, {1, 1}, {{0, 0}, {1, 0}, {0, 1}}, {1, 1}, {none, 0}},
      {1, {1, 1}, {{0, 0}, {1, 0}, {0, 1}}, {1, 1}, {endless, 0}},
  };
  // The first four rows spoil the shapes themselves, the fifth shrinks good ones to nothing, and
  // the last two put them at a place that is no number or infinite. Nothing may be found or
  // logged.
  for (auto& c : cases) {
    circle.radius = c.radius;
    box.size = c.size;
    polygon.points = edge.points = c.points;
    o.SetLocalScale(c.scale);
    o.SetPosition(c.at);
    app.Step(0.02);
    EXPECT_EQ(Around({0, 0}, 50), "") << &c - cases;
    EXPECT_EQ(Found([&](auto to) { return physics.Touching(polygon, kAll, to); }), "");
    o.SetPosition({0, 0});
  }
  // lines and crossing outlines have what can be made of them
  o.SetLocalScale(1);
  // With circle and box gone, only the polygon and the edge can answer.
  circle.radius = 0;
  box.size = {};
  for (std::vector<Vec2> points : {std::vector<Vec2>{{0, 0}, {1, 1}, {2, 2}},
                                   {{0, 0}, {2, 2}, {2, 0}, {0, 2}},
                                   {{0, 0}, {5, 0}, {0, 0}, {0, 0}}}) {
    polygon.points = edge.points = points;
    app.Step(0.02);
    EXPECT_EQ(Around({0, 0}, 9), "odd");
  }
  EXPECT_EQ(App::State<LogBook>().errors, 0);
}

TEST_F(PhysicsTest, AGrowingCircleReportsEachAsItReachesIt) {
  auto& wave = Ball("wave", {0, 0}, 0.1f);
  auto& feeler = wave.object().Add<Feeler>();
  for (int i = 1; i <= 3; ++i) Ball(std::to_string(i), {float(i), 0}, 0.1f);
  std::string entered;
  for (int i = 0; i < 40; ++i) {
    // The radius goes from 0.1 to 2.1. The balls are reached at 0.9, 1.9 and 2.9, so the third
    // stays untouched.
    wave.radius += 0.05f;
    std::string now = Hear(feeler);
    // Stays are written before a new entry, as in stay 1, enter 2, and are cut off here.
    if (now.find("enter") != now.npos) entered += now.substr(now.find("enter")) + "; ";
    EXPECT_EQ(now.find("exit"), now.npos);
  }
  EXPECT_EQ(entered, "enter 1; enter 2; ");
}
