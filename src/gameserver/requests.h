#pragma once
// The bodies of all requests and replies other than remote calls. Client and embedded server share these
// records.
#include "gameserver/client.h"

namespace gameserver {

struct Login {       // "session/open" → Tokens, "account/link" → nothing
  std::string Kind;  // "device", "google", "gamecenter"
  std::string Id;    // the device's id or the platform's token
  GameCenterProof Proof;
  bool Create = false;
  DESCRIBE(Kind, Id, Proof, Create)
};
struct Tokens {  // "session/refresh" sends the second alone; "session/close" nothing
  std::string Auth, Refresh;
  DESCRIBE(Auth, Refresh)
};
// The part of a token before its first dot, as JSON in base 64. What follows is the server's own.
struct Claims {
  std::string UserId;
  int64_t Expires = 0;
  DESCRIBE(UserId, Expires)
};
struct ListRequest {  // "storage/list" → StoragePage
  std::string Collection, UserId, Cursor;
  int32_t Limit = 0;
  DESCRIBE(Collection, UserId, Cursor, Limit)
};
struct WriteRequest {  // "storage/write" → a text for the log
  std::vector<StorageObject> Objects;
  DESCRIBE(Objects)
};
struct NameRequest {  // "account/name"; "account" sends nothing → Account
  std::string UserName;
  DESCRIBE(UserName)
};

}  // namespace gameserver
