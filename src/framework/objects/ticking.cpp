#include "framework/objects/ticking.h"

SchedulerHandle Ticking::SchedulerTrigger(float interval, SchedulerComponent::Call callback, uint32_t times,
                                          bool immediately) {
  auto scheduler = ClientEntry::Scheduler();
  if (!scheduler) return {};
  return scheduler->SchedulerTrigger(interval, LifeOf(owner_), std::move(callback), times, immediately);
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

void Ticking::BeginTicks(Object& object, Polling polling) {
  polling_ = polling;
  BeginLifeTicks(object);
  auto scheduler = ClientEntry::Scheduler();
  if (polling != Polling::EveryFrame || !scheduler) return;
  auto update = [this, &object](float seconds) {
    if (object.ActiveInTree() && IsEnableUpdateEveryFrame()) OnUpdateEveryFrame(seconds);
  };
  scheduler->SchedulerTrigger(0, LifeOf(shown_), update, SchedulerComponent::InvalidTimes, true);
}
void Ticking::EndTicks() {
  EndLifeTicks();
  shown_.EndLife();
}

void Ticking::BeginLifeTicks(Object& object) {
  auto start = [&](float interval, void (Ticking::*update)(float)) {
    SchedulerTrigger(
        interval,
        [this, update, &object](float seconds) {
          if (object.ActiveInTree()) (this->*update)(seconds);
        },
        SchedulerComponent::InvalidTimes, true);
  };
  next_life_.holder = this;
  next_life_.object = &object;
  Owner(engine::LivingBehind(*this)).AddObserver(next_life_);
  if (IsEnableUpdate1S()) start(1, &Ticking::OnUpdate1S);
  if (polling_ == Polling::Once && IsEnableUpdateEveryFrame()) start(0, &Ticking::OnUpdateEveryFrame);
}
void Ticking::EndLifeTicks() {
  next_life_.Leave();
  ClearTween();
  owner_.EndLife();
}
void Ticking::NextLife::OwnerEnded() {
  if (!Owner(engine::LivingBehind(*holder))) return;  // it was the last
  holder->EndLifeTicks();
  holder->BeginLifeTicks(*object);
}
