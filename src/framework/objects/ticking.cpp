/*
 * Ties timers, tweens and updates to one life of their holder. BeginTicks starts the updates as
 * repeating timers, and these belong to timers_ like the others, so EndLife in EndTicks drops them
 * together. When the holder's life ends and another follows, NextLife calls EndTicks and then
 * BeginTicks.
 */
#include "framework/objects/ticking.h"

SchedulerHandle Ticking::SchedulerTrigger(float interval, SchedulerComponent::Call callback, uint32_t times,
                                          bool immediately) {
  auto scheduler = ClientEntry::Scheduler();
  if (!scheduler) return {};
  return scheduler->SchedulerTrigger(interval, LifeOf(timers_), std::move(callback), times, immediately);
}
SchedulerHandle Ticking::CallAfter(float seconds, std::function<void()> action) {
  return SchedulerTrigger(seconds, [action = std::move(action)](float) { action(); }, 1);
}
void Ticking::UnschedulerTrigger(SchedulerHandle handle) {
  if (auto scheduler = ClientEntry::Scheduler()) scheduler->Unscheduler(handle);
}
void Ticking::ClearTween() {
  for (auto& t : tweens_) t.Kill();
  tweens_.clear();
}

// Both update timers keep a reference to the object, so it must last until EndTicks.
void Ticking::BeginTicks(Object& object, Polling polling) {
  next_life_.holder = this;
  next_life_.object = &object;
  next_life_.polling = polling;
  Owner(engine::LivingBehind(*this)).AddObserver(next_life_);

  auto start = [this](float interval, SchedulerComponent::Call update) {
    // An immediate timer starts with its interval already gathered, so the first OnUpdate1S comes
    // in the next pass and gets at least one second.
    SchedulerTrigger(interval, std::move(update), SchedulerComponent::InvalidTimes, true);
  };
  if (IsEnableUpdate1S())
    start(1, [this, &object](float seconds) {
      if (object.ActiveInTree()) OnUpdate1S(seconds);
    });
  // With EveryFrame the timer starts regardless and asks in each pass; otherwise the answer given
  // here holds for this whole life.
  const bool ask = polling == Polling::EveryFrame;
  if (ask || IsEnableUpdateEveryFrame())
    start(0, [this, &object, ask](float seconds) {
      if (object.ActiveInTree() && (!ask || IsEnableUpdateEveryFrame())) OnUpdateEveryFrame(seconds);
    });
}
void Ticking::EndTicks() {
  next_life_.Leave();
  ClearTween();
  timers_.EndLife();
}
void Ticking::NextLife::OwnerEnded() {
  if (!Owner(engine::LivingBehind(*holder))) return;  // it was the last
  holder->EndTicks();
  holder->BeginTicks(*object, polling);
}
