#pragma once
// The session's tokens in the device's secret store, so that a reconnect needs no new authentication.
#include <memory>
#include <string>

#include "gameserver/client.h"

class StoredTokens {
 public:
  void Save(const gameserver::SessionRef& session);  // writes only when the token has changed
  // Removes the tokens. Those of `current` are not saved again.
  void Clear(const gameserver::SessionRef& current);
  // Returns the stored session if it has a day to live or can be refreshed, else null.
  static engine::Task<gameserver::SessionRef> Restore(std::shared_ptr<gameserver::Client> client);

 private:
  std::string saved_;
};
