#pragma once
// A record of the player as the server last sent it: Held<proto::user::LevelInfo> _LevelInfo. It reads as
// empty until it has come, and again after each login. Headers only declare the message.
//
// An answer replaces the record. What Get and Part hand out stays as it was, as long as somebody holds it;
// references taken with * and -> last until the next wait.
#include <memory>

#include "data/core/global.h"
#include "protocol/messages.h"

template <class M>
class Held : Resettable {
 public:
  const M& operator*() const { return *Get(); }
  const M* operator->() const { return Get().get(); }
  std::shared_ptr<const M> Get() const {
    if (!now_) now_ = std::make_shared<M>();
    return now_;
  }
  bool Loaded() const { return loaded_; }

  // A part of the record, such as one hero of the list: `part` is found in **this. None stays none.
  template <class P>
  std::shared_ptr<const P> Part(const P* part) const {
    return part ? std::shared_ptr<const P>(Get(), part) : nullptr;
  }

  // From the record itself or from an answer that carries one. False: it carries none, and all stays.
  template <class Answer>
  bool Store(const Answer& answer) {
    auto next = std::make_shared<M>();
    if constexpr (std::is_same_v<Answer, M>)
      *next = answer;
    else if (!TakeRecord(answer, *next))
      return false;
    Put(std::move(next));
    return true;
  }
  // For pushes that bring one entry: held._LevelInfo.Change([&](auto& info) { … });
  template <class F>
  void Change(F change) {
    auto next = std::make_shared<M>(**this);
    change(*next);
    Put(std::move(next));
  }

  Event<M> Changed;  // stays over logins, like every subscription

 private:
  void Put(std::shared_ptr<const M> next) {
    now_ = next;
    loaded_ = true;
    Changed.Raise(*next);
  }
  void Reset() override { now_ = nullptr, loaded_ = false; }

  mutable std::shared_ptr<const M> now_;
  bool loaded_ = false;
};
