#pragma once
// What components, entities and screens share: updates for those that ask for them, timers and tweens. All of
// it belongs to one life of its holder: when that goes back to a pool, timers and tweens end, and its updates
// begin anew.
#include <vector>

#include "engine/async/tween.h"
#include "framework/objects/scheduler.h"

class Ticking {
 public:
  // Updates come only while the object is active. Components ask these once, when their updates begin;
  // entities and screens ask the first in every frame.
  virtual bool IsEnableUpdateEveryFrame() { return false; }
  virtual bool IsEnableUpdate1S() { return false; }
  virtual void OnUpdate1S(float /*seconds*/) {}
  virtual void OnUpdateEveryFrame(float /*seconds*/) {}

  // A timer on game time. Without the timer service nothing starts.
  SchedulerHandle SchedulerTrigger(float interval, SchedulerComponent::Call callback, uint32_t times,
                                   bool immediately = false);
  SchedulerHandle CallAfter(float seconds, std::function<void()> action);  // the same, once
  void UnschedulerTrigger(SchedulerHandle handle);
  void AutoKillTweener(engine::TweenHandle tween) { tweens_.push_back(tween); }  // killed, not completed
  void ClearTween();

 protected:
  ~Ticking() = default;
  enum class Polling { Once, EveryFrame };  // when IsEnableUpdateEveryFrame is called
  void BeginTicks(Object& object, Polling polling = Polling::Once);
  void EndTicks();  // timers and tweens, too

 private:
  struct NextLife : engine::EndObserver {  // of a pooled holder
    Ticking* holder = nullptr;
    Object* object = nullptr;
    Polling polling = Polling::Once;
    void OwnerEnded() override;
  };
  NextLife next_life_;
  Living timers_;  // their owner, whose lives end with the holder's
  std::vector<engine::TweenHandle> tweens_;
};
