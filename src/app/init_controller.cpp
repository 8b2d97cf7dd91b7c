#include "app/init_controller.h"

#include "app/game_constants.h"
#include "app/login_buttons.h"
#include "app/standalone_game.h"
#include "data/core/overlay.h"
#include "engine/core/text.h"
#include "engine/host/device.h"
#include "engine/services/settings.h"
#include "platform/analytics.h"
#include "platform/channel_logic.h"
#include "ui/screens/common/message_box.h"
#include "ui/screens/common/tips.h"
#include "util/time_help.h"

REGISTER(InitController);

using gameserver::Client;
using gameserver::Failure;
using gameserver::SessionRef;
using gameserver::Socket;

namespace {

constexpr double kBetweenTries = 10;  // real seconds
constexpr int kTries = 5;

constexpr const char* kAuthToken = "0539";
constexpr const char* kRefreshToken = "0540";
constexpr const char* kDeviceId = "0541";
constexpr const char* kLastLogin = "LastLoginAccount_key";

bool Says(const std::exception& e, std::string_view text) {
  return std::string_view(e.what()).find(text) != std::string_view::npos;
}
bool NobodyThere(const std::exception& e) { return Says(e, "User account not found"); }

std::string ServerAddress() {
  const auto& at = App::State<GameConstants>();
  return at.ServerHost + " (" + std::to_string(at.ServerPort) + ")";
}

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

}  // namespace

LoginType InitController::GetLoginType() {
  return LoginType(App::State<engine::Settings>().Get(kLastLogin, 0));
}
void InitController::SetLoginType(LoginType type) {
  auto& settings = App::State<engine::Settings>();
  settings.Set(kLastLogin, int32_t(type));
  settings.Save();
}
std::string InitController::GetDeviceId() {
  const std::string kept = App::State<engine::Secrets>().Get(kDeviceId, "");
  return kept.empty() ? App::State<engine::Device>().Id() : kept;
}

void InitController::OnInitComponent() {
  auto& server = Global<ServerConnection>();
  server.Lost.Add(this, &InitController::Reconnect);
  server.Refreshed.Add(Owner(*this), [this] { platform_waits_ = false; });
}

// ---- sessions

Task<> InitController::Login(bool reconnect) {
  platform_waits_ = banned_ = false;
  if (curAccount.loginType == AccountType::Visitor && !curAccount.deviceID.empty()) {
    auto& secrets = App::State<engine::Secrets>();
    secrets.Set(kDeviceId, curAccount.deviceID);
    secrets.Save();
  }
  ChannelLogic::SendShuShuEvent("Socket_Start");
  const auto& at = App::State<GameConstants>();
  auto link = App::State<gameserver::Network>().Open(
      {at.ServerScheme, at.ServerHost, at.ServerPort, App::State<ServerHosts>().ServerKey});
  GameConnection next;
  next.Client = MakeOwn<Client>(link);
  next.Socket = MakeOwn<Socket>(link);
  try {
    auto opening = OpenSession(next.Client, reconnect);
    next.Session = co_await opening;
    auto fetching = next.Client->GetAccount(next.Session);
    next.Account = co_await fetching;
  } catch (const std::exception& e) {
    ProcessNetError(e);
    throw;
  }
  TakeSocket(next);
  if (curAccount.loginType == AccountType::Google || curAccount.loginType == AccountType::IOS)
    ChannelLogic::SetShuShuUserProperties("login_binding_time", Utils::TimeHelp::TimeToUTCFullString(0, true),
                                          "user_setOnce");
  ChannelLogic::SetTapjoyUserid(next.Account.User.Id);
  Spawn(Connect(next.Socket, next.Session));
  Spawn(BindPlatform(next));
}

Task<SessionRef> InitController::OpenSession(std::shared_ptr<Client> client, bool reconnect) {
  const LoginType kind = StoredAs(curAccount.loginType);
  SessionRef session;
  if (reconnect && kind == GetLoginType() && kind != LoginType::Wechat && kind != LoginType::Email) {
    auto restoring = Restore(client);
    session = co_await restoring;
  }
  if (!session) {
    if (kind == LoginType::Email) throw Failure(Failure::Login, "there is no login by e-mail");
    const bool by_device = kind == LoginType::Visitor || kind == LoginType::Wechat;
    const std::string device = curAccount.deviceID.empty() ? GetDeviceId() : curAccount.deviceID;
    auto fresh = by_device ? client->AuthenticateDevice(device, true) : PlatformSession(client, device);
    session = co_await fresh;
  }
  KeepTokens(session);
  SetLoginType(kind);
  co_return session;
}

// The session of the tokens that are kept, if it still has a day to live or can be refreshed.
Task<SessionRef> InitController::Restore(std::shared_ptr<Client> client) {
  auto& secrets = App::State<engine::Secrets>();
  auto session = gameserver::Session::Restore(secrets.Get(kAuthToken, ""), secrets.Get(kRefreshToken, ""));
  if (!session || !session->HasExpired(Now().unix_ms / 1000 + Utils::TimeHelp::day)) co_return session;
  try {
    auto refreshing = client->Refresh(session);
    session = co_await refreshing;
  } catch (const std::exception&) {
    session = nullptr;
  }
  co_return session;
}

