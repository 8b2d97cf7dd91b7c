/*
 * Runs timers in one pass per Update, in the order of their ids. New entries wait in pending_ and
 * join live_ when the next pass starts; since ids rise, both lists stay sorted, as the binary
 * search in Unscheduler needs. Ending a timer only sets a flag, and entries leave the lists in
 * Update alone, so indexes stay valid while callbacks run.
 */
#include "framework/objects/scheduler.h"

REGISTER(SchedulerComponent);

SchedulerHandle SchedulerComponent::Enter(Entry entry) {
  entry.id = next_++;
  pending_.push_back(std::move(entry));
  return {pending_.back().id};
}
SchedulerHandle SchedulerComponent::SchedulerTrigger(float interval, Owner owner, Call callback,
                                                     uint32_t times, bool immediately, bool unscaled) {
  return Enter({.id = 0,
                .unscaled = unscaled,
                .times = times,
                .gathered = immediately ? interval : 0,
                .interval = interval,
                .owner = std::move(owner),
                .callback = std::move(callback)});
}
SchedulerHandle SchedulerComponent::SchedulerFrame(Owner owner, Call callback, uint32_t frames) {
  // With frames = 2 the counter starts at 3; two passes bring it to 1, and the third calls.
  return Enter({.id = 0,
                .by_frames = true,
                .frames = frames + 1,
                .owner = std::move(owner),
                .callback = std::move(callback)});
}

void SchedulerComponent::Unscheduler(SchedulerHandle handle) {
  for (auto* list : {&pending_, &live_}) {
    auto at = std::lower_bound(list->begin(), list->end(), handle.handle,
                               [](auto& e, uint32_t id) { return e.id < id; });
    if (at != list->end() && at->id == handle.handle) at->ended = true;
  }
}

// Callbacks may start and end timers: started ones wait in `pending_`, so `live_` does not move during the
// walk.
void SchedulerComponent::Update() {
  for (auto& e : pending_)
    if (!e.ended) live_.push_back(std::move(e));
  pending_.clear();
  for (size_t i = 0; i < live_.size(); ++i)
    if (!live_[i].ended) Run(i);
  std::erase_if(live_, [](auto& e) { return e.ended; });
}

void SchedulerComponent::Run(size_t index) {
  Entry& e = live_[index];
  if (e.by_frames) {
    if (--e.frames > 0) return;
    e.ended = true;
  } else {
    e.gathered += e.unscaled ? Now().real_step : Now().step;
    // With an interval of 1 and steps of 0.4, the third pass calls with 1.2. The reset below drops
    // the surplus 0.2 instead of carrying it over.
    if (e.gathered < e.interval) return;
  }
  if (!e.owner) {
    e.ended = true;
    return;
  }
  try {
    e.callback(e.gathered);
  } catch (...) {
    engine::LogCurrentException((e.by_frames ? "update err Times:" : "update err interval:") +
                                e.owner.Name() + ":" + engine::ToText(e.interval));
  }
  e.gathered = 0;
  // A call that threw counts as well. With times = 0 the first decrement wraps to InvalidTimes, so
  // the timer repeats forever.
  if (!e.by_frames && e.times != InvalidTimes && --e.times == 0) e.ended = true;
}
