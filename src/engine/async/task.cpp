#include "engine/async/task.h"

namespace engine {

void Coroutine::OwnerEnded() {
  if (owner_) return owner_.AddObserver(*this);  // another life of the object ended
  if (!running_) frame.destroy();                // else it ends where it waits next
}
bool Coroutine::Suspend() {
  running_ = false;
  if (owner_) return true;
  frame.destroy();
  return false;
}

void OutcomeBase::Close(decltype(state) s) {
  state = s;
  if (waiting) App::State<Tasks>().Ready(*std::exchange(waiting, nullptr));
}
OutcomeBase::~OutcomeBase() {
  if (!error) return;
  try {
    std::rethrow_exception(error);
  } catch (...) {
    LogCurrentException("task");
  }
}

void Delay::Enter(Coroutine& coroutine) {
  auto& tasks = App::State<Tasks>();
  clock_ = real_ ? &tasks.real : &tasks.game;
  const double now = real_ ? Now().real : Now().game - std::min(tasks.late, double(Now().step));
  key_ = {now + seconds_, ++tasks.order};
  clock_->Enter(key_, coroutine);
}

Task<> Until(Owner, std::function<bool()> condition) {
  do co_await NextStep();
  while (!condition());
}

void Tasks::Queue::Enter(const Key& key, Coroutine& coroutine) {
  if (spare_.empty()) return void(waiting_.emplace(key, &coroutine));
  auto node = std::move(spare_.back());
  spare_.pop_back();
  node.key() = key;
  node.mapped() = &coroutine;
  waiting_.insert(std::move(node));
}
void Tasks::Queue::Leave(const Key& key) {
  if (auto node = waiting_.extract(key)) spare_.push_back(std::move(node));
}
template <class F>
void Tasks::Queue::Due(double now, uint64_t before, F f) {
  for (auto it = waiting_.begin(); it != waiting_.end() && it->first.time <= now + 1e-9;) {
    auto at = it++;
    if (at->first.order > before) continue;
    f(*at->second, now - at->first.time);
    spare_.push_back(waiting_.extract(at));
  }
}

void Tasks::Run(double game_now, double real_now) {
  game.Due(game_now, before_, [this](Coroutine& coroutine, double by) {
    Ready(coroutine);
    coroutine.turn.late = by;
  });
  real.Due(real_now, before_, [this](Coroutine& coroutine, double) { Ready(coroutine); });
  Drain();
}
void Tasks::RunAll(Link& waiting) {
  while (!waiting.Alone()) {
    auto* turn = static_cast<Coroutine::Turn*>(waiting.next);
    turn->late = 0;
    turn->Join(ready_);
  }
  Drain();
}
void Tasks::Drain() {
  while (!ready_.Alone()) {
    auto* turn = static_cast<Coroutine::Turn*>(ready_.next);
    turn->Leave();
    late = turn->late;
    turn->coroutine->Resume();
  }
  late = 0;
}

}  // namespace engine