Task<SessionRef> InitController::Authenticate(std::shared_ptr<Client> client, bool create) {
  if (curAccount.loginType == AccountType::Google)
    return client->AuthenticateGoogle(curAccount.token, create);
  return client->AuthenticateGameCenter(*curAccount.gameCenterAccount, create);
}

// Nobody loses what he has played as a guest: if only the device is known, its player is linked to the
// platform's profile. One who has a profile already is somebody else, and this one begins anew.
Task<SessionRef> InitController::PlatformSession(std::shared_ptr<Client> client, std::string device) {
  const bool proven = curAccount.loginType == AccountType::Google || curAccount.gameCenterAccount;
  SessionRef session;
  if (proven) {
    try {
      auto known = Authenticate(client, false);
      session = co_await known;
      co_return session;
    } catch (const Failure& f) {
      if (!NobodyThere(f)) throw;
    }
  }
  try {
    auto guest = client->AuthenticateDevice(device, !proven);
    session = co_await guest;
    auto asking = client->GetAccount(session);
    const gameserver::Account account = co_await asking;
    const bool taken = curAccount.loginType == AccountType::Google && !account.User.GoogleId.empty();
    link_platform_ = proven && !taken;
    if (!taken) co_return session;
  } catch (const Failure& f) {
    if (!NobodyThere(f)) throw;
  }
  auto created = Authenticate(client, true);
  session = co_await created;
  co_return session;
}

Task<> InitController::BindPlatform(GameConnection to) {
  if (!std::exchange(link_platform_, false)) co_return;
  try {
    auto linking = curAccount.loginType == AccountType::Google
                       ? to.Client->LinkGoogle(to.Session, curAccount.token)
                       : to.Client->LinkGameCenter(to.Session, *curAccount.gameCenterAccount);
    co_await linking;
  } catch (const std::exception& e) {  // he plays on as he is
    LogWarning(std::string("link: ") + e.what());
    Utils::UI::OpenUITips(e.what(), false);
  }
}

void InitController::KeepTokens(const SessionRef& session) {
  if (!session || session->AuthToken == kept_token_) return;
  kept_token_ = session->AuthToken;
  auto& secrets = App::State<engine::Secrets>();
  secrets.Set(kAuthToken, session->AuthToken);
  secrets.Set(kRefreshToken, session->RefreshToken);
  secrets.Save();
}

void InitController::ForgetTokens() {
  kept_token_ = connection_.Session ? connection_.Session->AuthToken : "";  // or Update would store it again
  auto& secrets = App::State<engine::Secrets>();
  secrets.Remove(kAuthToken);
  secrets.Remove(kRefreshToken);
  secrets.Save();
}

void InitController::LoginOut(bool restart) {
  ChannelLogic::SignOut();
  if (connection_.Session) Spawn(Logout(connection_));
  connection_.Session = nullptr;
  ForgetTokens();
  if (App::State<BuildSettings>().platfrom != PlatformType::IOS) curAccount = {};
  SetLoginType(LoginType::Select);
  if (restart) Utils::Game::RestartGame();
}
Task<> InitController::Logout(GameConnection of) {
  try {
    auto leaving = of.Client->Logout(of.Session);
    co_await leaving;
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
    state_ = Disconnect;
    banned_ = true;
    ChannelLogic::SetShuShuUserProperties("block_state", "封禁", "user_set");
    Utils::UI::OpenMsgBox({.OnOkEvent = {App::Current().Lifetime(), Utils::Game::RestartGame},
                           .content = "Notification_Baned_Content",
                           .language = true,
                           .onlyOK = true,
                           .mustAnswer = true});
  } else if (Says(e, "Could not authenticate Google profile")) {
    const bool in_cycle = state_ == Reconnect_;
    Utils::UI::OpenUITips(e.what(), false);
    const AccountInfo account = curAccount;
    LoginOut(false);
    if (in_cycle) {
      curAccount = account;
      platform_waits_ = true;
      Spawn(RefreshGoogleToken());
    }
  } else if (state_ != Reconnect_) {  // the cycle asks when it has given up
    if (std::string_view(e.what()) == "Cannot resolve destination host")
      Utils::UI::OpenUITips("Tips_NetFail", true);
    if (Says(e, "Cannot connect to destination host")) Utils::UI::OpenUITips(e.what(), false);
  }
  Overlay::Release();
}

// ---- the line on which the server speaks

void InitController::TakeSocket(const GameConnection& next) {
  ears_.EndLife();
  if (connection_.Socket) Spawn(connection_.Socket->Close());
  connection_ = next;
  const Owner ears = LifeOf(ears_);
  next.Socket->Closed.Add(ears, [this] {
    lost_ = true;
    Spawn(Connect(connection_.Socket, connection_.Session));
  });
  next.Socket->Connected.Add(ears, [this] { Connected(); });
  next.Socket->Received.Add(ears, [this](const gameserver::Notification& n) { Received.Raise(n); });
}

