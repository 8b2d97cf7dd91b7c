#include "framework/objects/ticking.h"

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

void Ticking::BeginTicks(Object& object) {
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
  Owner(engine::LivingBehind(*this)).Tell(next_life_);
  if (IsEnableUpdate1S()) start(1, &Ticking::OnUpdate1S);
  if (IsEnableUpdateEveryFrame()) start(0, &Ticking::OnUpdateEveryFrame);
}
void Ticking::EndTicks() {
  next_life_.Leave();
  ClearTween();
  owner_.EndLife();
}
void Ticking::NextLife::OwnerEnded() {
  if (!Owner(engine::LivingBehind(*holder))) return;  // it was the last
  holder->EndTicks();
  holder->BeginTicks(*object);
}
