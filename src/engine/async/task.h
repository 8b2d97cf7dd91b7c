#pragma once
// Coroutines: `co_await Delay(2)`. A Task starts at once and is resumed from App::Step. It is cancelled when
// its owner ends: for a member coroutine the current life of its object, for a free one the Owner that is its
// first argument, else the app.
#include <coroutine>
#include <exception>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/app.h"

namespace engine {

// Thrown when an awaited task is cancelled because its owner ended. It is no failure and no std::exception,
// so `catch` blocks that report failures miss it, and it is not logged.
struct Ended {};

template <class T = void>
class Task;

// The part of a promise that the scheduler knows. It lives in the coroutine's frame.
class Coroutine : public EndObserver {
 public:
  struct Turn : Link {  // node in a list of coroutines to resume
    Coroutine* coroutine;
    double late = 0;  // see Tasks::late
  } turn;
  std::coroutine_handle<> frame;

  explicit Coroutine(Owner owner) : owner_(std::move(owner)) {
    turn.coroutine = this;
    owner_.AddObserver(*this);
  }
  void OwnerEnded() override;
  void Resume() {
    running_ = true;
    frame.resume();
  }
  // Awaiters call this in await_suspend before storing the coroutine anywhere. Returns false if it was
  // cancelled meanwhile: its frame and the awaiter are then freed, so return without touching either.
  bool Suspend();
  bool GoOn() {  // undoes Suspend; return the result from await_suspend
    running_ = true;
    return false;
  }

 private:
  Owner owner_;
  bool running_ = true;
};

// The scheduler. Nothing else resumes a coroutine.
class Tasks {
 public:
  void Begin() { before_ = order; }
  void Run(double game, double real);
  void Ready(Coroutine& coroutine) {
    coroutine.turn.late = late;
    coroutine.turn.Join(ready_);
  }
  struct Key {
    double time;
    uint64_t order;  // of suspension; what was suspended in this step resumes in the next
    auto operator<=>(const Key&) const = default;
  };
  class Queue {  // sorted by time; pools its nodes, so that waiting does not allocate
   public:
    void Enter(const Key& key, Coroutine& coroutine);
    void Leave(const Key& key);
    template <class F>
    void Due(double now, uint64_t before, F f);

   private:
    using Waiting = std::map<Key, Coroutine*>;
    Waiting waiting_;
    std::vector<Waiting::node_type> spare_;
  };
  Queue game, real;
  uint64_t order = 0;
  // How long ago the wait of whoever runs now was over, in game time: a step seldom ends just then. His next
  // wait is so much shorter. Thus ten waits of 0.1 s last a second at each speed and frame rate.
  double late = 0;
  Link at_physics, at_end;  // waiting for the next physics step, for the end of this step
  void RunAll(Link& waiting);

 private:
  void Drain();
  Link ready_;
  uint64_t before_ = 0;
};

// A task's result, shared by the coroutine and whoever awaits it.
struct OutcomeBase {
  enum { kOpen, kDone, kFailed, kEnded } state = kOpen;
  std::exception_ptr error;
  Coroutine* waiting = nullptr;
  void Close(decltype(state) s);
  ~OutcomeBase();  // logs an error that nobody saw
};
template <class T>
struct Outcome : OutcomeBase {
  std::optional<T> value;
};
template <>
struct Outcome<void> : OutcomeBase {};

template <class T>
class [[nodiscard]] Task {
 public:
  explicit Task(std::shared_ptr<Outcome<T>> o) : outcome_(std::move(o)) {}
  bool Done() const { return outcome_->state != OutcomeBase::kOpen; }

