#include "data/core/ask.h"

#include "data/core/global.h"
#include "data/core/overlay.h"
#include "data/core/server_connection.h"
#include "engine/core/text.h"
#include "engine/services/localization.h"
#include "gameserver/client.h"
#include "protocol/flat_json.h"
#include "util/contains.h"
#include "util/debugger.h"
#include "util/text.h"
#include "util/time_help.h"

using gameserver::Failure;

namespace {

constexpr int64_t kRefreshBefore = 600;  // seconds before the session ends
constexpr double kPatience = 90;         // seconds; a login gives up sooner and asks the player
// Failures of the transport that are keys of the dictionary.
constexpr std::string_view kWordedFailures[] = {"Failed to receive data", "Request timeout"};

void Tell(const std::string& key) { App::State<ServerErrors>().ErrorMessage.Raise(key); }

// What has no wording is for the log: the player only reads that it failed, and with which number.
void TellRefusal(const std::string& key, int32_t code) {
  if (App::State<engine::Localization>().Has(key)) return Tell(key);
  Tell(code > 0 ? Utils::Text::GetLanguageText("Common_ErrNumber", code) : "Tips_SystemError");
}

void WordRefusal(const std::string& id, const std::string& text, const BaseProcessErrCode* wording) {
  static const ProcessErrCode usual;
  if (!wording) wording = &usual;
  TextMap body;
  Guard("refusal", [&] {
    if (text.starts_with('{')) body = ReadTexts(text);
  });
  const bool coded = body.Has("code") && body.Has("message");
  const int32_t code = coded ? engine::ParseOr0(body.Get("code")) : -1;
  const std::string message = coded ? body.Get("message") : text;
  if (coded && code != 0) TellRefusal(wording->GetErrString(code), code);
  if (!coded && message.find("SystemError") == std::string::npos)
    TellRefusal(wording->GetMsgErrString(message), code);
  LogWarning(id + "_" + std::to_string(code) + "-" + message);
}

// False: the overlay stays.
bool Report(const std::string& id, const std::string& payload, const std::exception_ptr& failure,
            const BaseProcessErrCode* wording) {
  try {
    std::rethrow_exception(failure);
  } catch (const Failure& f) {
    const std::string text = f.what();
    if (text == "OutDate") {
      LogInfo("OutData..");
      return false;
    }
    switch (f.kind) {
      case Failure::NoSession:
        LogWarning(id + ": " + text);
        return false;  // nothing was sent, so no overlay was raised either
      case Failure::Session:
        LogWarning(id + " Server Refresh token invalid or expired");
        Global<ServerConnection>().Lost.Raise("Token invalid");
        break;
      case Failure::Transport:
        LogError("Err :" + payload + " => " + text);
        Tell(Contains(kWordedFailures, text) ? text : "Tips_NetFail");
        Global<ServerConnection>().Unanswered.Raise(id, payload);
        break;
      case Failure::Refused:
        LogError("Err :" + payload + " => " + text);
        WordRefusal(id, text, wording);
        return text.find("GetSevenDaysInfo error:SevenDays end") == std::string::npos;
      case Failure::Login:
        WordRefusal(id, text, wording);
    }
  } catch (const std::exception& e) {
    if (std::string_view(e.what()) == "OutDate") {
      LogInfo("OutData..");
      return false;
    }
    engine::LogCurrentException("Unkown Err :" + id);
  } catch (const engine::Ended&) {
  }
  return true;
}

Task<> CustomSesstionRefresh() {
  const GameConnection connection = Global<ServerConnection>().current;
  co_await connection.Client->Refresh(connection.Session);
  Global<ServerConnection>().Refreshed.Raise();
}

// The overlay gives up sooner than a patient call, which therefore takes it anew as long as it waits.
Task<> HoldOverlay(std::weak_ptr<void> waiting) {
  constexpr double kPause = 30;  // seconds
  while (true) {
    co_await RealDelay(kPause);
    if (waiting.expired()) co_return;
    Overlay::Lock(1);
  }
}

Task<std::string> Exchange(Call call) {
  const int login = App::State<Features>().Login();
  auto& server = Global<ServerConnection>();
  if (!server.current.Session) {
    LogWarning("Error Session is Null!");
    if (server.current.Client) server.Lost.Raise("Session is Null");  // else he never logged in
    throw Failure(Failure::NoSession, "nothing was sent");
  }
  if (call.overlay) Overlay::Lock(1);
  const int64_t now = Utils::TimeHelp::CurTime();
  if (now > 0 && server.current.Session->ExpireTime - now < kRefreshBefore) co_await CustomSesstionRefresh();
  if (!server.current.Session) throw engine::Ended{};  // he has signed out meanwhile
  // Held until the answer is there: a reconnect may replace the connection meanwhile.
  auto client = server.current.Client;
  const double patience = call.overlay && !*server.requestInitData ? kPatience : 0;
  std::shared_ptr<void> waiting;
  if (patience > 0) Spawn(HoldOverlay(waiting = std::make_shared<bool>()));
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

void ProcessServerException(const std::string& id, const std::string& payload, std::exception_ptr failure,
                            bool overlay, const BaseProcessErrCode* wording) {
  if (Report(id, payload, failure, wording) && overlay) Overlay::Release();
}

Task<std::string> AskAndReadOrThrow(AnswerReader reader) {
  const bool overlay = reader.call.overlay;
  std::string text = co_await Exchange(reader.call);
  if (reader.read && !text.empty()) reader.read(text);
  if (overlay) Overlay::Release();
  co_return text;
}

Task<std::optional<std::string>> AskAndRead(AnswerReader reader) {
  const Call call = reader.call;
  const int login = App::State<Features>().Login();
  std::exception_ptr failure;
  try {
    std::string text = co_await AskAndReadOrThrow(std::move(reader));
    co_return text;
  } catch (...) {
    failure = std::current_exception();
  }
  // What an earlier login asked concerns nobody, not even its failure.
  if (login == App::State<Features>().Login())
    ProcessServerException(call.id, call.secret ? "" : call.payload.text, failure, call.overlay,
                           call.wording.get());
  co_return std::nullopt;
}

Task<std::optional<std::string>> AskText(Call call) { return AskAndRead({std::move(call), {}}); }
Task<std::string> AskTextOrThrow(Call call) { return AskAndReadOrThrow({std::move(call), {}}); }
