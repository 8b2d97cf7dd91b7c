// The outermost loop: nothing else reads a clock or waits.
#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <ctime>
#include <memory>
#include <optional>

#include "app/start_procedures.h"
#include "engine/core/content.h"
#include "engine/host/device.h"
#include "engine/host/options.h"
#include "engine/host/window.h"
#include "engine/render/screen.h"
#include "engine/render/snapshot.h"
#include "engine/services/sounds.h"
#include "localserver/server.h"

using namespace engine;

namespace {

constexpr double kStep = 0.02;  // of runs that do not follow the clock

double Seconds() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// Runs without a window always begin at the same moment, so that one seed always gives the same run.
Launch Begin(const Options& options) {
  Launch launch;
  launch.data = options.data.empty() ? ContentPath("../data") : options.data;
  if (!options.headless) {
    const auto now = std::chrono::system_clock::now();
    launch.unix_ms = std::chrono::duration_cast<std::chrono::milliseconds>(now.time_since_epoch()).count();
    const time_t seconds = std::chrono::system_clock::to_time_t(now);
    launch.utc_offset = int32_t(std::localtime(&seconds)->tm_gmtoff);
    launch.seed = uint64_t(launch.unix_ms);
  }
  launch.seed = options.seed.value_or(launch.seed);
  return launch;
}

// Plays without following the clock. Frames are only drawn now and then: enough to watch, and to find faults.
void Hurry(App& app, double seconds, Window* window, std::optional<Snapshot>& frames) {
  double shown = 0;
  const auto steps = int64_t(std::ceil(seconds / kStep - 1e-6));
  for (int64_t i = 0; i < steps && app.wish == App::Wish::Play; ++i) {
    const double now = Seconds();
    const bool show = window && now > shown + 0.03;
    if (window) window->Read(), window->Draw(show);
    app.Step(kStep);
    if (show) window->Show(), shown = now;
    if (frames && i % 50 == 0) frames->Take();
  }
}

void Live(App& app, Window& window) {
  App::State<Device>().stopwatch = Seconds;
  for (double last = Seconds(); app.wish == App::Wish::Play;) {
    window.Read();
    const double now = Seconds(), passed = now - last;
    last = now;
    if (window.Away()) {
      app.PassBy(passed);
      window.Rest(0.2);
      continue;
    }
    const double step = std::min(passed, 0.1);  // after a hitch the game goes on where it was
    app.PassBy(passed - step);
    app.Step(step);
    window.Show();
    // Some displays only claim to make us wait.
    const int frame_rate = App::State<Device>().frame_rate;
    const double least = window.Paces() && frame_rate >= 60 ? 1.0 / 150 : 1.0 / frame_rate;
    const double left = now + least - Seconds();
    if (left > 0.001) window.Rest(left);
  }
}

// True when the game is to start again.
bool Play(Options& options, Window* window) {
  App app(Begin(options));
  std::optional<Snapshot> frames;
  if (window) {
    window->Enter();
    UseThisMachine();
    if (!options.seconds) App::State<Sounds>().speaker = OpenSpeaker();
  } else {
    frames.emplace(options.width, options.height);
  }
  RemoveHalfWritten();
  localserver::Install();
  StartGame();

  if (options.seconds) {
    Hurry(app, *options.seconds, window, frames);
    *options.seconds -= app.clock().real;
  } else {
    Live(app, *window);
  }
  if (window) window->Leave();
  if (!options.shot.empty()) {
    if (!frames) {  // the window may have another size: what is laid out follows in a step
      frames.emplace(options.width, options.height);
      app.Step(0);
    }
    frames->Save(options.shot);
  }
  App::State<Scene>().Tell(&Component::OnQuit);
  return app.wish == App::Wish::Restart;
}

}  // namespace

int main(int count, char** arguments) {
  Options options;
  try {
    options = ReadOptions({arguments + 1, arguments + count});
  } catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    return 2;
  }
  if (options.help) {
    std::fputs(OptionsHelp().c_str(), stdout);
    return 0;
  }
  try {
    std::unique_ptr<Window> window;
    if (!options.headless)
      window = std::make_unique<Window>("Wall Defence", options.width, options.height, !options.seconds);
    while (Play(options, window.get())) {
    }
  } catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    return 1;
  }
  return 0;
}