  struct Awaiter {
    std::shared_ptr<Outcome<T>> outcome;
    Coroutine* work = nullptr;
    explicit Awaiter(std::shared_ptr<Outcome<T>> o) : outcome(std::move(o)) {}
    Awaiter(const Awaiter&) = delete;
    ~Awaiter() {
      if (work && outcome->waiting == work) outcome->waiting = nullptr;
    }
    bool await_ready() const { return false; }
    template <class P>
    bool await_suspend(std::coroutine_handle<P> h) {
      if (!h.promise().Suspend()) return true;
      if (outcome->state != OutcomeBase::kOpen) return h.promise().GoOn();
      if (outcome->waiting) return h.promise().GoOn();  // reported by await_resume
      outcome->waiting = work = &h.promise();
      return true;
    }
    T await_resume() {
      if (outcome->state == OutcomeBase::kEnded) throw Ended{};
      if (outcome->state == OutcomeBase::kFailed)
        std::rethrow_exception(std::exchange(outcome->error, nullptr));
      if (outcome->state == OutcomeBase::kOpen) throw std::logic_error("a task is awaited twice");
      if constexpr (!std::is_void_v<T>) return std::move(*outcome->value);
    }
  };
  Awaiter operator co_await() const { return Awaiter(outcome_); }
  // The result of a finished task; rethrows its error.
  T Get() const { return Awaiter(outcome_).await_resume(); }

 private:
  std::shared_ptr<Outcome<T>> outcome_;
};

// Fire and forget: the task runs on, and an exception that escapes it is logged.
template <class T>
void Spawn(Task<T>) {}

// For tests and tools: steps until the task is done, then returns its result or rethrows its error. A step
// lasts `seconds`, or one frame if that is not given.
template <class T>
T Finish(Task<T> task, std::optional<double> seconds = {}, int steps = 100'000) {
  while (!task.Done() && steps-- > 0) {
    if (seconds)
      App::Current().Step(*seconds);
    else
      App::Current().StepFrame();
  }
  return task.Get();
}

// Completes a task by hand, as loads, server answers and dialogs do. Destroying it without a result cancels
// whoever waits.
template <class T>
class TaskSource {
 public:
  TaskSource() = default;
  TaskSource(TaskSource&&) = default;
  ~TaskSource() {
    if (outcome_ && outcome_->state == OutcomeBase::kOpen) outcome_->Close(OutcomeBase::kEnded);
  }
  Task<T> Await() const { return Task<T>(outcome_); }
  void Set(T value) {
    outcome_->value = std::move(value);
    outcome_->Close(OutcomeBase::kDone);
  }
  void Fail(std::exception_ptr e) {
    outcome_->error = e;
    outcome_->Close(OutcomeBase::kFailed);
  }

 private:
  std::shared_ptr<Outcome<T>> outcome_ = std::make_shared<Outcome<T>>();
};

// `co_await Delay(seconds)` waits in game time, for at least one step. RealDelay ignores speed and pauses.
class Delay {
 public:
  explicit Delay(double seconds) : seconds_(seconds) {}
  Delay(const Delay&) = delete;
  ~Delay() {
    if (clock_) clock_->Leave(key_);
  }
  bool await_ready() const { return false; }
  template <class P>
  void await_suspend(std::coroutine_handle<P> h) {
    if (h.promise().Suspend()) Enter(h.promise());
  }
  void await_resume() {}

 protected:
  bool real_ = false;

