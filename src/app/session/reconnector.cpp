/*
 * Keeps one game connection alive by swapping sockets, counting tries and asking the player when
 * the tries run out. Adopt stores the connection, listens to its socket and connects it; a socket
 * that fails to connect leads through Reconnect to BeginCycle, and from then on Update spaces the
 * tries. A try refreshes the session and reconnects its socket, or logs in again if that cannot be
 * done. Everything here shares connection_, which may be replaced while a coroutine waits, so the
 * coroutines compare sockets after a wait before they act on the result.
 */
#include "app/session/reconnector.h"

#include "app/game_constants.h"
#include "app/init_controller.h"
#include "app/login_buttons.h"
#include "app/standalone_game.h"
#include "framework/message_box.h"
#include "platform/analytics.h"
#include "platform/channel_logic.h"

using gameserver::Failure;
using gameserver::SessionRef;
using gameserver::Socket;

namespace {

constexpr double kBetweenTries = 10;  // real seconds
constexpr int kTries = 5;

std::string ServerAddress() {
  const auto& at = App::State<GameConstants>();
  return at.ServerHost + " (" + std::to_string(at.ServerPort) + ")";
}

}  // namespace

void Reconnector::Adopt(const GameConnection& next) {
  // The old listeners end before the new ones are added, so a late Closed from the replaced socket
  // cannot start another connection.
  CloseSocket();
  connection_ = next;
  const Owner listeners = LifeOf(socket_listeners_);
  // A loss is first answered with one immediate attempt on the same socket. The cycle of tries
  // begins only if that attempt fails.
  next.Socket->Closed.Add(listeners, [this] {
    lost_ = true;
    Spawn(Connect(connection_.Socket, connection_.Session));
  });
  next.Socket->Connected.Add(listeners, [this] { Connected(); });
  next.Socket->Received.Add(listeners,
                            [this](const gameserver::Notification& n) { controller_.Received.Raise(n); });
  Spawn(Connect(next.Socket, next.Session));
}

void Reconnector::CloseSocket() {
  // Must come before Close: otherwise our own closing would raise Closed and be taken for a loss.
  socket_listeners_.EndLife();
  if (connection_.Socket) Spawn(connection_.Socket->Close());
}

Task<> Reconnector::Connect(std::shared_ptr<Socket> socket, SessionRef session) {
  if (socket->IsConnected() || !session) co_return;
  std::string why;
  try {
    co_await socket->Connect(session);
    co_return;
  } catch (const std::exception& e) {
    why = e.what();
  }
  // The socket was replaced during the attempt, so its failure says nothing about the present
  // connection.
  if (socket != connection_.Socket) co_return;
  LogWarning("Error connecting socket: " + why);
  ChannelLogic::SendShuShuEvent("Socket_Fail",
                                {{"Socket_Message", why}, {"Socket_Address", ServerAddress()}});
  if (state_ != DisconnectState::Disconnect) Reconnect("Socket Close");
}

void Reconnector::Connected() {
  SetState(DisconnectState::Normal);
  tries_ = 0;
  ChannelLogic::SendShuShuEvent("Socket_Success", {{"Socket_Address", ServerAddress()}});
  RaiseIfRecovered();
}

void Reconnector::RaiseIfRecovered() {
  // lost_ is cleared only when the socket is connected, so Recovered is raised once for a loss,
  // whether Connected or Try gets here first.
  if (connection_.Socket->IsConnected() && std::exchange(lost_, false))
    Global<ServerConnection>().Recovered.Raise();
}

void Reconnector::Reconnect(std::string reason) {
  LogInfo("reconnect: " + reason);
  ChannelLogic::SendShuShuEvent(
      "ServerReconnect",
      {{"reason", reason}, {"inFight", Global<ServerConnection>().inFight ? "true" : "false"}});
  lost_ = true;
  // Tries fail in more than one place; only the first tells something new. When they have ended, the player
  // is being asked.
  if (state_ == DisconnectState::Normal) BeginCycle();
}

void Reconnector::BeginCycle() {
  SetState(DisconnectState::Reconnect);
  // Nine seconds count as already waited, so the first try comes after one. If earlier tries still
  // count, wait_ stays as it was and a quickly failing socket cannot shorten the interval.
  if (tries_ == 0) wait_ = kBetweenTries - 1;
}

