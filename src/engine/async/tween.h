#pragma once
// Values that change over time: Tween(owner, 0, 1, 0.5, [this](float v) { … }). They end with their owner.
#include <functional>

#include "engine/async/task.h"
#include "engine/core/describe.h"
#include "engine/core/object.h"

namespace engine {

ENUM(Ease, OutQuad, Linear, InQuad, InOutQuad, OutCubic, InOutSine, OutCirc, InBack, OutBack, OutBounce,
     OutElastic);
float Eased(Ease ease, float t);  // 0 to 1

struct TweenOptions {
  Ease ease = Ease::OutQuad;
  float delay = 0;
  int times = 1;  // -1: for ever
  bool back_and_forth = false;
  bool real_time = false;
  std::string key = "";  // starting another with the same owner and key ends the first
};

// A running tween; a copy names the same one. Ended ones ignore everything.
class TweenHandle {
 public:
  void Kill();      // the value stays where it is; Done is not called
  void Complete();  // jumps to the end; Done is called
  void Pause(bool on = true);
  bool Running() const;  // also while it pauses
  TweenHandle& Done(std::function<void()> call);
  Task<> Wait() const;  // until it has ended, however it did

 private:
  friend class Tweens;
  uint64_t id_ = 0;
};

// All begin in the next step, from where the object stands then. The owner's present life owns them.
TweenHandle Tween(Owner owner, float from, float to, float seconds, std::function<void(float)> set,
                  TweenOptions options = {});
TweenHandle TweenMove(Object& o, Vec2 to, float seconds, TweenOptions options = {});  // local place
TweenHandle TweenMoveWorld(Object& o, Vec2 to, float seconds, TweenOptions options = {});
// Local; a smooth line through all points at even speed.
TweenHandle TweenPath(Object& o, std::vector<Vec2> points, float seconds, TweenOptions options = {});
TweenHandle TweenScale(Object& o, Vec2 to, float seconds, TweenOptions options = {});
// Local; may turn full rounds.
TweenHandle TweenAngle(Object& o, float degrees, float seconds, TweenOptions options = {});
TweenHandle TweenFade(Object& o, float alpha, float seconds, TweenOptions options = {});

// Away and back again, `swings` times and less each time; `elastic` is how far it swings to the other side.
struct Punch {
  int swings = 10;
  float elastic = 1;
};
TweenHandle TweenPunch(Object& o, Vec2 by, float seconds, Punch punch = {},
                       TweenOptions options = {});  // the place
TweenHandle TweenPunchScale(Object& o, Vec2 by, float seconds, Punch punch = {}, TweenOptions options = {});
// To random sides, so many times a second, fading out.
TweenHandle TweenShake(Object& o, Vec2 strength, float seconds, int vibrato = 10, TweenOptions options = {});
TweenHandle TweenShakeScale(Object& o, Vec2 strength, float seconds, int vibrato = 10,
                            TweenOptions options = {});

void KillTweens(const Living& owner);  // all that belong to it

// Tweens one after another or together:
// TweenSequence(owner).Then(TweenMove(…)).With(TweenScale(…)).whole.Done(…). It takes over the tweens that it
// is given, begins in the next step, and can repeat as a whole.
class TweenSequence {
 public:
  explicit TweenSequence(Owner owner, TweenOptions options = {});
  TweenSequence& Then(TweenHandle tween);  // after all so far
  // Beginning with the one before; of two for one value the last counts.
  TweenSequence& With(TweenHandle tween);
  TweenSequence& Wait(float seconds);
  TweenSequence& Call(std::function<void()> call);
  TweenHandle whole;  // its Done comes after all

 private:
  struct Row;
  TweenSequence& Enter(double begin, TweenHandle tween);
  std::shared_ptr<Row> row_;
};

void RunTweens();  // the engine's, once a step

}  // namespace engine
