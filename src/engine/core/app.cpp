/*
 * Creates, steps and ends one run of the game. StepFrame splits a frame's time into steps; Step
 * advances the clock and then runs the phases in a fixed order, from input and deferred calls
 * through physics, updates, tasks and tweens to deletion and drawing. What is handed to
 * EndAndDeleteLater ends at once but stays in memory until DeleteEnded, so pointers to it hold for
 * the rest of the phases before that.
 */
#include "engine/core/app.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/async/task.h"
#include "engine/async/tween.h"
#include "engine/core/log_book.h"
#include "engine/core/object.h"
#include "engine/core/scene.h"
#include "engine/host/device.h"
#include "engine/host/input.h"
#include "engine/net/http.h"
#include "engine/physics/physics.h"
#include "engine/render/screen.h"
#include "engine/services/procedures.h"
#include "engine/services/settings.h"
#include "engine/services/sounds.h"
#include "engine/ui/pointer.h"

namespace engine {

static App* current = nullptr;

Pause::Pause() { Join(App::Current().pauses_); }
void App::ResumeAll() {
  while (!pauses_.Alone()) pauses_.next->Leave();
}

// Members are set up in the order of their declaration, so both random streams read the seed
// before `launch` takes over `l`.
App::App(Launch l) : fight{l.seed}, show{~l.seed}, launch(std::move(l)) {
  if (current) throw std::logic_error("two apps at once");
  current = this;
  clock_.unix_ms = launch.unix_ms;
  clock_.utc_offset = launch.utc_offset;
  // Created first, so destroyed last: other state logs, and cancels its waiting tasks, while it is destroyed.
  State<LogBook>();
  State<Tasks>();
}
App::~App() {
  if (Has<Procedures>()) State<Procedures>().End();
  Guard("end", [] { State<Scene>().DestroyAll(); });
  // Saved after the scene is gone, so that what its objects change while they are destroyed is
  // stored too.
  if (Has<Settings>()) State<Settings>().Save();
  if (Has<Secrets>()) State<Secrets>().Save();
  life_.End();  // tasks without another owner
  DeleteEnded();
  // From here on, EndAndDeleteLater deletes directly, since nobody empties the list any more.
  ending_ = true;
  state_.Clear();
  deferred_.clear();
  // Reset only now, because the singletons may still ask for Current() while they are destroyed.
  current = nullptr;
}
App& App::Current() {
  if (!current) throw Missing("App");
  return *current;
}
bool App::Running() { return current; }

void App::Later(Owner owner, std::function<void()> call) {
  Current().deferred_.emplace_back(std::move(owner), std::move(call));
}
void App::RunDeferred() {
  running_deferred_.swap(deferred_);  // what they ask for comes a step later
  for (auto& [owner, call] : running_deferred_)
    if (owner) Guard("arrival", call);
  running_deferred_.clear();
}
void EndAndDeleteLater(Living* dead) {
  dead->End();
  if (current && !current->ending_)
    current->ended_.push_back(dead);
  else
    delete dead;
}
void App::DeleteEnded() {
  // A destructor can end further ones, which land in the fresh list; this repeats until a round
  // adds none.
  while (!ended_.empty()) {
    auto now = std::exchange(ended_, {});
    for (Living* l : now) delete l;
  }
}

// At double speed a frame is two steps. What happens at most once a step thus happens as often as at normal
// speed, and nothing moves farther at once.
void App::StepFrame() {
  constexpr double kLongestStep = 1.0 / 45, kRounding = 1e-6;  // in game time
  const double seconds = State<Device>().FrameSeconds();
  const double game_seconds = Paused() ? 0 : seconds * speed;
  // At 30 frames a second and double speed, 1/15 s makes 3 steps; kRounding keeps a hair above 3
  // from making it 4.
  const int steps = std::max(1, int(std::ceil(game_seconds / kLongestStep - kRounding)));
  Screen& screen = State<Screen>();
  const bool draws = screen.draws;
  for (int left = steps; left > 0 && (left == steps || wish == Wish::Play); --left) {
    // Only the last step of a frame draws. When a wish ends the loop earlier, the frame is not
    // drawn.
    screen.draws = draws && left == 1;
    Step(seconds / steps);
  }
  screen.draws = draws;
}

void App::Step(double seconds) {
  clock_.real_step = float(seconds);
  clock_.step = Paused() ? 0 : float(seconds * speed);
  clock_.real += seconds;
  clock_.game += clock_.step;
  // Reckoned from the launch each time, so that lost fractions of a millisecond do not add up.
  clock_.unix_ms = launch.unix_ms + int64_t((clock_.real + passed_by_) * 1000);
  ++clock_.frame;

  auto& scene = State<Scene>();
  auto& tasks = State<Tasks>();
  auto& physics = State<Physics>();
  State<Input>().Begin();
  tasks.Begin();
  if (Has<Http>()) State<Http>().Step();
  RunDeferred();
  State<Pointers>().Step();
  // Physics catches up with game time in fixed steps: with steps of 1/60 s, the first runs none
  // and the second, at 0.033 s, runs one. The 1e-9 forgives rounding.
  while (clock_.physics + Clock::kPhysicsStep <= clock_.game + 1e-9) {
    clock_.physics += Clock::kPhysicsStep;
    tasks.RunAll(tasks.at_physics);
    scene.PhysicsStep();
    physics.Step();
  }
  if (Has<Procedures>()) State<Procedures>().Update();
  scene.Update();
  tasks.Run(clock_.game, clock_.real);
  RunTweens();
  scene.LateUpdate();
  tasks.RunAll(tasks.at_end);
  if (Has<Sounds>()) State<Sounds>().Step();
  scene.Destruction();
  physics.SendPendingExits();
  DeleteEnded();
  State<Screen>().Draw();
}

}  // namespace engine
