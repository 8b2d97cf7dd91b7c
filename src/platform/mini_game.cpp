/*
 * Carries a mini-game login from the host to the gateway and into the game, and handles
 * invitations both ways. The host's device id starts InitSdk, a login success goes to Verify, and
 * only a gateway code of 200 reaches EnterGame. The results stay in App's MiniGame, where the
 * invitation calls later read the openid and the sharer's token, so those calls rely on a finished
 * login.
 */
#include "platform/mini_game.h"

#include "engine/core/text.h"
#include "engine/net/http.h"
#include "framework/tips.h"
#include "platform/channel_logic.h"
#include "platform/channel_player.h"
#include "platform/native_bridge.h"
#include "platform/sdk_receive.h"
#include "util/debugger.h"

namespace {

MiniGame& Game() { return App::State<MiniGame>(); }

Task<engine::HttpAnswer> PostJson(Owner owner, const std::string& url, const std::string& json) {
  constexpr const char* kJson = "application/json;charset=UTF-8";
  return App::State<engine::Http>().Post(owner, url, json, {{"Content-Type", kJson}, {"Accept", kJson}});
}

// How the gateway is asked whether a login is genuine.
struct VerifyJson {
  int32_t gid = 100007, pid = 2;
  std::string openid, access_token, address;
  int32_t port = 0;
  DESCRIBE(gid, pid, openid, access_token, address, port)
};
struct VerifyLogin {
  int32_t code = 0;
  DESCRIBE(code)
};

// Both the end of each failed step here and the handler of the host's own "OnLoginFailed", where
// the text is what the host sent.
void LoginFailed(const std::string& why) {
  LogError("mini-game login: " + why);
  Utils::UI::OpenUITips("Tips_LoginFailed", true);
}

// Neither the question nor the answer is logged: both carry what logs the player in.
Task<> Verify(Owner owner, AccountInfo account) {
  const std::string server = ChannelPlayer::Current().GameServer();
  // Splits at the last colon: "host:8001" gives address "host" and port 8001. Without a colon npos
  // makes substr take the whole text, and the port stays 0.
  const size_t colon = server.rfind(':');
  VerifyJson question{
      .openid = account.openid, .access_token = account.token, .address = server.substr(0, colon)};
  if (colon != server.npos) question.port = engine::ParseOr0(server.substr(colon + 1));
  const engine::HttpAnswer answer =
      co_await PostJson(owner, ChannelLogic::GetVerifyOpenIdUrl(), engine::WriteRecord(question));
  if (!answer.reached) co_return LoginFailed(answer.error);
  // Kept before the verdict is read, so it holds the gateway's latest answer even when that answer
  // is a refusal.
  Game().verifyLogin = answer.body;
  VerifyLogin verdict;
  try {
    engine::ReadRecord(answer.body, verdict);
  } catch (const std::exception&) {
    // The exception's own words are left out, since they could quote the answer.
    co_return LoginFailed("the gateway's answer cannot be read");
  }
  if (verdict.code != 200) co_return LoginFailed("code " + std::to_string(verdict.code));
  // Set before EnterGame, so that whatever runs on entering already finds the openid that
  // invitations send.
  Game().player.openid = account.openid;
  Game().player.avatarUrl = account.avatar;
  ChannelPlayer::Current().EnterGame(account);
}

// The device id is needed for InitSdk; without it the chain stops here with a log entry and no
// tip.
void OnInitResult(const std::string& device) {
  if (device.empty()) return LogError("The mini-game's host has no device id");
  CallHost("InitSdk", {device});
}
void OnLoginSuccess(const std::string& answer) {
  const AccountInfo account = ReadAccount(AccountType::Wechat, answer);
  // Verify takes the account by value, because this handler returns while the request is still
  // under way.
  if (account.sucess)
    Spawn(Verify(App::Current().Lifetime(), account));
  else
    LoginFailed("no account");
}

// What the host wraps its answers in.
struct SharersResult {
  int32_t code = 0;  // 1: yes
  std::string param;
  DESCRIBE(code, param)
};
// What is inside; empty when the host says no.
template <class T>
std::optional<T> ReadShared(const std::string& text) {
  // The answer is JSON within JSON: param is a text that holds the second record, as in
  // {"code":1,"param":"{...}"}. It is parsed only when the code is 1, so a refusal may carry
  // anything there.
  SharersResult envelope;
  T inside;
  try {
    engine::ReadRecord(text, envelope);
    if (envelope.code != 1) return {};
    engine::ReadRecord(envelope.param, inside);
  } catch (const std::exception&) {  // its words may quote a token
    LogError("The mini-game's host cannot be understood");
    return {};
  }
  return inside;
}
// On a refusal or an unreadable text the earlier sharer stays and nobody is told.
void OnSharersReult(const std::string& text) {
  if (auto sharer = ReadShared<MiniGame::Sharer>(text)) {
    Game().sharer = *sharer;
    ChannelPlayer::Current().Invited();
  }
}
void OnFriendCouldStorage(const std::string& text) {
  // Unlike the sharer, the list is replaced every time: a refusal or an unreadable text leaves it
  // empty.
  Game().friends = ReadShared<std::vector<MiniGame::Friend>>(text).value_or(std::vector<MiniGame::Friend>());
}

struct InviteAnswer {
  int32_t code = 0;
  std::string data;
  DESCRIBE(code, data)
};

// Calls `accepted` with the answer's data; a failure is only logged.
Task<> PostInvite(Owner owner, std::string url, TextMap question, std::function<void(std::string)> accepted) {
  // The url, the question and the callback are parameters by value, so they outlast the caller,
  // which has returned before the answer comes.
  const engine::HttpAnswer answer = co_await PostJson(owner, url, engine::WriteRecord(question));
  if (!answer.reached) co_return LogError("mini-game invitation: " + answer.error);
  InviteAnswer verdict;
  engine::ReadRecord(answer.body, verdict);
  if (verdict.code != 200) co_return LogError("mini-game invitation: code " + std::to_string(verdict.code));
  accepted(verdict.data);
}

// SDKReceive searches this table by exact name. "OnUserProfile" has an empty handler so that the
// message counts as known and brings no warning.
constexpr NativeHandler kMessages[] = {
    {"OnInitResult", OnInitResult},
    {"OnLoginSuccess", OnLoginSuccess},
    {"OnLoginFailed", LoginFailed},
    {"OnSharersReult", OnSharersReult},
    {"OnFriendCouldStorage", OnFriendCouldStorage},
    {"OnUserProfile", [](const std::string&) {}},
    {"OnLogSuccess", Utils::Debugger::Log},
    {"OnLogFailed", LogError},
};

}  // namespace

std::span<const NativeHandler> MiniGame::Messages() { return kMessages; }

// The gateway's data becomes the token that ShareToFriend hands to the host. The id is captured by
// copy, since the reference may be gone by then.
void InviteWechatFriends(const std::string& userId) {
  const TextMap question{{"userid", userId}, {"openid", Game().player.openid}};
  Spawn(PostInvite(App::Current().Lifetime(), ChannelLogic::GetInviteUrl(), question,
                   [userId](std::string invitation) { ChannelLogic::ShareToFriend(invitation, userId); }));
}

void VerifyShareBeInvite(const std::string& userId) {
  // The token is the one OnSharersReult stored, so this belongs after ChannelPlayer::Invited;
  // before that the data is an empty text.
  const TextMap question{
      {"user_id", userId}, {"data", Game().sharer.token}, {"openid", Game().player.openid}};
  Spawn(PostInvite(App::Current().Lifetime(), ChannelLogic::GetBeinviteUrl(), question,
                   [](std::string) { Utils::Debugger::Log("Sharers Invaite Success !"); }));
}
