#pragma once
// One run of the game: its state, its clock, its step. Tests make as many as they like, one after another.
#include <functional>
#include <string>
#include <vector>

#include "engine/core/living.h"

namespace engine {

// A set of objects of different classes, one of each, made when first asked for, dropped last-made first.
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
  bool Has() const {  // without making it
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
  std::vector<void*> made_;  // by class
  std::vector<Box> order_;   // as they were finished
  std::vector<size_t> making_;
  bool closed_ = false;
};

// The same numbers on every machine (splitmix64).
struct Random {
  uint64_t state;
  uint64_t Next();
  int32_t Below(int32_t n);                 // 0 to n - 1; 0 when n is not above 0
  int32_t Range(int32_t from, int32_t to);  // both included
  float Range(float from, float to);        // both included
  bool Chance(float share) { return Range(0.0f, 1.0f) < share; }
};

// All times of one step; they do not change within it.
struct Clock {
  double game = 0, real = 0;  // seconds since the start; game time follows the speed and stands in a pause
  float step = 0, real_step = 0;  // what this step added to them
  int64_t frame = 0;              // 1 in the first step
  int64_t unix_ms = 0;            // the device's clock
  int32_t utc_offset = 0;         // its time zone, in seconds
  double physics = 0;             // game time that physics steps have covered
  static constexpr float kPhysicsStep = 0.02f;
};

// Game time stands still while one of these lives: a pop-up over a battle holds one as a member.
struct Pause : Link {
  Pause();
};

struct Launch {
  uint64_t seed = 1;
  int64_t unix_ms = 1'767'225'600'000;  // when the run begins
  int32_t utc_offset = 0;
  std::string data;  // folder for saves and settings; empty: nothing is kept
};

class App {
 public:
  explicit App(Launch launch = {});
  ~App();
  static App& Current();
  static bool Running();

  // State of this run, made when first asked for.
  template <class T>
  static T& State() {
    return Current().state_.Get<T>();
  }
  template <class T>
  static bool Has() {
    return Running() && Current().state_.Has<T>();
  }

  // Plays on by so many seconds of real time. The order of what happens stands in app.cpp.
  void Step(double seconds);
  // The device's clock went on while nobody played: the app was in the background.
  void PassBy(double seconds) { passed_by_ += seconds; }
  const Clock& clock() const { return clock_; }

  float speed = 1;   // of game time, pauses aside
  void ResumeAll();  // drops every pause, whoever holds it
  bool Paused() const { return !pauses_.Alone(); }

  Random fight, show;  // for what is fought, for what is only shown
  const Launch launch;

  enum class Wish { Play, Quit, Restart } wish = Wish::Play;  // the outermost loop obeys after the step

  // Calls back at the beginning of a later step, if the owner is still there.
  static void Later(Owner owner, std::function<void()> call);
  Owner Whole() const { return life_; }

 private:
  friend void Bury(Living*);
  friend struct Pause;
  void Arrivals();
  void Burials();
  Living life_;
  Clock clock_;
  double passed_by_ = 0;
  Link pauses_;
  std::vector<std::pair<Owner, std::function<void()>>> arrivals_, arriving_;
  std::vector<Living*> graves_;
  Features state_{"App"};
  bool ending_ = false;
};

inline const Clock& Now() { return App::Current().clock(); }

void LogInfo(const std::string& text);
void LogWarning(const std::string& text);
void LogError(const std::string& text);
void LogCurrentException(const std::string& where);  // in a catch block; with the stack of the throw

// Thrown where a task was awaited whose owner has ended. No failure, so no std::exception: `catch` blocks
// that tell the player about failures stay out of it, and nobody logs it.
struct Ended {};

// Calls into code that may throw; the caller goes on.
template <class F>
void Guard(const char* where, F&& call) {
  try {
    call();
  } catch (...) {
    LogCurrentException(where);
  }
}

}  // namespace engine
