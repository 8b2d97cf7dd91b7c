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

struct TweenWay {
  Ease ease = Ease::OutQuad;
  float delay = 0;
  int times = 1;  // -1: for ever
  bool back_and_forth = false;
  bool real_time = false;
};

// A running tween; a copy names the same one. Ended ones ignore everything.
class TweenHandle {
 public:
  void Kill();      // the value stays where it is; Done is not called
  void Complete();  // jumps to the end; Done is called
  bool Running() const;
  TweenHandle& Done(std::function<void()> call);
  Task<> Wait() const;  // until it has ended, however it did

 private:
  friend class Tweens;
  uint64_t id_ = 0;
};

TweenHandle Tween(Owner owner, float from, float to, float seconds, std::function<void(float)> set,
                  TweenWay way = {});
TweenHandle TweenMove(Object& o, Vec2 to, float seconds, TweenWay way = {});  // local place
TweenHandle TweenMoveWorld(Object& o, Vec2 to, float seconds, TweenWay way = {});
TweenHandle TweenScale(Object& o, Vec2 to, float seconds, TweenWay way = {});
TweenHandle TweenAngle(Object& o, float degrees, float seconds,
                       TweenWay way = {});  // local, may turn full rounds
TweenHandle TweenFade(Object& o, float alpha, float seconds, TweenWay way = {});
void KillTweens(const Living& owner);  // all that belong to it

}  // namespace engine
