#pragma once
// Short forms of Ask (ask.h) for the most common operations. Failures have been reported when these return.
#include "data/core/ask.h"
#include "data/core/held.h"

// Returns whether the call succeeded. `read` gets the answer's text unless that is empty.
inline Task<bool> AskDone(Call call, std::function<void(const std::string&)> read = [](auto&) {}) {
  const auto answer = co_await AskAndRead({std::move(call), std::move(read)});
  co_return answer.has_value();
}

template <class Answer, class M>
Task<bool> StoreAnswer(Task<std::optional<Answer>> asking, Held<M>* record) {
  const auto answer = co_await asking;
  co_return (answer && record->Store(*answer));
}
// Replaces a feature's record by the answer, or by the record inside an answer of another type:
// AskInto<RspBattlePass>(…, BattlePassInfo). Returns false if the call failed or brought no record.
template <class Answer = void, class M>
Task<bool> AskInto(Call call, Held<M>& record) {
  using Message = std::conditional_t<std::is_void_v<Answer>, M, Answer>;
  return StoreAnswer(Ask<Message>(std::move(call)), &record);
}

// Returns the answer, or null. Unlike an optional, this type needs no message header in a feature's header.
template <class M>
Task<Shared<const M>> AskShared(Call call) {
  auto answer = co_await Ask<M>(std::move(call));
  co_return answer ? std::make_shared<const M>(std::move(*answer)) : nullptr;
}
