#pragma once
// Who may play: accounts with the devices and platforms that open them, and the sessions that are open.
#include <string>
#include <vector>

#include "engine/services/saved_file.h"
#include "gameserver/requests.h"

namespace localserver {

std::string NewSecret();  // digits that nobody can guess

// Where a player's records are kept; "" when nothing is.
std::string PlayerFile(const std::string& folder, const std::string& id);

std::string FirstName(const std::string& id);  // of a new account

// Record: the name that the player has paid for. Until then he has that of his account.
struct ChosenName {
  std::string name;
  DESCRIBE(name)
};

class Accounts {
 public:
  struct Account {
    std::string Id, UserName;
    std::string DeviceId, GoogleId, GameCenterId;
    int64_t CreateTime = 0;
    bool Banned = false;
    DESCRIBE(Id, UserName, DeviceId, GoogleId, GameCenterId, CreateTime, Banned)
  };

  explicit Accounts(std::string folder);  // "" keeps nothing

  // All that is refused throws std::runtime_error with the text for the client. So does an account that
  // cannot be saved; a session may be lost, since the device opens another one.
  gameserver::Tokens Open(const gameserver::Login& login, int64_t now);
  gameserver::Tokens Refresh(const std::string& refresh_token, int64_t now);
  void Close(const std::string& auth_token);
  void Link(Account& account, const gameserver::Login& login);

  Account* Behind(const std::string& auth_token, int64_t now);  // none when the token does not count

 private:
  struct Session {
    std::string UserId, Auth, Refresh;
    int64_t Expires = 0, RefreshExpires = 0;
    DESCRIBE(UserId, Auth, Refresh, Expires, RefreshExpires)
  };
  struct Book {
    std::vector<Account> accounts;
    std::vector<Session> sessions;
    DESCRIBE(accounts, sessions)
  };
  std::string FreeId() const;
  void Renew(Session& session, int64_t now);
  bool Save();
  void SaveOr(const Book& before);  // goes back to that and throws, when it cannot save

  const std::string folder_;
  engine::SavedFile file_;
  Book book_;
};

}  // namespace localserver
