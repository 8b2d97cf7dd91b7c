#pragma once
// Remote calls to the game server:
//
//   auto answer = co_await Ask<proto::user::LevelInfo>({"rpc_level_Info"});
//   if (!answer) co_return;
//   LevelInfo.Store(*answer);
//
// Ask checks the session, shows the overlay, logs, and tells the player about errors. It returns nullopt
// after a failure, when there is no session (a reconnect then starts), or when a new login began meanwhile.
// What only reads a record goes through Load (loads.h), which keeps the record true.
#include <memory>
#include <optional>
#include <string>

#include "engine/async/task.h"
#include "engine/core/ordered_map.h"
#include "framework/base.h"
#include "protocol/messages.h"
#include "protocol/process_err_code.h"

// The body of a request: a text, a number, a message or a string map.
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
  // The player has pressed something and waits for it. Input is blocked until the answer is there; a lost one
  // is asked for again for 90 seconds, and a failure is told. A second press meanwhile is ignored: the task
  // of whoever awaits it ends.
  bool overlay = false;
  std::shared_ptr<const BaseProcessErrCode> wording{};  // error texts; null for the default
  bool secret = false;                                  // payload and answer stay out of the log
};

// Returns the answer unparsed. A successful answer may be an empty string.
Task<std::optional<std::string>> AskText(Call call);
// Throws instead of reporting (gameserver::Failure::NoSession if nothing was sent). For requests that must
// not be lost, such as a battle result: keep it and send it again on ServerConnection::Recovered.
Task<std::string> AskTextOrThrow(Call call);

// Reports a failure that the caller has caught itself.
void ProcessServerException(const Call& call, std::exception_ptr failure);
// Whether the server has refused by a rule of the game. Everything else may pass, such as a lost line, a full
// disk or a busy server, so what must not be lost is asked again.
bool RefusedByRule(const std::exception& failure);
// Raised for what the player has pressed. The first main scene shows the messages.
struct ServerErrors : Living {
  Event<std::string> ErrorMessage;  // the text key of an error, or the server's own words
  Event<int> Refused;               // the error code, whatever its text
};

// ---- answers as messages

struct AnswerReader {
  Call call;
  std::function<void(const std::string&)> read;  // parses the answer; an exception fails the call
};
Task<std::optional<std::string>> AskAndRead(AnswerReader reader);
Task<std::string> AskAndReadOrThrow(AnswerReader reader);

template <class Answer>
AnswerReader ReadInto(Call call, std::shared_ptr<std::optional<Answer>> to) {
  return {std::move(call), [to](const std::string& text) { *to = FromJson<Answer>(text); }};
}

// Also returns nullopt when the server answered with an empty string, since there is nothing to store.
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
