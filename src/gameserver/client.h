#pragma once
// The game-server client: sessions, accounts, remote calls and storage objects; pushes are in socket.h. Every
// call completes in a later step, and the pushes that it causes arrive before its answer. A failed call
// throws a Failure; an answer that does not parse throws another exception.
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/async/task.h"
#include "engine/core/describe.h"
#include "gameserver/link.h"

namespace gameserver {

struct Failure : std::runtime_error {
  enum Kind {
    Refused,    // by the server, which says why
    Transport,  // no answer; the text is a localization key
    Session,    // cannot be refreshed any more
    Login,      // authentication or link refused
    NoSession   // nothing was sent
  } kind;
  // Of a refusal {"code", "message"}. Any other one has no code (-1), and its whole text as message.
  int32_t code = -1;
  std::string message;
  Failure(Kind k, const std::string& text);
};

// Shared by all who use it: a refresh renews it in place.
struct Session {
  std::string AuthToken, RefreshToken, UserId;
  int64_t ExpireTime = 0, RefreshExpireTime = 0;  // Unix seconds of the server's clock
  bool HasExpired(int64_t at) const { return at >= ExpireTime; }
  static std::shared_ptr<Session> Restore(std::string auth, std::string refresh);  // null if invalid
};
using SessionRef = std::shared_ptr<Session>;

struct User {
  std::string Id, UserName, GoogleId, GameCenterId, CreateTime;  // "2024-09-07T03:42:37Z"
  DESCRIBE(Id, UserName, GoogleId, GameCenterId, CreateTime)
};
struct Account {
  gameserver::User User;
  std::string Wallet;  // flat JSON: item id → count
  DESCRIBE(User, Wallet)
};
struct GameCenterProof {
  std::string BundleId, PlayerId, PublicKeyUrl, Salt, Signature, Timestamp;
  DESCRIBE(BundleId, PlayerId, PublicKeyUrl, Salt, Signature, Timestamp)
};
struct Answer {
  std::string Id, Payload;  // the payload may be empty
};
struct StorageObject {
  std::string Collection, Key, Value;
  int32_t PermissionRead = 1, PermissionWrite = 1;
  DESCRIBE(Collection, Key, Value, PermissionRead, PermissionWrite)
};
struct StoragePage {
  std::vector<StorageObject> Objects;
  std::string Cursor;  // for the next page; empty: this was the last
  DESCRIBE(Objects, Cursor)
};

class Client : public engine::Living {
 public:
  explicit Client(std::shared_ptr<Link> link) : link_(std::move(link)) {}

  double TimeoutSeconds = 25;  // real time for a whole call, its retries included
  struct {
    double FirstDelay = 0.001;  // doubles each time
    int AtMost = 5;
    double Patient = 1;  // then: between the tries of a patient call
  } Retry;               // only when no answer came back

  engine::Task<SessionRef> AuthenticateDevice(std::string id, bool create);
  engine::Task<SessionRef> AuthenticateGoogle(std::string token, bool create);
  engine::Task<SessionRef> AuthenticateGameCenter(GameCenterProof proof, bool create);
  engine::Task<> LinkGoogle(SessionRef session, std::string token);
  engine::Task<> LinkGameCenter(SessionRef session, GameCenterProof proof);
  // Called automatically when the server rejects an expired session. Concurrent callers share one refresh.
  engine::Task<SessionRef> Refresh(SessionRef session);
  engine::Task<> Logout(SessionRef session);

  engine::Task<Account> GetAccount(SessionRef session);
  engine::Task<> SetUserName(SessionRef session, std::string name);
  // What gets no answer is soon given up. With `patience` it is sent again for so many seconds: a call that
  // spends something may have been executed, and the server answers a repeated request without doing it
  // twice.
  engine::Task<Answer> Rpc(SessionRef session, std::string id, std::string payload, double patience = 0);
  engine::Task<StoragePage> ListStorage(SessionRef session, std::string collection, std::string user_id,
                                        int limit, std::string cursor);
  // Overwrites whole values without a version check. Returns a text for the log.
  engine::Task<std::string> WriteStorage(SessionRef session, std::vector<StorageObject> objects);

 private:
  struct Call;
  engine::Task<SessionRef> Open(std::string kind, std::string id, GameCenterProof proof, bool create);
  engine::Task<std::string> Ask(SessionRef session, std::string name, std::string body, Failure::Kind refused,
                                double patience = 0);
  void Send(std::shared_ptr<Call> call);
  void Arrived(std::shared_ptr<Call> call, const Reply& reply);
  void TryAgain(std::shared_ptr<Call> call, const std::string& why);
  engine::Task<> SendLater(std::shared_ptr<Call> call, double seconds);
  engine::Task<> SendRefreshed(std::shared_ptr<Call> call);
  engine::Task<> Limit(std::shared_ptr<Call> call);
  engine::Task<> Renew(SessionRef session);

  std::shared_ptr<Link> link_;
  std::map<SessionRef, std::vector<engine::TaskSource<SessionRef>>> refreshing_;
};

}  // namespace gameserver
