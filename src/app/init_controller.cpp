/*
 * Opens, renews and ends the player's session with the game server. Login connects, gets a session
 * through OpenSession, reads the account and hands the finished connection to the reconnector;
 * curAccount must say beforehand who logs in. The counter logins_ ties the steps together: each
 * new login raises it, and older ones stop at their next check. Tokens, device id and kind of
 * login are kept on the device for later logins. ProcessNetError decides what the player sees
 * after a failure, and LoginOut discards the session.
 */
#include "app/init_controller.h"

#include "app/game_constants.h"
#include "app/standalone_game.h"
#include "data/settings/account_operations.h"
#include "engine/core/text.h"
#include "engine/host/device.h"
#include "engine/services/settings.h"
#include "framework/message_box.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "platform/channel_logic.h"
#include "util/time_help.h"

REGISTER(InitController);

using gameserver::Client;
using gameserver::Failure;
using gameserver::SessionRef;
using gameserver::Socket;

namespace {

constexpr const char* kDeviceId = "0541";
constexpr const char* kLastLogin = "LastLoginAccount_key";

// Refusals are recognised by a part of their message, so a new wording on the server would send
// them into the branch that only logs and reports.
bool Says(const std::exception& e, std::string_view text) {
  return std::string_view(e.what()).find(text) != std::string_view::npos;
}

// The result can depend on the stored kind: a Visitor account gives Wechat if the last login was
// Wechat, and Visitor otherwise.
LoginType StoredAs(AccountType type) {
  switch (type) {
    case AccountType::Google:
      return LoginType::Google;
    case AccountType::IOS:
      return LoginType::IOS;
    case AccountType::Email:
      return LoginType::Email;
    default:  // the mini-game's players are known by their device, too
      return InitController::GetLoginType() == LoginType::Wechat ? LoginType::Wechat : LoginType::Visitor;
  }
}

bool IsKnownByDevice(LoginType kind) { return kind == LoginType::Visitor || kind == LoginType::Wechat; }

}  // namespace

LoginType InitController::GetLoginType() {
  return LoginType(App::State<engine::Settings>().Get(kLastLogin, 0));
}
void InitController::SetLoginType(LoginType type) {
  auto& settings = App::State<engine::Settings>();
  settings.Set(kLastLogin, int32_t(type));
  settings.Save();
}
// The kept id goes before the device's own, so a player known by his device stays the same one
// even if the device later reports another id. Login writes it.
std::string InitController::GetDeviceId() {
  const std::string kept = App::State<engine::Secrets>().Get(kDeviceId, "");
  return kept.empty() ? App::State<engine::Device>().Id() : kept;
}

void InitController::OnInitComponent() {
  auto& server = Global<ServerConnection>();
  server.Lost.Add(this, &InitController::Reconnect);
  auto& operations = Global<AccountOperations>();
  operations.SignOutRequested.Add(this, &InitController::LoginOut);
  // A later reconnect logs in with curAccount, so it has to follow when the player links another
  // account.
  operations.Linked.Add(Owner(*this), [this](const AccountInfo& account) { curAccount = account; });
  server.Refreshed.Add(Owner(*this), [this] { reconnector_.Resume(); });
}

Task<> InitController::Login(bool reconnect) {
  reconnector_.Resume();
  // A reconnect keeps the number, a new login takes the next. If a reconnect began at 1 and a new
  // login makes it 2, the reconnect finds 1 != 2 after its wait and ends.
  if (!reconnect) ++logins_;
  const int login = logins_;
  if (IsKnownByDevice(StoredAs(curAccount.loginType)) && !curAccount.deviceID.empty()) {
    auto& secrets = App::State<engine::Secrets>();
    secrets.Set(kDeviceId, curAccount.deviceID);
    secrets.Save();
  }
  ChannelLogic::SendShuShuEvent("Socket_Start");
  const auto& at = App::State<GameConstants>();
  auto link = App::State<gameserver::Network>().Open(
      {at.ServerScheme, at.ServerHost, at.ServerPort, App::State<ServerHosts>().ServerKey});
  // Filled as a local, so a failure on the way leaves the connection held until now in place.
  GameConnection next;
  next.Client = MakeOwn<Client>(link);
  next.Socket = MakeOwn<Socket>(link);
  try {
    const PlatformSession opened = co_await OpenSession(next.Client, reconnect);
    next.Session = opened.session;
    if (opened.needs_link) co_await LinkPlatformAccount(next, curAccount);  // the account then names it
    next.Account = co_await next.Client->GetAccount(next.Session);
  } catch (const std::exception& e) {
    // Comes before the error is handled, so that a login already replaced shows the player no
    // message and does not sign him out.
    StopIfReplaced(login);
    ProcessNetError(e);
    throw;
  }
  StopIfReplaced(login);
  // All that is held is another player's when he has chosen another store account.
  const std::string& before = connection_.Account.User.Id;
  // An empty id means that no account was held, so there is nothing to compare. The return stands
  // before Adopt, so the other player's connection is not taken into the running game.
  if (reconnect && !before.empty() && before != next.Account.User.Id) co_return Utils::Game::RestartGame();
  reconnector_.Adopt(next);
  if (curAccount.loginType == AccountType::Google || curAccount.loginType == AccountType::IOS)
    ChannelLogic::SetShuShuUserProperties("login_binding_time", Utils::TimeHelp::TimeToUTCFullString(0, true),
                                          "user_setOnce");
  ChannelLogic::SetTapjoyUserid(next.Account.User.Id);
}

