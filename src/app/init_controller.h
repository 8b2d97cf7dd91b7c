#pragma once
// The player's session with the game server: how it is opened, kept alive, and found again after a loss.
//
//   ClientEntry::initController()->curAccount = account;   // of the platform's login
//   co_await ClientEntry::initController()->Login(false);
//
// The buttons of the login screen call Utils::Game, see login_buttons.h.
#include <memory>
#include <string>

#include "data/core/server_connection.h"
#include "framework/client_entry.h"
#include "platform/account_info.h"

// The kind of the last login as it is stored. Select: the player chooses on the login screen.
ENUM(LoginType, None, Visitor, Google, IOS, Email, Select, Wechat);

class InitController : public IGameFrameworkComponent {
 public:
  enum DisconnectState { Normal, Reconnect_, Disconnect };  // Reconnect_: the cycle runs

  AccountInfo curAccount;
  std::string LoginKind;  // of the button that was pressed, for reports
  const GameConnection& connection() const { return connection_; }
  DisconnectState NetState() const { return state_; }

  // Opens a session for curAccount, with a socket and the account's record. Throws when it cannot; the player
  // has been told why, but not what to do. With `reconnect` the stored session may serve again.
  Task<> Login(bool reconnect);
  // What every lost connection ends in. The button looks for it again, or runs the login again.
  void AskToReconnect();

  void Reconnect(std::string reason);  // the connection is lost: tries every ten seconds, then asks
  void LoginOut(bool restart);

  std::string GetDeviceId();
  static LoginType GetLoginType();
  static void SetLoginType(LoginType type);

  Event<gameserver::Notification> Received;  // what the server says by itself, whichever socket it takes

  bool entering = false;  // the player is on his way into the game
  DESCRIBE()

 private:
  void OnInitComponent() override;
  void Update() override;
  void OnQuit() override;

  Task<gameserver::SessionRef> OpenSession(std::shared_ptr<gameserver::Client> client, bool reconnect);
  Task<gameserver::SessionRef> Restore(std::shared_ptr<gameserver::Client> client);
  Task<gameserver::SessionRef> PlatformSession(std::shared_ptr<gameserver::Client> client,
                                               std::string device);
  Task<gameserver::SessionRef> Authenticate(std::shared_ptr<gameserver::Client> client, bool create);
  Task<> BindPlatform(GameConnection to);
  Task<> Logout(GameConnection of);
  void ProcessNetError(const std::exception& e);
  void KeepTokens(const gameserver::SessionRef& session);
  void ForgetTokens();

  void TakeSocket(const GameConnection& next);
  Task<> Connect(std::shared_ptr<gameserver::Socket> socket, gameserver::SessionRef session);
  void Connected();
  void BeginCycle();
  void Again();
  Task<> Try();
  Task<> RefreshSession();
  Task<> RefreshGoogleToken();
  void Back();

  GameConnection& connection_ = Global<ServerConnection>().current;
  Living ears_;  // hear the newest socket
  DisconnectState state_ = Normal;
  double wait_ = 0;  // grows until the next try
  int tries_ = 0;
  bool lost_ = false;
  bool link_platform_ = false;   // the platform's account will belong to the device's
  bool platform_waits_ = false;  // its login is renewed first
  std::string kept_token_;
  bool banned_ = false;
  bool asked_ = false;  // the question is open
};

namespace ClientEntry {
inline Ref<InitController> initController() { return Find<InitController>(); }
}  // namespace ClientEntry
