#pragma once
// Bases of the game's components: ComponentBase for widgets and scene helpers, GameComponent for battle
// objects and parts of screens. Timers and tweens that they start end with them.
#include <vector>

#include "engine/async/tween.h"
#include "framework/scheduler.h"

// Timers on game time that end together. Without the timer service nothing starts.
class CallbackQueue {
 public:
  SchedulerHandle Add(float interval, SchedulerComponent::Call callback, uint32_t times,
                      bool immediately = false);
  void Remove(SchedulerHandle handle);
  void RemoveAll() { owner_.EndLife(); }

 private:
  Living owner_;
};

class ComponentBase : public Component {
 public:
  virtual void CpnAwake() {}
  virtual void CpnStart() {}
  virtual void CpnEnable() {}
  virtual void CpnDisable() {}
  virtual void CpnDestroy() {}
  virtual std::string GetName() { return object().name; }
  // Asked once, when the component is created: whether it wants these updates, which come only while it is
  // active.
  virtual bool IsEnableUpdateEveryFrame() { return false; }
  virtual bool IsEnableUpdate1S() { return false; }
  virtual void OnUpdate1S(float) {}
  virtual void OnUpdateEveryFrame(float) {}

  // A timer on game time that ends with this component.
  SchedulerHandle SchedulerTrigger(float interval, SchedulerComponent::Call callback, uint32_t times,
                                   bool immediately = false) {
    return queue_.Add(interval, std::move(callback), times, immediately);
  }
  void UnschedulerTrigger(SchedulerHandle handle) { queue_.Remove(handle); }
  void AutoKillTweener(engine::TweenHandle tween) { tweens_.push_back(tween); }  // killed, not completed
  void ClearTween();

 private:
  void OnCreate() override;
  void OnStart() override { CpnStart(); }
  void OnEnable() override { CpnEnable(); }
  void OnDisable() override { CpnDisable(); }
  void OnDestroy() override;

  CallbackQueue queue_;
  std::vector<engine::TweenHandle> tweens_;
  DESCRIBE()
};

class GameComponent : public ComponentBase {
 public:
  float ClickTime = 0;  // game time of the last click that was taken
  bool CanClickFunc(float delayTime) const { return ClickTime == 0 || Now().game > ClickTime + delayTime; }
  virtual void Show() { object().SetActive(true); }
  virtual void Hide() { object().SetActive(false); }

 private:
  void OnDisable() override;
  DESCRIBE()
};
