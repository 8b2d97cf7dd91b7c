#pragma once
// Tweens animate a value over time: Tween(owner, 0, 1, 0.5, [this](float v) { … }). They are killed when
// their owner ends.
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
  std::string key = "";  // starting another with the same owner and key kills the first
};

// Handle of a running tween; copies refer to the same one. Calls on a finished tween do nothing.
class TweenHandle {
 public:
  void Kill();      // the value stays where it is; Done is not called
  void Complete();  // jumps to the end; Done is called
  void Pause(bool on = true);
  bool Running() const;  // also while paused
  TweenHandle& Done(std::function<void()> call);
  Task<> Wait() const;  // until it is complete or killed

 private:
  friend class Tweens;
  uint64_t id_ = 0;
};

// All tweens start in the next step, from the value at that time, and belong to the owner's current life.
TweenHandle Tween(Owner owner, float from, float to, float seconds, std::function<void(float)> set,
                  TweenOptions options = {});
TweenHandle TweenMove(Object& o, Vec2 to, float seconds, TweenOptions options = {});  // local position
TweenHandle TweenMoveWorld(Object& o, Vec2 to, float seconds, TweenOptions options = {});
// Local; a spline through all points at constant speed.
TweenHandle TweenPath(Object& o, std::vector<Vec2> points, float seconds, TweenOptions options = {});
TweenHandle TweenScale(Object& o, Vec2 to, float seconds, TweenOptions options = {});
// Local; may exceed a full turn.
TweenHandle TweenAngle(Object& o, float degrees, float seconds, TweenOptions options = {});
TweenHandle TweenFade(Object& o, float alpha, float seconds, TweenOptions options = {});

// Jitters around its local position in random directions, `vibrato` times a second, fading out.
TweenHandle TweenShake(Object& o, Vec2 strength, float seconds, int vibrato = 10, TweenOptions options = {});

void KillTweens(const Living& owner);  // all that belong to it

// Tweens one after another or together:
// TweenSequence(owner).Then(TweenMove(…)).With(TweenScale(…)).whole.Done(…). It takes over the tweens that it
// is given, begins in the next step, and can repeat as a whole.
class TweenSequence {
 public:
  explicit TweenSequence(Owner owner, TweenOptions options = {});
  TweenSequence& Then(TweenHandle tween);  // after all so far
  // In parallel with the previous one; if both set one value, the later wins.
  TweenSequence& With(TweenHandle tween);
  TweenSequence& Wait(float seconds);
  TweenSequence& Call(std::function<void()> call);
  TweenHandle whole;  // its Done comes after all

 private:
  struct State;
  TweenSequence& Enter(double begin, TweenHandle tween);
  std::shared_ptr<State> state_;
};

void RunTweens();  // called by the engine once a step

}  // namespace engine
