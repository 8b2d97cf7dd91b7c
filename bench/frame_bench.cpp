// A frame of a full battle, without drawing: 2,000 objects, 300 of which have updates, move, touch and tween.
// Once it is warm it must not allocate.
#include <benchmark/benchmark.h>

#include "allocations.h"
#include "engine/async/tween.h"
#include "engine/physics/physics.h"

using namespace engine;

namespace {

class Walker : public Component {
 public:
  int touched = 0;
  Vec2 home;

 private:
  void Update() override {
    object().SetPosition(home + Direction(float(Now().game) * 90 + home.x * 50) * 0.4f);
  }
  void OnTriggerEnter(Collider&) override { ++touched; }
  void OnTriggerExit(Collider&) override { --touched; }
};

Task<> Blink(Ref<Walker> walker) {
  for (;;) {
    co_await Delay(0.1);
    walker->object().alpha = 1.5f - walker->object().alpha;
  }
}

void Frame(benchmark::State& state) {
  App app;
  for (int i = 0; i < 300; ++i) {
    Object& o = Object::New("walker");
    auto& walker = o.Add<Walker>();
    walker.home = Vec2{float(i % 20), float(i / 20)} * 0.8f;
    o.Add<CircleCollider>().isTrigger = true;
    Object& art = Object::New("art", &o);
    TweenScale(art, {1.2f, 1.2f}, 0.5f, {.times = -1, .back_and_forth = true});
    if (i % 3 == 0) Spawn(Blink(walker));
    for (int k = 0; k < 4; ++k) Object::New("part", &art);
  }
  for (int i = 0; i < 200; ++i) Object::New("rock");
  for (int i = 0; i < 600; ++i) app.Step(1 / 60.0);  // until nothing allocates any more
  const size_t before = Allocations();
  for (auto _ : state) app.Step(1 / 60.0);
  const size_t made = Allocations() - before;
  state.counters["allocations"] = double(made);
  if (made > 0) state.SkipWithError("a warm frame allocates");
}
BENCHMARK(Frame)->Iterations(1200)->Unit(benchmark::kMicrosecond);

}  // namespace
