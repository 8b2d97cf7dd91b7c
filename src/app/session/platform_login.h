#pragma once
// Authenticates a store account (as opposed to a device) with the game server, and links it to the player who
// has played on this device as a guest.
#include "data/core/server_connection.h"
#include "platform/account_info.h"

struct PlatformSession {
  gameserver::SessionRef session;
  bool needs_link = false;  // it is the guest's session: call LinkPlatformAccount once logged in
};

// Nobody loses a guest's progress: if only the device is known, its player is used. If that player already
// has another store account, this account gets a new player.
Task<PlatformSession> OpenPlatformSession(std::shared_ptr<gameserver::Client> client, AccountInfo account,
                                          std::string device);
// A failure is shown as a toast; the player keeps playing as a guest.
Task<> LinkPlatformAccount(GameConnection connection, AccountInfo account);