Task<> InitController::Connect(std::shared_ptr<Socket> socket, SessionRef session) {
  if (socket->IsConnected() || !session) co_return;
  std::string why;
  try {
    auto connecting = socket->Connect(session);
    co_await connecting;
    co_return;
  } catch (const std::exception& e) {
    why = e.what();
  }
  if (socket != connection_.Socket) co_return;
  LogWarning("Error connecting socket: " + why);
  ChannelLogic::SendShuShuEvent("Socket_Fail",
                                {{"Socket_Message", why}, {"Socket_Address", ServerAddress()}});
  if (state_ != Disconnect) Reconnect("Socket Close");
}

void InitController::Connected() {
  if (state_ == Reconnect_) Overlay::Release();
  state_ = Normal;
  tries_ = 0;
  ChannelLogic::SendShuShuEvent("Socket_Success", {{"Socket_Address", ServerAddress()}});
  Back();
}

void InitController::Back() {
  if (connection_.Socket->IsConnected() && std::exchange(lost_, false))
    Global<ServerConnection>().Recovered.Raise();
}

void InitController::OnQuit() {
  ChannelLogic::GoogleEvent("logout", {{"duration", engine::ToText(Now().real, 2)}});
  ears_.EndLife();
  if (connection_.Socket) Spawn(connection_.Socket->Close());
}

// ---- after a loss

void InitController::Reconnect(std::string reason) {
  LogInfo("reconnect: " + reason);
  ChannelLogic::SendShuShuEvent(
      "ServerReconnect",
      {{"reason", reason}, {"inFight", Global<ServerConnection>().inFight ? "true" : "false"}});
  lost_ = true;
  // Tries fail in more than one place; only the first tells something new. When they have ended, the player
  // is being asked.
  if (state_ == Normal) BeginCycle();
}
void InitController::BeginCycle() {
  state_ = Reconnect_;
  if (tries_ == 0) wait_ = kBetweenTries - 1;
}

void InitController::Update() {
  KeepTokens(connection_.Session);  // whoever refreshed it, and be it the client by itself
  if (state_ != Reconnect_) return;
  if (!Global<ServerConnection>().inFight) Overlay::Lock(0);
  if (platform_waits_) return;
  wait_ += Now().real_step;
  if (wait_ < kBetweenTries) return;
  wait_ -= kBetweenTries;
  if (++tries_ <= kTries) return Spawn(Try());
  ChannelLogic::SendShuShuEvent("ServerBreak");
  AskToReconnect();
}

void InitController::AskToReconnect() {
  if (banned_) return;  // he has been told, and there is no other way
  state_ = Disconnect;  // nothing covers the question
  Overlay::Release();
  if (std::exchange(asked_, true)) return;
  Utils::UI::OpenMsgBox({.OnOkEvent = {this, &InitController::Again},
                         .OnCancelEvent = {App::Current().Lifetime(), Utils::Game::RestartGame},
                         .content = "Tips_NetFail",
                         .okLabel = "Tips_Reconnect",
                         .cancelLabel = "Tips_Exit",
                         .language = true,
                         .mustAnswer = true});
}
void InitController::Again() {
  asked_ = false;
  tries_ = 0;
  if (entering) {
    state_ = Normal;
    if (LoginKind == "Google") return Utils::Game::GoogleLogin();  // its token may be used up
    Overlay::Lock(0.35f);
    return Spawn(Utils::Game::RequestEnterGame());
  }
  BeginCycle();
  if (platform_waits_) Spawn(RefreshGoogleToken());
}

Task<> InitController::Try() {
  LogInfo("重新连接 " + std::to_string(Now().game));
  try {
    auto refreshing = RefreshSession();
    co_await refreshing;
    Back();
  } catch (const std::exception& e) {
    LogWarning(std::string("reconnect: ") + e.what());
  }
}

Task<> InitController::RefreshSession() {
  const GameConnection old = connection_;
  if (old.Session) {
    try {
      auto refreshing = old.Client->Refresh(old.Session);
      co_await refreshing;
      if (old.Socket != connection_.Socket) co_return;  // another try was quicker
      Spawn(Connect(old.Socket, old.Session));
      Overlay::Release();
      state_ = Normal;
      if (old.Socket->IsConnected()) tries_ = 0;  // else they count until the line stands
      co_return;
    } catch (const std::exception& e) {
      auto* failure = dynamic_cast<const Failure*>(&e);
      const bool no_answer = failure && failure->kind == Failure::Transport;
      if (!no_answer) ForgetTokens();  // or the login would try them again
      LogInfo(std::string("重新登录重连 ") + e.what());
    }
  }
  auto login = Login(true);
  co_await login;
}

// The platform's login has run out; the tries wait for a new one.
Task<> InitController::RefreshGoogleToken() {
  co_await Delay(1);
  auto signing = ChannelLogic::GoogleLogin();
  curAccount = co_await signing;
  if (curAccount.sucess) {
    platform_waits_ = false;
    co_return;
  }
  AskToReconnect();
}
