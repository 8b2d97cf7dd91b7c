// What a frame costs before the graphics card sees it, and drawn in memory.
#include <benchmark/benchmark.h>

#include "engine/assets/resources.h"
#include "engine/core/scene.h"
#include "engine/render/sequence.h"
#include "engine/render/snapshot.h"
#include "engine/ui/graphic.h"
#include "nowhere.h"

using namespace engine;

namespace {

// The sprites stand in 40 rows of 25, 0.25 apart but 0.6 wide, so they overlap and their drawing
// order matters.
void Fill() {  // 1,000 turned sprites of four pictures, 100 texts
  auto& scene = App::State<Scene>();
  Object::New("camera").Add<Camera>();
  const char* kinds[] = {"coin", "gem", "heart", "star"};
  for (int i = 0; i < 1000; ++i) {
    Object& o = Object::New("sprite");
    o.SetSize({0.6f, 0.6f});
    o.SetLocalPosition({float(i % 25) * 0.25f - 3, float(i / 25) * 0.25f - 5});
    o.SetLocalAngle(float(i));
    // Consecutive sprites never share a picture, so there are no runs of one picture to make
    // batching easy.
    o.Add<Image>().sprite = {kinds[i % 4]};
  }
  for (int i = 0; i < 100; ++i) {
    Object& o = Object::New("text", &scene.interface());
    o.SetSize({200, 40});
    o.SetLocalPosition({float(i % 4) * 180 - 270, float(i / 4) * 48 - 600});
    // No two texts are equal, so none can be served by another's finished layout.
    o.Add<Label>().text = "Wave " + std::to_string(i);
  }
}

// The app is never stepped, so each iteration prepares the same still scene.
void Prepare(benchmark::State& state) {
  App app;
  Fill();
  Nowhere nowhere;
  Painter painter(nowhere);
  for (auto _ : state) painter.Frame();
  state.counters["calls"] = painter.Calls();
}
// The same scene as in Prepare, but here the pixels are drawn too.
void Memory(benchmark::State& state) {
  App app;
  Fill();
  Snapshot snapshot(750, 1334);
  for (auto _ : state) snapshot.Take();
}
// Three hundred enemies on the march, drawn in memory: figures of seven parts each, or whole pictures.
void Crowd(benchmark::State& state) {
  App app;
  Object::New("camera").Add<Camera>();
  auto& store = App::State<Resources>();
  // Must be written before the loop below asks the store for it by name.
  store.Write("Whole", R"(+SpriteRenderer +Sequence animation=Move
  strips.0 name=Move time=0.12 loop=true sprites=[Grunt/Move1 Grunt/Move2 Grunt/Move3 Grunt/Move4]
)");
  for (int i = 0; i < 300; ++i) {
    Object& o = store.Get(state.range(0) ? "Whole" : "figure/Grunt").New();
    o.SetPosition(Vec2{float(i % 20) * 0.35f - 3.3f, 5 - float(i / 20) * 0.7f});
    // Both kinds are driven through Animated; only the name of the animation differs.
    o.FindBelow<Animated>()->Play(state.range(0) ? "Move" : "walk", true);
  }
  Snapshot snapshot(750, 1334);
  for (auto _ : state) {
    // Inside the timed loop, so moving the animations on counts as well as drawing them.
    app.Step(1 / 60.0);
    snapshot.Take();
  }
  state.counters["calls"] = snapshot.painter().Calls();
  // The figures have 2,100 parts in all, so staying within ten calls takes large batches.
  if (snapshot.painter().Calls() > 10) state.SkipWithError("a crowd needs too many draw calls");
}
// An effect whose size changes in every frame, as a blast that spreads.
void Growing(benchmark::State& state) {
  App app;
  Object::New("camera").Add<Camera>();
  Object& effect = Object::New("effect");
  effect.Add<Image>().sprite = {"effect/Glow"};
  Nowhere nowhere;
  Painter painter(nowhere);
  int frame = 0;
  for (auto _ : state) {
    // Grows by 1/120 a frame: 0.5 at first, 1 at frame 60 and about 5.5 at the last of the 600. No
    // size comes twice, so a painter that kept one picture per size would end with 600.
    effect.SetSize(Vec2{1, 1} * (0.5f + float(frame++) / 120));
    painter.Frame();
  }
  state.counters["pictures"] = double(painter.Kept());
  if (painter.Kept() > 10) state.SkipWithError("a growing effect needs too many pictures");
}
// The fixed count also bounds the size, which grows with every iteration.
BENCHMARK(Growing)->Iterations(600)->Unit(benchmark::kMillisecond);
BENCHMARK(Crowd)->ArgName("whole")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);
BENCHMARK(Prepare)->Unit(benchmark::kMillisecond);
BENCHMARK(Memory)->Unit(benchmark::kMillisecond);

}  // namespace
