#pragma once
// A mini-game runs inside a host of its own, which logs the player in, shares invitations and knows his
// friends. Its messages arrive through SDKReceive.
#include <span>
#include <string>
#include <vector>

#include "engine/core/describe.h"

struct NativeHandler;

struct MiniGame {
  struct Sharer {  // who invited the player
    std::string sharers, token;
    DESCRIBE(sharers, token)
  };
  struct Friend {
    std::string avatarUrl, nickname, openid;
    DESCRIBE(avatarUrl, nickname, openid)
  };
  Sharer sharer;  // the token goes into the check of the invited
  std::vector<Friend> friends;
  Friend player;            // as the host knows him
  std::string verifyLogin;  // the gateway's answer to the last login, for "rpc_login_sync_city"

  static std::span<const NativeHandler> Messages();
};

// Gets an invitation from the gateway, and shares it with the player's friends on the host.
void InviteWechatFriends(const std::string& userId);
// Tells the gateway whose invitation the player has followed.
void VerifyShareBeInvite(const std::string& userId);
