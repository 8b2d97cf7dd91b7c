#pragma once
// Cached copy of a player record as the server last sent it: Held<proto::user::LevelInfo> LevelInfo. It reads
// as a default message until it is loaded, and again after each login. A forward declaration of the message
// is enough in headers.
//
// Each answer replaces the whole record. Get() and Part() return immutable snapshots that stay valid;
// references from * and -> may dangle after the next co_await.
#include <memory>

#include "data/core/global.h"
#include "protocol/messages.h"

template <class M>
class Held : Resettable {
 public:
  const M& operator*() const { return *Get(); }
  const M* operator->() const { return Get().get(); }
  Shared<const M> Get() const {
    if (!now_) now_ = std::make_shared<M>();
    return now_;
  }
  bool Loaded() const { return loaded_; }

  // Returns a snapshot pointer to a message inside the record, such as one hero of the list. Null stays null.
  template <class P>
  Shared<const P> Part(const P* part) const {
    return part ? Shared<const P>(Get(), part) : nullptr;
  }

  // Stores the record, or the record inside an answer. Returns false and changes nothing if the answer has
  // none.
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
  // Edits a copy and stores it, for pushes that bring one entry: LevelInfo.Change([&](auto& info) { … });
  template <class F>
  void Change(F change) {
    auto next = std::make_shared<M>(**this);
    change(*next);
    Put(std::move(next));
  }

  Event<M> Changed;  // subscriptions survive a new login

 private:
  void Put(Shared<const M> next) {
    now_ = next;
    loaded_ = true;
    Changed.Raise(*next);
  }
  void Reset() override {
    now_ = nullptr;
    loaded_ = false;
  }
  bool WasReadUnloaded() const override { return now_ && !loaded_; }

  mutable Shared<const M> now_;
  bool loaded_ = false;
};
