#pragma once
// Logs the player in to the game server and out again. Tokens, store accounts and reconnecting are in
// session/; features use the resulting connection through Global<ServerConnection>().
//
//   ClientEntry::initController()->curAccount = account;   // from the platform's login
//   co_await ClientEntry::initController()->Login(false);
//
// The buttons of the login screen call Utils::Game, see login_buttons.h.
#include <memory>
#include <optional>
#include <string>

#include "app/session/platform_login.h"
#include "app/session/reconnector.h"
#include "app/session/stored_tokens.h"
#include "data/core/overlay.h"
#include "framework/client_entry.h"

// The kind of the last login as it is stored. Select: the player chooses on the login screen.
ENUM(LoginType, None, Visitor, Google, IOS, Email, Select, Wechat);

class InitController : public IGameFrameworkComponent {
 public:
  AccountInfo curAccount;
  std::string LoginKind;            // of the button that was pressed, for reports
  std::optional<Overlay> entering;  // the player is logging in and has not reached the game yet
  StoredTokens tokens;
  const GameConnection& connection() const { return connection_; }
  DisconnectState NetState() const { return reconnector_.State(); }

  // Opens a session for curAccount, fetches the account and connects the socket. On failure it tells the
  // player why and throws. With `reconnect` the stored session may be reused.
  Task<> Login(bool reconnect);
  void LoginOut(bool restart);

  void Reconnect(std::string reason) { reconnector_.Reconnect(std::move(reason)); }
  void AskToReconnect() { reconnector_.AskToReconnect(); }

  std::string GetDeviceId();
  static LoginType GetLoginType();
  static void SetLoginType(LoginType type);

  Event<gameserver::Notification> Received;  // the server's pushes, from whichever socket is current
  DESCRIBE()

 private:
  void OnInitComponent() override;
  void Update() override;
  void OnQuit() override;

  Task<PlatformSession> OpenSession(std::shared_ptr<gameserver::Client> client, bool reconnect);
  void StopIfReplaced(int login) const;  // a newer login has begun: this one changes nothing more
  Task<> Logout(GameConnection of);
  void ProcessNetError(const std::exception& e);

  GameConnection& connection_ = Global<ServerConnection>().current;
  Reconnector reconnector_{*this};
  int logins_ = 0;  // that the player has begun
};

namespace ClientEntry {
inline Ref<InitController> initController() { return Find<InitController>(); }
}  // namespace ClientEntry
