#pragma once
// How every feature asks the game server:
//
//   auto answer = co_await Ask<proto::user::LevelInfo>({"rpc_level_Info"});
//   if (!answer) co_return;
//   LevelInfo.Store(*answer);
//
// The answer is empty after a failure, which has been reported, while there is no session, which is looked
// for by itself, and when the player has logged in anew meanwhile. Payload, overlay, session, log and error
// wording are seen to here.
#include <memory>
#include <optional>
#include <string>

#include "engine/async/task.h"
#include "engine/core/ordered_map.h"
#include "framework/base.h"
#include "protocol/messages.h"
#include "protocol/process_err_code.h"

// What a call sends along.
struct Payload {
  std::string text;
  Payload() = default;
  Payload(std::string t) : text(std::move(t)) {}
  Payload(const char* t) : text(t) {}
  Payload(int64_t number) : text(std::to_string(number)) {}
  Payload(int32_t number) : text(std::to_string(number)) {}
  Payload(const google::protobuf::Message& message) : text(ToJson(message)) {}
  Payload(const TextMap& members) : text(engine::WriteRecord(members)) {}
};

struct Call {
  std::string id;
  Payload payload{};
  bool overlay = false;                                 // the player waits for it
  std::shared_ptr<const BaseProcessErrCode> wording{};  // of refusals; none: the usual one
  bool secret = false;                                  // payload and answer stay out of the log
};

// The answer's text, which may be empty although all went well.
Task<std::optional<std::string>> AskText(Call call);
// Throws instead of reporting, gameserver::Failure::NoSession if nothing was sent. For what must not be lost,
// such as the result of a battle: it is kept and sent again when ServerConnection::Recovered tells.
Task<std::string> AskTextOrThrow(Call call);

// For an operation that catches failures itself. Shows the player what he should know; with `overlay` the
// overlay goes.
void ProcessServerException(const std::string& id, const std::string& payload, std::exception_ptr failure,
                            bool overlay, const BaseProcessErrCode* wording = nullptr);
// Errors for the player: the key of a text. Listened to from the first main scene on.
struct ServerErrors : Living {
  Event<std::string> ErrorMessage;
};

// ---- answers as messages

struct AnswerReader {
  Call call;
  std::function<void(const std::string&)> read;  // what it throws is a failure of the call
};
Task<std::optional<std::string>> AskAndRead(AnswerReader reader);
Task<std::string> AskAndReadOrThrow(AnswerReader reader);

template <class Answer>
AnswerReader ReadInto(Call call, std::shared_ptr<std::optional<Answer>> to) {
  return {std::move(call), [to](const std::string& text) { *to = FromJson<Answer>(text); }};
}

// Empty also when the server answered without a text: then there is nothing to store.
template <class Answer>
Task<std::optional<Answer>> Ask(Call call) {
  auto answer = std::make_shared<std::optional<Answer>>();
  co_await AskAndRead(ReadInto(std::move(call), answer));
  co_return std::move(*answer);
}
template <class Answer>
Task<std::optional<Answer>> AskOrThrow(Call call) {
  auto answer = std::make_shared<std::optional<Answer>>();
  co_await AskAndReadOrThrow(ReadInto(std::move(call), answer));
  co_return std::move(*answer);
}
