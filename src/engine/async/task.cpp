#include "engine/async/task.h"

namespace engine {

void Work::OwnerEnded() {
  if (owner_) return owner_.Tell(*this);  // another life of the object ended
  if (!running_) frame.destroy();         // else it ends where it waits next
}
bool Work::Suspend() {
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

void Delay::Enter(Work& w) {
  auto& tasks = App::State<Tasks>();
  clock_ = real_ ? &tasks.real : &tasks.game;
  key_ = {(real_ ? Now().real : Now().game) + seconds_, ++tasks.order};
  clock_->emplace(key_, &w);
}

Task<> Until(Owner, std::function<bool()> condition) {
  do co_await NextStep();
  while (!condition());
}

void Tasks::Run(double game_now, double real_now) {
  auto due = [&](Queue& queue, double now) {
    for (auto it = queue.begin(); it != queue.end() && it->first.time <= now + 1e-9;) {
      if (it->first.order > before_) {
        ++it;
        continue;
      }
      Ready(*it->second);
      it = queue.erase(it);
    }
  };
  due(game, game_now);
  due(real, real_now);
  Drain();
}
void Tasks::RunAll(Link& waiting) {
  while (!waiting.Alone()) waiting.next->Join(ready_);
  Drain();
}
void Tasks::Drain() {
  while (!ready_.Alone()) {
    auto* turn = static_cast<Work::Turn*>(ready_.next);
    turn->Leave();
    turn->work->Resume();
  }
}

}  // namespace engine