void Reconnector::Update() {
  if (state_ != DisconnectState::Reconnect) return;
  // Checked in each frame, so the overlay also appears when a battle ends during the tries.
  if (!overlay_ && !Global<ServerConnection>().inFight) overlay_.emplace(0);
  if (blocker_ == Blocker::StoreLogin) return;
  wait_ += Now().real_step;
  if (wait_ < kBetweenTries) return;
  wait_ -= kBetweenTries;
  // Counted from a fresh cycle, tries start after 1, 11, 21, 31 and 41 seconds; at 51 the sixth
  // count exceeds kTries and the player is asked.
  if (++tries_ <= kTries) return Spawn(Try());
  ChannelLogic::SendShuShuEvent("ServerBreak");
  AskToReconnect();
}

void Reconnector::AskToReconnect() {
  if (blocker_ == Blocker::Banned) return;
  SetState(DisconnectState::Disconnect);
  // Several failures can lead here while the box is open; it is opened once.
  if (std::exchange(asked_, true)) return;
  Utils::UI::OpenMsgBox({.OnOkEvent = {this, &Reconnector::Again},
                         .OnCancelEvent = {App::Current().Lifetime(), Utils::Game::RestartGame},
                         .content = "Tips_NetFail",
                         .okLabel = "Tips_Reconnect",
                         .cancelLabel = "Settings_Restart",
                         .language = true,
                         .mustAnswer = true});
}

void Reconnector::Again() {
  asked_ = false;
  tries_ = 0;
  // The login itself was interrupted, so it is started anew instead of entering the cycle of
  // tries.
  if (controller_.entering) {
    SetState(DisconnectState::Normal);
    if (controller_.LoginKind == "Google") return Utils::Game::GoogleLogin();  // its token may be used up
    return Spawn(Utils::Game::RequestEnterGame());
  }
  BeginCycle();
  // Update holds the tries until Resume, so the store has to be asked again or they would never go
  // on.
  if (blocker_ == Blocker::StoreLogin) Spawn(RefreshGoogleToken());
}

Task<> Reconnector::Try() {
  LogInfo("重新连接 " + std::to_string(Now().game));
  try {
    co_await RefreshSession();
    // Needed here too: Connect returns at once for a socket that is already connected, and then
    // Connected is not called.
    RaiseIfRecovered();
  } catch (const std::exception& e) {
    LogWarning(std::string("reconnect: ") + e.what());
  }
}

Task<> Reconnector::RefreshSession() {
  // A copy, because connection_ refers to the shared connection and Adopt may change it during the
  // wait.
  const GameConnection old = connection_;
  if (old.Session) {
    try {
      co_await old.Client->Refresh(old.Session);
      if (old.Socket != connection_.Socket) co_return;  // another try was quicker
      Spawn(Connect(old.Socket, old.Session));
      // Back to Normal before the socket stands, so that a later failure in Connect can begin a
      // new cycle.
      SetState(DisconnectState::Normal);
      if (old.Socket->IsConnected()) tries_ = 0;  // else they count until the line stands
      co_return;
    } catch (const std::exception& e) {
      auto* failure = dynamic_cast<const Failure*>(&e);
      // Without an answer the server has not rejected the tokens, so they are kept.
      const bool no_answer = failure && failure->kind == Failure::Transport;
      if (!no_answer) controller_.tokens.Clear(connection_.Session);  // or the login would try them again
      LogInfo(std::string("重新登录重连 ") + e.what());
    }
  }
  co_await controller_.Login(true);
}

Task<> Reconnector::RefreshGoogleToken() {
  co_await Delay(1);
  const AccountInfo account = co_await Utils::Game::AnswerInTime(ChannelLogic::GoogleLogin());
  if (!account.sucess) co_return AskToReconnect();
  controller_.curAccount = account;
  Resume();
}

void Reconnector::Ban() {
  SetState(DisconnectState::Disconnect);
  blocker_ = Blocker::Banned;
}

void Reconnector::WaitForStoreLogin() {
  blocker_ = Blocker::StoreLogin;
  Spawn(RefreshGoogleToken());
}

void Reconnector::Resume() { blocker_ = Blocker::None; }

// The one place that changes state_, which keeps the overlay and the shared disconnected flag in
// step with it.
void Reconnector::SetState(DisconnectState state) {
  state_ = state;
  if (state != DisconnectState::Reconnect) overlay_.reset();
  Global<ServerConnection>().disconnected = state == DisconnectState::Disconnect;
}