 private:
  void Enter(Coroutine& coroutine);
  double seconds_;
  Tasks::Queue* clock_ = nullptr;
  Tasks::Key key_{};
};
struct RealDelay : Delay {
  explicit RealDelay(double seconds) : Delay(seconds) { real_ = true; }
};
struct NextStep : RealDelay {
  NextStep() : RealDelay(0) {}
};

// Resumes at a given phase of the step.
template <Link Tasks::* Moment>
class AtMoment {
 public:
  bool await_ready() const { return false; }
  template <class P>
  void await_suspend(std::coroutine_handle<P> h) {
    if (h.promise().Suspend()) h.promise().turn.Join(App::State<Tasks>().*Moment);
  }
  void await_resume() {}
};
using EndOfStep = AtMoment<&Tasks::at_end>;              // after all late updates of this step
using BeforePhysicsStep = AtMoment<&Tasks::at_physics>;  // once before the next physics step

// Resumes in the first later step in which the condition holds.
Task<> Until(Owner owner, std::function<bool()> condition);

// ---- the owner comes from the first argument: the object of a member coroutine, or an Owner

inline Owner OwnerOf() { return App::Current().Lifetime(); }
template <class First, class... Rest>
Owner OwnerOf(First& first, Rest&...) {
  if constexpr (std::is_convertible_v<First*, const Living*>)
    return LifeOf(first);
  else if constexpr (std::is_same_v<First, Owner>)
    return first;
  else
    return App::Current().Lifetime();
}

template <class T>
struct PromiseBase : Coroutine {
  std::shared_ptr<Outcome<T>> outcome = std::make_shared<Outcome<T>>();
  template <class... A>
  explicit PromiseBase(A&... arguments) : Coroutine(OwnerOf(arguments...)) {}
  ~PromiseBase() {
    if (outcome->state == OutcomeBase::kOpen) outcome->Close(OutcomeBase::kEnded);
  }
  std::suspend_never initial_suspend() { return {}; }
  std::suspend_never final_suspend() noexcept {  // the frame frees itself
    if (outcome->state == OutcomeBase::kOpen) {  // a path without co_return
      outcome->error = std::make_exception_ptr(std::logic_error("a task ended without co_return"));
      outcome->Close(OutcomeBase::kFailed);
    }
    return {};
  }
  void unhandled_exception() {
    outcome->error = std::current_exception();
    outcome->Close(OutcomeBase::kFailed);
  }
};
template <class T>
struct Promise : PromiseBase<T> {
  using PromiseBase<T>::PromiseBase;
  Task<T> get_return_object() {
    this->frame = std::coroutine_handle<Promise>::from_promise(*this);
    return Task<T>(this->outcome);
  }
  void return_value(T v) {
    this->outcome->value = std::move(v);
    this->outcome->Close(OutcomeBase::kDone);
  }
};
template <>
struct Promise<void> : PromiseBase<void> {
  using PromiseBase<void>::PromiseBase;
  Task<void> get_return_object() {
    this->frame = std::coroutine_handle<Promise>::from_promise(*this);
    return Task<void>(this->outcome);
  }
  void return_void() { this->outcome->Close(OutcomeBase::kDone); }
};

// Checks the arguments of every coroutine. A member coroutine has its object as first argument, a lambda
// itself; the class of a lambda is incomplete until its body ends, so its captures are looked for when the
// promise is compiled.
template <class T, class Lambda>
struct LambdaPromise : Promise<T> {
  using Promise<T>::Promise;
  Task<T> get_return_object() {
    static_assert(std::is_empty_v<Lambda>,
                  "a coroutine is a function of values, a member of a class with base Living, or a lambda "
                  "without captures");
    this->frame = std::coroutine_handle<LambdaPromise>::from_promise(*this);
    return Task<T>(this->outcome);
  }
};
template <class T, class... A>
struct PromiseFor {
  using type = Promise<T>;
};
template <class A>  // arguments that may dangle after a suspension
constexpr bool kBorrowed =
    std::is_reference_v<A> || std::is_convertible_v<A, const Living*> || std::is_same_v<A, std::string_view>;
template <class T, class First, class... Rest>
struct PromiseFor<T, First, Rest...> {
  static_assert(!(kBorrowed<Rest> || ...) && !std::is_convertible_v<First, const Living*>,
                "a coroutine takes its arguments by value: std::string, Ref<T>");
  using Object = std::remove_cvref_t<First>;
  using type =
      std::conditional_t<!std::is_reference_v<First> || std::is_convertible_v<Object*, const Living*>,
                         Promise<T>, LambdaPromise<T, Object>>;
};

}  // namespace engine

template <class T, class... A>
struct std::coroutine_traits<engine::Task<T>, A...> {
  using promise_type = typename engine::PromiseFor<T, A...>::type;
};
