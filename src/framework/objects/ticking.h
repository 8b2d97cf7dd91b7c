#pragma once
// What components, entities and screens share: updates for those that ask for them, and timers and tweens
// that end with their holder.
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

  // A timer on game time that ends with this holder, or when that goes back to its pool. Without the timer
  // service nothing starts.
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
  // Hears when a pooled holder begins another life: what it has started ends, its updates go on.
  struct NextLife : engine::EndObserver {
    Ticking* holder = nullptr;
    Object* object = nullptr;
    void OwnerEnded() override;
  };
  void BeginLifeTicks(Object& object);
  void EndLifeTicks();

  NextLife next_life_;
  Polling polling_ = Polling::Once;
  Living owner_;  // of timers, which end with a life
  Living shown_;  // of an entity's frame update, which keeps its place in the order from life to life
  std::vector<engine::TweenHandle> tweens_;
};
