// What our physics costs beside plain Box2D doing the same work: 1,000 moving bodies that touch one another
// and 300 circle queries a step. The counter `ratio` compares both in one run; it must stay below 2.
#include <benchmark/benchmark.h>
#include <box2d/box2d.h>

#include "engine/physics/physics.h"
#include "measure.h"

using namespace engine;

namespace {

constexpr int kBodies = 1000, kQueries = 300;
constexpr float kField = 14, kRadius = 0.25f;  // dense enough that everybody has neighbours

// Thirty-two bodies to a row, 14 / 32 = 0.4375 apart. That is less than their diameter of 0.5, so
// neighbours overlap from the first step. Body 33 stands in column 1 of row 1, at (-6.5625,
// -6.5625).
Vec2 Start(int i) {
  return {float(i % 32) * kField / 32 - kField / 2, float(i / 32) * kField / 32 - kField / 2};
}
// The integer division holds a heading for 50 steps, then turns it by 90 degrees, so four legs
// close a square and the crowd stays together. Body 1 has 77 degrees up to step 49 and 167 from
// step 50.
Vec2 Speed(int i, int step) { return Direction(float(i * 77 + step / 50 * 90)); }
// With 300 queries i * 3 reaches 897 at most, so no two ask at the same point.
Vec2 Asked(int i) { return Start(i * 3 % kBodies) * 0.9f; }

struct Ours {
  App app;
  std::vector<Body*> bodies;
  std::vector<Collider*> found = std::vector<Collider*>(512);
  Ours() {
    for (int i = 0; i < kBodies; ++i) {
      Object& o = Object::New("enemy");
      o.SetPosition(Start(i));
      o.Add<CircleCollider>().radius = kRadius;
      bodies.push_back(&o.Add<Body>());
    }
  }
  size_t Step(int step) {
    for (int i = 0; i < kBodies; ++i) bodies[i]->velocity = Speed(i, step);
    auto& physics = App::State<Physics>();
    // Steps the physics directly instead of the whole app, so that nothing else enters the
    // comparison.
    physics.Step();
    size_t hits = 0;
    for (int i = 0; i < kQueries; ++i) hits += physics.InCircle(Asked(i), 1, ~0u, found);
    return hits;
  }
};

struct Plain : b2QueryCallback {
  b2World world{{0, 0}};
  std::vector<b2Body*> bodies;
  b2CircleShape asked;
  size_t hits = 0;
  Plain() {
    // A sleeping body would drop out of the simulation and make this side look cheaper.
    world.SetAllowSleeping(false);
    world.SetContinuousPhysics(false);
    b2CircleShape circle;
    circle.m_radius = kRadius;
    for (int i = 0; i < kBodies; ++i) {
      b2BodyDef def;
      def.type = b2_dynamicBody;
      def.position = {Start(i).x, Start(i).y};
      def.fixedRotation = true;
      bodies.push_back(world.CreateBody(&def));
      b2FixtureDef fixture;
      fixture.shape = &circle;
      fixture.density = 1;
      fixture.friction = 0;
      // Box2D clones the shape, so one local circle serves all the bodies.
      bodies.back()->CreateFixture(&fixture);
    }
  }
  // QueryAABB reports fixtures by their enlarged boxes, so the circles themselves are tested here.
  // The asked circle holds its world position in m_p, hence the identity transform. Returning
  // false would end the query early.
  bool ReportFixture(b2Fixture* f) override {
    b2Transform none;
    none.SetIdentity();
    hits += b2TestOverlap(&asked, 0, f->GetShape(), 0, none, f->GetBody()->GetTransform());
    return true;
  }
  size_t Step(int step) {
    for (int i = 0; i < kBodies; ++i) bodies[i]->SetLinearVelocity({Speed(i, step).x, Speed(i, step).y});
    world.Step(Clock::kPhysicsStep, 8, 3);
    hits = 0;
    for (int i = 0; i < kQueries; ++i) {
      asked.m_p = {Asked(i).x, Asked(i).y};
      asked.m_radius = 1;
      b2AABB box;
      // The box around the first query, at (-6.3, -6.3) with radius 1, runs from -7.3 to -5.3 on
      // both axes.
      asked.ComputeAABB(&box, {{0, 0}, b2Rot(0)}, 0);
      world.QueryAABB(this, box);
    }
    return hits;
  }
};

void BodiesAndQueries(benchmark::State& state) {
  Ours ours;
  Plain plain;
  double our_time = 0, plain_time = 0, our_hits = 0, plain_hits = 0;
  int step = 0;
  for (auto _ : state) {  // in turns, so that whatever else the machine does slows both
    our_time += Milliseconds([&] { our_hits += double(ours.Step(step)); });
    plain_time += Milliseconds([&] { plain_hits += double(plain.Step(step)); });
    // Both sides must see the same step number, since it sets their velocities.
    ++step;
  }
  state.counters["ours_ms"] = our_time / step;
  state.counters["plain_ms"] = plain_time / step;
  state.counters["ratio"] = our_time / plain_time;
  state.counters["hits"] = our_hits / plain_hits;  // near 1: the same work was done
  if (our_time > 2 * plain_time) state.SkipWithError("more than twice what Box2D alone needs");
}
BENCHMARK(BodiesAndQueries)->Iterations(1000)->Unit(benchmark::kMillisecond);

}  // namespace
