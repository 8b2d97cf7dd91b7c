#pragma once
// One run of the game: its singletons, its clock and its main step. Tests create one App after another.
#include <functional>
#include <string>
#include <vector>

#include "engine/core/living.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/singletons.h"

namespace engine {

// The time of the current step; constant during it.
struct Clock {
  // Seconds since the start, and those that this step lasts. Game time runs at App::speed and stops in a
  // pause.
  double game = 0, real = 0;
  float step = 0, real_step = 0;
  int64_t frame = 0;       // 1 in the first step
  int64_t unix_ms = 0;     // the device's clock
  int32_t utc_offset = 0;  // its time zone, in seconds
  double physics = 0;      // game time that physics steps have covered
  static constexpr float kPhysicsStep = 0.02f;
};

// Pauses game time for as long as it exists. A pop-up over a battle holds one as a member.
struct Pause : Link {
  Pause();
};

struct Launch {
  uint64_t seed = 1;
  int64_t unix_ms = 1'767'225'600'000;  // when the run begins
  int32_t utc_offset = 0;
  std::string data;  // folder for saves and settings; with "" nothing is stored
};

class App {
 public:
  explicit App(Launch launch = {});
  ~App();
  static App& Current();
  static bool Running();

  // The singleton of a class for this run, created on first use.
  template <class T>
  static T& State() {
    return Current().state_.Get<T>();
  }
  template <class T>
  static bool Has() {
    return Running() && Current().state_.Has<T>();
  }

  // Advances the game by one frame at its frame rate. The main loop calls nothing else, so rules that count
  // frames play alike on every display.
  void StepFrame();
  // Advances by one step of any length in real time. The order of its phases is in app.cpp.
  void Step(double seconds);
  // Advances only the device's clock, as when the app was in the background.
  void PassBy(double seconds) { passed_by_ += seconds; }
  const Clock& clock() const { return clock_; }

  float speed = 1;   // time scale of game time
  void ResumeAll();  // cancels every Pause
  bool Paused() const { return !pauses_.Alone(); }

  Random fight, show;  // one stream for game rules, one for visuals only
  const Launch launch;

  enum class Wish { Play, Quit, Restart } wish = Wish::Play;  // read by the main loop after the step

  // Defers a callback to the start of the next step; skipped if the owner has ended by then.
  static void Later(Owner owner, std::function<void()> call);
  Owner Lifetime() const { return life_; }  // an owner that lasts for the whole run

 private:
  friend void EndAndDeleteLater(Living*);
  friend struct Pause;
  void RunDeferred();
  void DeleteEnded();
  Living life_;
  Clock clock_;
  double passed_by_ = 0;
  Link pauses_;
  std::vector<std::pair<Owner, std::function<void()>>> deferred_, running_deferred_;
  std::vector<Living*> ended_;
  Singletons state_{"App"};
  bool ending_ = false;
};

inline const Clock& Now() { return App::Current().clock(); }

}  // namespace engine
