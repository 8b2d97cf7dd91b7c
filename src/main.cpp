// The outermost loop: nothing else reads a clock or waits.
#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <ctime>
#include <filesystem>
#include <memory>
#include <optional>
#include <thread>

#include "app/game_constants.h"
#include "app/start_procedures.h"
#include "data/tutorial/guide_component.h"
#include "engine/core/content.h"
#include "engine/core/log_book.h"
#include "engine/core/scene.h"
#include "engine/host/data_folder_lock.h"
#include "engine/host/device.h"
#include "engine/host/frame_pacer.h"
#include "engine/host/options.h"
#include "engine/host/window.h"
#include "engine/render/screen.h"
#include "engine/render/snapshot.h"
#include "framework/build_settings.h"
#include "gameserver/network_link.h"
#include "localserver/network/development_server.h"
#include "localserver/server.h"
#include "platform/channel_settings.h"

using namespace engine;

namespace {

constexpr double kLongestStart = 10;  // game seconds; a start takes about three

struct Progress {
  bool reached_game = false;
};

// Runs without a window or a network always begin at the same moment, so that one seed always gives the same
// run.
Launch Begin(const Options& options) {
  Launch launch;
  launch.data = options.data;
  if (!options.headless || options.serve || !options.server.empty()) {
    const auto now = std::chrono::system_clock::now();
    launch.unix_ms = std::chrono::duration_cast<std::chrono::milliseconds>(now.time_since_epoch()).count();
    const time_t seconds = std::chrono::system_clock::to_time_t(now);
    launch.utc_offset = int32_t(std::localtime(&seconds)->tm_gmtoff);
    // Not the time itself: the embedded server mixes the seed with the time, and the two would cancel out.
    launch.seed = Random{uint64_t(launch.unix_ms)}.Next();
  }
  launch.seed = options.seed.value_or(launch.seed);
  return launch;
}

// Plays without following the clock. Frames are only drawn now and then: enough to watch, and to find faults.
void Hurry(App& app, const Options& options, Window* window, std::optional<Snapshot>& frames) {
  const double start = MachineSeconds();
  double shown = 0;
  int64_t played = 0;  // frames
  const auto& device = App::State<Device>();
  while (app.clock().real < *options.seconds - 1e-6 && app.wish == App::Wish::Play) {
    const double now = MachineSeconds();
    const bool show = window && now > shown + 0.03;
    if (window) {
      window->Read();
      window->Draw(show);
    }
    app.StepFrame();
    if (IsInScene()) App::State<Progress>().reached_game = true;
    if (show) {
      window->Show();
      shown = now;
    }
    if (frames && played++ % device.frame_rate == 0) frames->Take();
    // A server on the network keeps real time, and the time limits of its calls would pass in an instant.
    if (!options.server.empty())
      std::this_thread::sleep_for(std::chrono::duration<double>(start + app.clock().real - MachineSeconds()));
  }
}

void Live(App& app, Window& window) {
  auto& device = App::State<Device>();
  device.stopwatch = MachineSeconds;
  FramePacer pacer;
  for (double last = MachineSeconds(); app.wish == App::Wish::Play;) {
    window.Read();
    const double now = MachineSeconds(), passed = now - last;
    last = now;
    if (device.InBackground()) {
      app.PassBy(passed);
      window.Rest(0.2);
      continue;
    }
    const auto due = pacer.Advance(passed, device.FrameSeconds());
    app.PassBy(due.skipped);
    for (int left = due.frames; left > 0 && app.wish == App::Wish::Play; --left) {
      window.Draw(left == 1);
      app.StepFrame();
    }
    if (due.frames > 0) window.Show();
    const double idle = now + pacer.SecondsToNext(device.FrameSeconds()) - MachineSeconds();
    if (due.frames == 0 || idle > 0.001) window.Rest(idle);
  }
}

// A short run may end during the start. That is a failure only if something went wrong.
bool StartFailed(const App& app) {
  if (App::State<Progress>().reached_game) return false;
  return app.clock().real > kLongestStart - 0.1 || App::State<LogBook>().errors > 0;
}

// Returns true when the game is to start again.
bool Play(Options& options, const BuildSettings& build, const ChannelSettings& channel, Window* window) {
  App app(Begin(options));
  App::State<BuildSettings>() = build;
  App::State<ChannelSettings>() = channel;
  std::optional<Snapshot> frames;
  if (window) {
    window->Enter();
    UseThisMachine();
  } else {
    frames.emplace(options.width, options.height);
  }
  RemoveHalfWritten();
  App::State<ServerHosts>().ServiceUrl = options.server;
  if (options.server.empty())
    localserver::Install();
  else
    gameserver::UseNetworkLinks();
  Global<GuideComponent>().SwitchOn();
  StartGame();

  if (options.seconds) {
    Hurry(app, options, window, frames);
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
  App::State<Scene>().Broadcast(&Component::OnQuit);
  if (app.wish == App::Wish::Restart) return true;
  if (options.headless && StartFailed(app)) throw std::runtime_error("The game did not get past its start.");
  return false;
}

}  // namespace

int main(int count, char** arguments) {
  Options options;
  BuildSettings build;
  ChannelSettings channel;
  try {
    options = ReadOptions({arguments + 1, arguments + count});
    ApplySettings(options, {{TypeOf<BuildSettings>(), &build}, {TypeOf<ChannelSettings>(), &channel}});
  } catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    return 2;
  }
  if (options.help) {
    std::fputs(OptionsHelp().c_str(), stdout);
    return 0;
  }
  try {
    if (options.data.empty() && !options.headless)
      options.data = std::filesystem::path(ContentPath("../data")).lexically_normal();
    std::optional<DataFolderLock> lock;
    if (!options.data.empty()) lock.emplace(options.data);
    if (options.serve) localserver::RunDevelopmentServer(Begin(options), build, *options.serve);
    std::unique_ptr<Window> window;
    if (!options.headless)
      window = std::make_unique<Window>("Wall Defence", options.width, options.height, !options.seconds,
                                        options.imitated_card);
    while (Play(options, build, channel, window.get())) {
    }
  } catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    return 1;
  }
  return 0;
}
