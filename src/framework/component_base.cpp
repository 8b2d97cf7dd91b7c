/*
 * Ties timers and tweens to the life of a component. Timers go to the shared scheduler under the
 * life of the queue's owner_, so ending that life ends them together, while tweens are listed and
 * killed one by one. OnCreate registers the periodic updates before CpnAwake, and OnDestroy drops
 * timers and tweens before CpnDestroy.
 */
#include "framework/component_base.h"

SchedulerHandle CallbackQueue::Add(float interval, SchedulerComponent::Call callback, uint32_t times,
                                   bool immediately) {
  auto scheduler = ClientEntry::Scheduler();
  if (!scheduler) return {};
  return scheduler->SchedulerTrigger(interval, LifeOf(owner_), std::move(callback), times, immediately);
}
void CallbackQueue::Remove(SchedulerHandle handle) {
  if (auto scheduler = ClientEntry::Scheduler()) scheduler->Unscheduler(handle);
}

void ComponentBase::OnCreate() {
  constexpr auto kEndless = SchedulerComponent::InvalidTimes;
  // The timer keeps running while the object is inactive; its ticks are skipped and not made up
  // later.
  auto when_active = [this](void (ComponentBase::*update)(float)) {
    return [this, update](float seconds) {
      if (object().ActiveInTree()) (this->*update)(seconds);
    };
  };
  if (IsEnableUpdate1S()) queue_.Add(1, when_active(&ComponentBase::OnUpdate1S), kEndless, true);
  if (IsEnableUpdateEveryFrame())
    queue_.Add(0, when_active(&ComponentBase::OnUpdateEveryFrame), kEndless, true);
  CpnAwake();
}
void ComponentBase::OnDestroy() {
  ClearTween();
  queue_.RemoveAll();
  CpnDestroy();
}
void ComponentBase::ClearTween() {
  for (auto& t : tweens_) t.Kill();
  tweens_.clear();
}
// Disabling kills the tweens but leaves the timers running.
void GameComponent::OnDisable() {
  ClearTween();
  CpnDisable();
}
