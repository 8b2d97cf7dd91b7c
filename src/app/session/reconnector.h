#pragma once
// Keeps the socket to the game server open. After a loss it retries after one second and then every ten, and
// after five tries asks the player whether to reconnect or restart the game. It is a part of InitController.
#include <optional>

#include "data/core/overlay.h"
#include "data/core/server_connection.h"

class InitController;

enum class DisconnectState {
  Normal,
  Reconnect,  // retrying
  Disconnect  // given up: the player is being asked
};

class Reconnector : public Living {
 public:
  explicit Reconnector(InitController& controller) : controller_(controller) {}
  DisconnectState State() const { return state_; }
  void Update();  // every frame

  void Adopt(const GameConnection& next);  // closes the old socket and connects the new one
  void CloseSocket();

  void Reconnect(std::string reason);  // starts retrying, unless it does already
  void AskToReconnect();               // stops retrying and shows the question

  void Ban();                // stops for good: a banned player is not asked
  void WaitForStoreLogin();  // pauses the tries until the store has issued a new token
  void Resume();             // ends both

 private:
  void SetState(DisconnectState state);
  Task<> Connect(std::shared_ptr<gameserver::Socket> socket, gameserver::SessionRef session);
  void Connected();
  void RaiseIfRecovered();
  void BeginCycle();
  void Again();
  Task<> Try();
  Task<> RefreshSession();
  Task<> RefreshGoogleToken();

  enum class Blocker { None, Banned, StoreLogin };

  InitController& controller_;
  GameConnection& connection_ = Global<ServerConnection>().current;
  Living socket_listeners_;  // owns the subscriptions to the newest socket
  DisconnectState state_ = DisconnectState::Normal;
  Blocker blocker_ = Blocker::None;
  std::optional<Overlay> overlay_;  // while it retries; a battle goes on without it
  double wait_ = 0;                 // real seconds since the last try
  int tries_ = 0;
  bool lost_ = false;   // pushes may have been missed
  bool asked_ = false;  // the question is open
};
