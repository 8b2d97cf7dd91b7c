/*
 * Runs an object's once-a-second and every-frame updates as scheduler triggers bound to the life
 * of owner_, which EndTicks ends after killing the tweens.
 */
#include "framework/ticking.h"

SchedulerHandle Ticking::SchedulerTrigger(float interval, SchedulerComponent::Call callback, uint32_t times,
                                          bool immediately) {
  auto scheduler = ClientEntry::Scheduler();
  if (!scheduler) return {};
  return scheduler->SchedulerTrigger(interval, LifeOf(owner_), std::move(callback), times, immediately);
}
void Ticking::UnschedulerTrigger(SchedulerHandle handle) {
  if (auto scheduler = ClientEntry::Scheduler()) scheduler->Unscheduler(handle);
}
void Ticking::ClearTween() {
  for (auto& t : tweens_) t.Kill();
  tweens_.clear();
}

// `object` is captured by reference, so it must outlive the triggers started here.
void Ticking::BeginTicks(Object& object) {
  auto start = [&](float interval, void (Ticking::*update)(float)) {
    SchedulerTrigger(
        interval,
        [this, update, &object](float seconds) {
          // While the object is inactive the trigger stays registered; its beats are skipped, not
          // made up later.
          if (object.ActiveInTree()) (this->*update)(seconds);
        },
        SchedulerComponent::InvalidTimes, true);
  };
  if (IsEnableUpdate1S()) start(1, &Ticking::OnUpdate1S);
  if (IsEnableUpdateEveryFrame()) start(0, &Ticking::OnUpdateEveryFrame);
}
void Ticking::EndTicks() {
  ClearTween();
  owner_.EndLife();
}
