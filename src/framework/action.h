#pragma once
// A callback with an owner, which one screen hands to another. It is not called after the owner has been
// destroyed:
//   .OnOkEvent = {this, &UIWall::Leave}
//   .OnOkEvent = {this, [this] { Claim(7); }}
// Calling a null Action does nothing.
#include <functional>

#include "framework/base.h"

template <class... Args>
class Action {
 public:
  Action() = default;
  Action(Owner owner, std::function<void(Args...)> call) : owner_(std::move(owner)), call_(std::move(call)) {}
  template <class T, class C, class R, class... P>
  Action(T* object, R (C::*method)(P...))  // which may be a coroutine
      : Action(*object, [object, method](Args... args) { (void)(object->*method)(std::move(args)...); }) {}
  explicit operator bool() const { return owner_ && call_; }
  void operator()(Args... args) const {
    if (*this) call_(std::move(args)...);
  }

 private:
  Owner owner_;
  std::function<void(Args...)> call_;
};
