#include "data/core/ask.h"

#include "data/core/global.h"
#include "data/core/loads.h"
#include "data/core/overlay.h"
#include "data/core/server_connection.h"
#include "engine/core/text.h"
#include "engine/services/localization.h"
#include "errors.pb.h"
#include "gameserver/client.h"
#include "util/contains.h"
#include "util/debugger.h"
#include "util/text.h"
#include "util/time_help.h"

using gameserver::Failure;

namespace {

constexpr int64_t kRefreshBefore = 600;  // seconds before the session ends
constexpr double kPatience = 90;         // seconds; a login gives up sooner and asks the player
constexpr int32_t kServersTrouble[] = {proto::errors::SystemError, proto::errors::ServerBusy,
                                       proto::errors::ServerShuttingdown};
// Failures of the transport that are keys of the dictionary.
constexpr std::string_view kWordedFailures[] = {"Failed to receive data", "Request timeout"};

// The button whose call is under way was pressed again. Ends the tasks that have come of it.
struct PressedAgain : engine::Ended {};

void Tell(const Call& call, const std::string& key) {
  if (call.overlay) App::State<ServerErrors>().ErrorMessage.Raise(key);
}

// What has no wording is for the log: the player only reads that it failed, and with which number.
void TellRefusal(const Call& call, const Failure& refusal) {
  static const ProcessErrCode usual;
  const BaseProcessErrCode& wording = call.wording ? *call.wording : usual;
  const std::string key =
      refusal.code >= 0 ? wording.GetErrString(refusal.code) : wording.GetMsgErrString(refusal.message);
  LogWarning(call.id + "_" + std::to_string(refusal.code) + "-" + refusal.message);
  if (call.overlay) App::State<ServerErrors>().Refused.Raise(refusal.code);
  const bool serversFault = refusal.code < 0 ? refusal.message.find("SystemError") != std::string::npos
                                             : refusal.code == proto::errors::SystemError;
  if (serversFault) return;
  if (App::State<engine::Localization>().Has(key)) return Tell(call, key);
  Tell(call, refusal.code > 0 ? Utils::Text::GetLanguageText("Common_ErrNumber", refusal.code)
                              : "Tips_SystemError");
}

// Without a line the call goes on: it is what waits for the line, and it renews the session by itself.
Task<> CustomSesstionRefresh() {
  const GameConnection connection = Global<ServerConnection>().current;
  try {
    co_await connection.Client->Refresh(connection.Session);
  } catch (const Failure& failure) {
    if (failure.kind == Failure::Transport) co_return;
    throw;
  }
  Global<ServerConnection>().Refreshed.Raise();
}

// The calls that players wait for, by login, id and payload. Each lasts as long as somebody holds it.
struct UnderWay : std::map<std::string, std::weak_ptr<void>> {};

// Throws when the same call is under way. Reads may be sent twice.
std::shared_ptr<void> BeginOnce(const Call& call) {
  if (!call.overlay || Global<Loads>().Has(call)) return nullptr;
  auto& calls = App::State<UnderWay>();
  std::erase_if(calls, [](const auto& entry) { return entry.second.expired(); });
  const std::string login = std::to_string(App::State<Features>().Login());
  auto& mine = calls[login + " " + call.id + " " + call.payload.text];
  if (!mine.expired()) throw PressedAgain{};
  auto held = std::make_shared<bool>();
  mine = held;
  return held;
}

Task<std::string> Exchange(Call call) {
  const int login = App::State<Features>().Login();
  auto& server = Global<ServerConnection>();
  if (!server.current.Session) {
    LogWarning("Error Session is Null!");
    if (server.current.Client) server.Lost.Raise("Session is Null");  // else he never logged in
    throw Failure(Failure::NoSession, "nothing was sent");
  }
  const int64_t now = Utils::TimeHelp::CurTime();
  if (now > 0 && server.current.Session->ExpireTime - now < kRefreshBefore) co_await CustomSesstionRefresh();
  if (!server.current.Session) throw engine::Ended{};  // he has signed out meanwhile
  // Held until the answer is there: a reconnect may replace the connection meanwhile.
  auto client = server.current.Client;
  const double patience = call.overlay && !*server.requestInitData ? kPatience : 0;
  gameserver::Answer answer =
      co_await client->Rpc(server.current.Session, call.id, call.payload.text, patience);
  if (login != App::State<Features>().Login()) throw engine::Ended{};
  if (call.secret)
    Utils::Debugger::Log("Ret " + call.id);
  else
    Utils::Debugger::Log("Ret " + call.id + ":" + call.payload.text + " => " + answer.Payload);
  co_return std::move(answer.Payload);
}

}  // namespace

bool RefusedByRule(const std::exception& failure) {
  const auto* known = dynamic_cast<const Failure*>(&failure);
  return known && known->kind == Failure::Refused && !Contains(kServersTrouble, known->code);
}

void ProcessServerException(const Call& call, std::exception_ptr failure) {
  try {
    std::rethrow_exception(failure);
  } catch (const Failure& f) {
    const std::string text = f.what();
    const auto log = [&] { LogError("Err :" + (call.secret ? "" : call.payload.text) + " => " + text); };
    switch (f.kind) {
      case Failure::NoSession:
        return LogWarning(call.id + ": " + text);
      case Failure::Session:
        LogWarning(call.id + " Server Refresh token invalid or expired");
        return Global<ServerConnection>().Lost.Raise("Token invalid");
      case Failure::Transport:
        log();
        Tell(call, Contains(kWordedFailures, text) ? text : "Tips_NetFail");
        if (!Global<Loads>().Has(call)) Global<ServerConnection>().Unanswered.Raise(call.overlay);
        return;
      case Failure::Refused:
        log();
        return TellRefusal(call, f);
      case Failure::Login:
        return TellRefusal(call, f);
    }
  } catch (const std::exception&) {
    engine::LogCurrentException("Unkown Err :" + call.id);
  } catch (const engine::Ended&) {
  }
}

Task<std::string> AskAndReadOrThrow(AnswerReader reader) {
  const auto once = BeginOnce(reader.call);
  std::optional<Overlay> overlay;
  if (reader.call.overlay) {
    Global<ServerConnection>().pressed = true;
    overlay.emplace();
  }
  std::string text = co_await Exchange(reader.call);
  if (reader.read && !text.empty()) reader.read(text);
  co_return text;
}

Task<std::optional<std::string>> AskAndRead(AnswerReader reader) {
  const Call call = reader.call;
  const int login = App::State<Features>().Login();
  std::exception_ptr failure;
  try {
    std::string text = co_await AskAndReadOrThrow(std::move(reader));
    co_return text;
  } catch (const PressedAgain&) {
    throw;
  } catch (...) {
    failure = std::current_exception();
  }
  // What an earlier login asked concerns nobody, not even its failure.
  if (login == App::State<Features>().Login()) ProcessServerException(call, failure);
  co_return std::nullopt;
}

Task<std::optional<std::string>> AskText(Call call) { return AskAndRead({std::move(call), {}}); }
Task<std::string> AskTextOrThrow(Call call) { return AskAndReadOrThrow({std::move(call), {}}); }
