/*
 * Keeps the loading flag and the time of the last cleanup in one shared state; IsLoading returns a
 * reference, so callers can set the flag too.
 */
#include "util/loading.h"

#include "engine/assets/resources.h"

using engine::App;

namespace {

struct Loading {
  bool running = false;
  double cleaned = 0;  // game time
};

}  // namespace

bool& Utils::IsLoading() { return App::State<Loading>().running; }

void Utils::TryGC() {
  constexpr double kPause = 20;
  double& cleaned = App::State<Loading>().cleaned;
  // Since cleaned starts at 0, calls before 20 seconds of game time do nothing.
  if (engine::Now().game < cleaned + kPause) return;
  cleaned = engine::Now().game;
  App::State<engine::Resources>().DropUnused();
}
