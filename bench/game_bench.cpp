// The whole game, with drawing up to the graphics card.
//
//   ScreenOpening    every screen of an advanced player, from the request to its first frames, with nothing
//                    cached; at most 50 ms of one core. PER_SCREEN=1 prints them all.
//   HundredBattles   memory after the twentieth battle and after the last; under 400 MB, and no growth
#include <benchmark/benchmark.h>
#include <malloc.h>
#include <sys/resource.h>

#include "battle/battle.h"
#include "data/levels/level_entry.h"
#include "engine/render/painter.h"
#include "engine/render/screen.h"
#include "framework/build_settings.h"
#include "framework/constants.h"
#include "framework/open_ui.h"
#include "game/scripted_player.h"
#include "localserver/wallet.h"
#include "measure.h"
#include "nowhere.h"
#include "ui/framework/ui_display.h"

namespace {

constexpr int32_t kLevelsWon = 30;
constexpr double kMegabyte = 1 << 20;

// A rich player in the main scene.
struct DrawnGame : WholeGame {
  engine::Nowhere nowhere;
  std::optional<engine::Painter> painter;

  DrawnGame() {
    MakeRich(kLevelsWon);
    App::State<BuildSettings>().GM = App::State<BuildSettings>().SkipGuide = true;
    App::State<engine::Screen>().painter = &painter.emplace(nowhere);
    Until([this] { return InMainScene(); }, 30);
    Play(2);
  }
  ~DrawnGame() { App::State<engine::Screen>().painter = nullptr; }
};

void ScreenOpening(benchmark::State& state) {
  constexpr double kMostMs = 50;
  constexpr int kMostFrames = 30;
  DrawnGame game;
  std::multimap<double, std::string> times;
  for (auto _ : state)
    for (auto* screen = UISystemRegist::First(); screen; screen = screen->next) {
      Utils::UI::CloseAll();
      game.Play(0.2);
      // In play this one takes over the loading view's picture, which is drawn already.
      if (screen->name == "UIAccountLogin") {
        Utils::UI::OpenUI(screen->name);
        game.Play(0.2);
        Utils::UI::CloseAll();
      }
      const double time = Milliseconds([&] {
        Utils::UI::OpenUI(screen->name, screen->sample());
        for (int frame = 0; frame < kMostFrames && !Utils::UI::FindUI(screen->name); ++frame)
          App::Current().StepFrame();
        App::Current().StepFrame();  // lists fill
      });
      if (Utils::UI::IsOpen(screen->name)) times.emplace(time, screen->name);
    }
  std::string slow;
  for (const auto& [time, name] : times) {
    if (std::getenv("PER_SCREEN")) std::printf("%6.1f ms  %s\n", time, name.c_str());
    if (time > kMostMs) slow += " " + name + "=" + engine::ToText(time, 0);
  }
  state.counters["screens"] = double(times.size());
  state.counters["median_ms"] = std::next(times.begin(), std::ssize(times) / 2)->first;
  state.counters["worst_ms"] = times.rbegin()->first;
  if (!slow.empty() && TimesCount()) state.SkipWithError(("slow to open:" + slow).c_str());
}
BENCHMARK(ScreenOpening)->Iterations(1)->Unit(benchmark::kMillisecond);

double HeapMegabytes() {
  const auto heap = mallinfo2();
  return double(heap.uordblks + heap.hblkhd) / kMegabyte;
}

void HundredBattles(benchmark::State& state) {
  constexpr int kBattles = 100;
  constexpr double kMostMegabytes = 400, kMostGrowth = 5;
  constexpr int32_t kLevels[] = {1, 4, 7, 11, 16, 21, 26, 2, 13, 30};  // each battlefield
  DrawnGame game;
  ScriptedPlayer player(game);
  double warm = 0;
  for (auto _ : state)
    for (int battle = 0; battle < kBattles; ++battle) {
      if (battle == 2 * std::ssize(kLevels)) warm = HeapMegabytes();
      game.OnServer([](auto& call) { localserver::Grant(call, {{Const::EnergyID, 10}}, "Test"); });
      Spawn(Utils::Game::RequestEnterFight(kLevels[battle % std::size(kLevels)]));
      if (!game.Until([&] { return game.InBattle(); }, 30)) return state.SkipWithError("no battle starts");
      player.Fight();
      game.link->sent.clear();
      game.complaints.clear();
    }
  rusage usage;
  getrusage(RUSAGE_SELF, &usage);
  const double peak = double(usage.ru_maxrss) / 1024, growth = HeapMegabytes() - warm;
  state.counters["peak_mb"] = peak;
  state.counters["heap_mb"] = warm;
  state.counters["growth_mb"] = growth;
  if (peak > kMostMegabytes || growth > kMostGrowth)
    state.SkipWithError(
        ("peak " + engine::ToText(peak, 0) + " MB, growth " + engine::ToText(growth, 1) + " MB").c_str());
}
BENCHMARK(HundredBattles)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
