#pragma once
// One run of the game: its singletons, its clock and its main step. Tests create one App after another.
#include <functional>
#include <string>
#include <vector>

#include "engine/core/living.h"

namespace engine {

// Holds one instance of each class, created on first use and destroyed in reverse order. A class's Start(),
// if it has one, is called after construction.
class Features {
 public:
  explicit Features(const char* home) : home_(home) {}
  ~Features() { Clear(); }
  Features(const Features&) = delete;

  template <class T>
  T& Get() {
    const size_t index = IndexOf<T>();
    if (index < made_.size() && made_[index]) return *static_cast<T*>(made_[index]);
    return *static_cast<T*>(Make(index, typeid(T), [] {
      T* t = new T;
      Box box{t, nullptr, [](void* p) { delete static_cast<T*>(p); }};
      if constexpr (std::is_base_of_v<Living, T>) box.living = t;
      if constexpr (requires { t->Start(); }) box.start = [](void* p) { static_cast<T*>(p)->Start(); };
      return box;
    }));
  }
  template <class T>
  bool Has() const {  // does not create it
    const size_t index = IndexOf<T>();
    return index < made_.size() && made_[index];
  }
  void Clear();
  template <class F>
  void EachLiving(F f) {
    for (size_t i = 0; i < order_.size(); ++i)
      if (order_[i].living) f(*order_[i].living);
  }

 private:
  struct Box {
    void* object;
    Living* living;
    void (*drop)(void*);
    void (*start)(void*) = nullptr;
    size_t index = 0;
  };
  template <class T>
  static size_t IndexOf() {
    static const size_t index = NextIndex();
    return index;
  }
  static size_t NextIndex();
  void* Make(size_t index, const std::type_info& type, Box (*make)());

  const char* home_;
  std::vector<void*> made_;  // indexed by class
  std::vector<Box> order_;   // in the order of construction
  std::vector<size_t> making_;
  bool closed_ = false;
};

// Deterministic random numbers, the same on every machine (splitmix64).
struct Random {
  uint64_t state;
  uint64_t Next();
  int32_t Below(int32_t n);                 // 0 to n - 1; 0 when n <= 0
  int32_t Range(int32_t from, int32_t to);  // both included
  float Range(float from, float to);        // both included
  bool Chance(float probability) { return Range(0.0f, 1.0f) < probability; }
};

// The time of the current step; constant during it.
struct Clock {
  double game = 0,
         real = 0;  // seconds since the start; game time is scaled by the speed and stops in a pause
  float step = 0, real_step = 0;  // delta time of this step, scaled and unscaled
  int64_t frame = 0;              // 1 in the first step
  int64_t unix_ms = 0;            // the device's clock
  int32_t utc_offset = 0;         // its time zone, in seconds
  double physics = 0;             // game time that physics steps have covered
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
  Features state_{"App"};
  bool ending_ = false;
};

inline const Clock& Now() { return App::Current().clock(); }

void LogInfo(const std::string& text);
void LogWarning(const std::string& text);
void LogError(const std::string& text);
void LogCurrentException(const std::string& where);  // in a catch block; with the stack of the throw

// Thrown when an awaited task is cancelled because its owner ended. It is no failure and no std::exception,
// so `catch` blocks that report failures miss it, and it is not logged.
struct Ended {};

// Runs `call`, and logs any exception instead of passing it on.
template <class F>
void Guard(const char* where, F&& call) {
  try {
    call();
  } catch (...) {
    LogCurrentException(where);
  }
}

}  // namespace engine
