#pragma once
// Authenticates a store account (as opposed to a device) with the game server, and links it to the player who
// has played on this device as a guest.
#include "data/core/server_connection.h"
#include "platform/account_info.h"

struct PlatformSession {
  gameserver::SessionRef session;
  bool needs_link = false;  // it is the guest's session: call LinkPlatformAccount
};

// An unknown account gets the device's player, new or old. So a guest keeps his progress, and who cannot
// reach the store one day finds his own game. If that player has another store account, this one gets a new
// player.
Task<PlatformSession> OpenPlatformSession(std::shared_ptr<gameserver::Client> client, AccountInfo account,
                                          std::string device);
// A failure is shown as a toast; the player keeps playing as a guest.
Task<> LinkPlatformAccount(GameConnection connection, AccountInfo account);
