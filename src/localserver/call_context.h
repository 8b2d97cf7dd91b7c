#pragma once
// The context of one remote call on the server: the player, the payload, the time and the pushes to send. A
// handler checks first and then executes; if it throws a Refusal, all its changes are rolled back.
#include <map>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/core/app.h"
#include "gameserver/client.h"
#include "localserver/player.h"

namespace proto::errors {
enum err : int;
}
namespace proto::consts {
enum GameNoticeCode : int;
}

namespace proto::task {
enum TaskMainType : int;
}
struct DRShop;

namespace localserver {

constexpr int64_t kLatestTime = 253'402'300'799;  // the end of the year 9999, in Unix seconds
std::string DateText(int64_t unix_seconds);       // "2024-09-07T03:42:37Z"

struct Refusal : std::runtime_error {
  explicit Refusal(proto::errors::err code);  // {"code", "message"}
};

struct CallContext {
  Player& player;
  const std::string& user;  // id of the account
  const std::string& payload;
  const int64_t now;  // Unix seconds
  engine::Random& random;
  std::vector<gameserver::Notification> pushes{};
  bool store_account = false;  // the account is linked to a store's sign-in
  bool new_day = false;        // the player asks from yesterday: this call has brought the new day
  int64_t last_day_end = 0;    // while a new day begins: midnight after the last day on which he called
  int64_t ordered = 0;         // see OrderTime in store.h
  IntMap* mailed = nullptr;    // where Grant leaves the goods for a mail; see MailInstead
  std::string user_name{};     // as other players see him

  void Push(proto::consts::GameNoticeCode code, std::string content);

  // Parses the payload as a message. Refuses malformed input with BadInput.
  template <class M>
  M Read() const {
    M m;
    ReadPayload(m);
    return m;
  }

 private:
  void ReadPayload(google::protobuf::Message& to) const;
};

// One remote call and its handler.
struct CallRow {
  std::string_view id;
  std::string (*handle)(CallContext&);  // returns the answer's JSON
};
// Read-only storage objects that the server generates from its records.
struct StorageRow {
  std::string_view collection;
  void (*list)(Player&, std::vector<gameserver::StorageObject>& to);
};
// How goods with ids in from..to are granted. Where ranges overlap, the narrowest counts.
struct GrantRow {
  int32_t from, to;
  void (*grant)(CallContext&, const IntMap& items, const std::string& reason);
};
// Something that tasks count has happened; see tasks.h.
struct TaskProgressStep {
  proto::task::TaskMainType what;
  int64_t amount;
  bool absolute;  // the number now stands at `amount`; otherwise it has grown by that
  int64_t After(int64_t before) const { return absolute ? std::max(before, amount) : before + amount; }
};
// Handlers that belong together: one file below calls/<area>/, which ends with SERVER_GROUP.
struct Group {
  std::span<const CallRow> calls{};
  std::span<const StorageRow> storage{};
  std::span<const GrantRow> grants{};
  void (*begin)(CallContext&) = nullptr;    // creates missing records with their initial values
  void (*ends)(CallContext&) = nullptr;     // before any new_day: MailInstead for lists that may have ended
  void (*new_day)(CallContext&) = nullptr;  // at the first call of a day, UTC
  // While the game runs, about every two minutes: pushes what others have done since.
  void (*meanwhile)(CallContext&) = nullptr;
  bool early = false;  // its begin and new_day run before those of other groups, which may rely on them

  // Hooks by which an area hears what other areas' handlers do.
  void (*count)(CallContext&, TaskProgressStep) = nullptr;  // for task lists of its own
  void (*spent)(CallContext&, const IntMap& costs) = nullptr;
  // Real money, see store.h.
  bool (*sell)(CallContext&, const DRShop&) = nullptr;  // grants a row; false: not one of this group's
  void (*paid)(CallContext&, float dollars) = nullptr;  // after every purchase
  std::span<const CallRow> after_purchase{};            // records that go back, named as in purchases.cpp
};
// All groups: the early ones first, then by file name.
std::span<const Group* const> Groups();

// Registers a group at start-up: SERVER_GROUP(.calls = kCalls, .new_day = NewDay);
struct GroupRegistration {
  GroupRegistration(std::string_view file, Group group);
};
#define SERVER_GROUP(...) \
  static const GroupRegistration ENGINE_JOIN(registration_, __COUNTER__)(__FILE__, Group{__VA_ARGS__})

// The handlers of these groups by call id. Throws when a call has two.
using Handlers = std::map<std::string_view, std::string (*)(CallContext&)>;
Handlers IndexHandlers(std::span<const Group* const> groups);

// Runs the handler of a call and returns its answer. Refuses unknown calls with NotOpen.
std::string Answer(std::string_view id, CallContext& call);

}  // namespace localserver
