#pragma once
// The timer service: calls back after an interval, repeatedly or so many times, on game or real time, or once
// after a number of frames. A timer whose owner has ended is dropped without a call.
#include <functional>

#include "framework/client_entry.h"

class SchedulerComponent : public IGameFrameworkComponent {
 public:
  using Call = std::function<void(float)>;              // gets the seconds since the last call
  static constexpr uint32_t InvalidTimes = 0xffffffff;  // repeats forever, as does 0

  struct SchedulerHandle {
    uint32_t handle = 0xffffffff;
    bool operator==(const SchedulerHandle&) const = default;
  };

  // With `immediately` the first call comes in the next pass.
  SchedulerHandle SchedulerTrigger(float interval, Owner owner, Call callback, uint32_t times = InvalidTimes,
                                   bool immediately = false, bool unscaled = false);
  // Repeats forever; an interval of 0 calls in every pass.
  SchedulerHandle SchedulerEveryFrame(float interval, Owner owner, Call callback, bool immediately = true,
                                      bool unscaled = false) {
    return SchedulerTrigger(interval, std::move(owner), std::move(callback), InvalidTimes, immediately,
                            unscaled);
  }
  // Once, in the pass that follows `frames` others.
  SchedulerHandle SchedulerFrame(Owner owner, Call callback, uint32_t frames);
  void Unscheduler(SchedulerHandle handle);  // unknown and finished ones are ignored

 private:
  struct Entry {
    uint32_t id;
    bool ended = false, by_frames = false, unscaled = false;
    uint32_t frames = 0, times = 0;
    float gathered = 0, interval = 0;
    Owner owner;
    Call callback;
  };
  void Update() override;
  void Run(size_t index);
  SchedulerHandle Enter(Entry entry);

  std::vector<Entry> live_, pending_;  // by rising id
  uint32_t next_ = 1;
  DESCRIBE()
};
using SchedulerHandle = SchedulerComponent::SchedulerHandle;

namespace ClientEntry {
inline Ref<SchedulerComponent> Scheduler() { return Find<SchedulerComponent>(); }
}  // namespace ClientEntry
