#pragma once
// The current connection to the game server, as features and screens see it: Global<ServerConnection>().
// InitController opens it and replaces it after a loss.
#include <memory>
#include <string>

#include "data/core/global.h"
#include "gameserver/client.h"
#include "gameserver/socket.h"

// The objects of one login. All four are set after it, or none.
struct GameConnection {
  std::shared_ptr<gameserver::Client> Client;
  gameserver::SessionRef Session;  // null after a sign-out
  gameserver::Account Account;
  std::shared_ptr<gameserver::Socket> Socket;
};

class ServerConnection : public Feature {
 public:
  GameConnection current;     // copy it before a wait: a reconnect replaces it
  bool inFight = false;       // a battle keeps running, without the overlay, while the game reconnects
  bool disconnected = false;  // reconnecting has been given up; the player is being asked
  bool pressed = false;       // the player has asked for something since all records were read
  PerLogin<bool> requestInitData{false};  // the login's loads are running
  // The player resets his account: what the game notes meanwhile must not reach the new one.
  PerLogin<bool> erasing{false};

  Event<std::string> Lost;  // raise it, with the reason, to start reconnecting
  Event<> Refreshed;        // the session was renewed ahead of its expiry
  Event<> Recovered;        // connected again after a loss; pushes sent meanwhile were missed
  // All records have been read again, because a new day has begun or the connection was lost for a while.
  // Screens that show what belongs to a day or may be over draw themselves anew, in OnRenewed.
  Event<> Renewed;
  // A call that is no read got no answer, so the server may or may not have executed it. Tells whether the
  // player has pressed for it.
  Event<bool> Unanswered;
};