Task<PlatformSession> InitController::OpenSession(std::shared_ptr<Client> client, bool reconnect) {
  const LoginType kind = StoredAs(curAccount.loginType);
  const int login = logins_;
  PlatformSession opened;
  // Stored tokens serve only a reconnect of the same kind as the last login: Google after Google
  // tries them, Google after Visitor does not. If they give no session, the full login below
  // follows.
  if (reconnect && kind == GetLoginType() && kind != LoginType::Wechat && kind != LoginType::Email)
    opened.session = co_await StoredTokens::Restore(client);
  if (!opened.session) {
    if (kind == LoginType::Email) throw Failure(Failure::Login, "there is no login by e-mail");
    const std::string device = curAccount.deviceID.empty() ? GetDeviceId() : curAccount.deviceID;
    if (IsKnownByDevice(kind))
      opened.session = co_await client->AuthenticateDevice(device, true);
    else
      opened = co_await OpenPlatformSession(client, curAccount, device);
  }
  // The waits above may have let a newer login start. Without this check a late answer would put
  // its tokens and kind over the newer ones.
  StopIfReplaced(login);
  tokens.Save(opened.session);
  SetLoginType(kind);
  co_return opened;
}

void InitController::StopIfReplaced(int login) const {
  if (login != logins_) throw engine::Ended{};
}

void InitController::LoginOut(bool restart) {
  ChannelLogic::SignOut();
  if (connection_.Session) Spawn(Logout(connection_));
  // Update saves the tokens of this session, so it must be gone before they are cleared; otherwise
  // the next Update would store them again.
  connection_.Session = nullptr;
  tokens.Clear(nullptr);
  if (App::State<BuildSettings>().platfrom != PlatformType::IOS) curAccount = {};
  // StoredAs does not return Select, so the next OpenSession finds a different kind and does not
  // try stored tokens.
  SetLoginType(LoginType::Select);
  if (restart) Utils::Game::RestartGame();
}

// Takes the connection by value: LoginOut drops its own session right after the start, while this
// task still needs one to send.
Task<> InitController::Logout(GameConnection of) {
  try {
    co_await of.Client->Logout(of.Session);
  } catch (const std::exception&) {  // it ends by itself
  }
}

void InitController::ProcessNetError(const std::exception& e) {
  LogWarning(std::string("login: ") + e.what());
  const std::string first_login = App::State<engine::Settings>().Get(GameConstants::LocalLoginTag, "0");
  ChannelLogic::GoogleEvent("login_error", {{"first_login", first_login}, {"error_type", e.what()}});
  ChannelLogic::SendShuShuEvent(
      "login_error", {{"first_login", first_login}, {"login_type", LoginKind}, {"error_type", e.what()}});
  if (Says(e, "User account banned")) {
    reconnector_.Ban();
    ChannelLogic::SetShuShuUserProperties("block_state", "封禁", "user_set");
    Utils::UI::OpenMsgBox({.OnOkEvent = {App::Current().Lifetime(), Utils::Game::RestartGame},
                           .content = "Notification_Baned_Content",
                           .language = true,
                           .onlyOK = true,
                           .mustAnswer = true});
  } else if (Says(e, "Could not authenticate Google profile")) {
    const bool in_cycle = NetState() == DisconnectState::Reconnect;
    Utils::UI::OpenUITips("Tips_LoginFailed", true);
    // LoginOut empties curAccount except on iOS, so a copy is kept and put back during a
    // reconnect, which still has to know the store account it is waiting for.
    const AccountInfo account = curAccount;
    LoginOut(false);
    if (in_cycle) {
      curAccount = account;
      reconnector_.WaitForStoreLogin();
    }
  }  // for all else, the question whether to try again says enough
}

void InitController::OnQuit() {
  ChannelLogic::GoogleEvent("logout", {{"duration", engine::ToText(Now().real, 2)}});
  reconnector_.CloseSocket();
}

void InitController::Update() {
  // Done before the reconnector runs, which may exchange the connection.
  tokens.Save(connection_.Session);  // the client may have refreshed the session by itself
  reconnector_.Update();
}
