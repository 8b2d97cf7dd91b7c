#pragma once
// What the platform's own login answers; the session logs in with it.
#include <memory>
#include <string>

#include "engine/core/describe.h"

namespace gameserver {
struct GameCenterProof;
}

ENUM(AccountType, Visitor, Google, IOS, Wechat, Email);

constexpr double kStoreLoginSeconds = 36;  // the device may never answer

struct AccountInfo {
  AccountType loginType = AccountType::Visitor;
  bool sucess = false;  // the answer was of use
  std::string deviceID;
  std::string id;  // at the store's platform
  std::string token, avatar;
  std::string openid;  // of a mini-game
  std::shared_ptr<gameserver::GameCenterProof> gameCenterAccount;
};

// Reads an answer: "token@id" from Google, "token##openid" from a mini-game, from iOS the proof as JSON or as
// a listing { key = "value"; … }. A visitor needs none. What cannot be read is no success.
AccountInfo ReadAccount(AccountType kind, const std::string& answer);
