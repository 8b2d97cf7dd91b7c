#pragma once
// One call while it is handled: who asks, with what, when, and what else the player hears of it. Handlers
// check first; if one refuses half-way, all that it changed is taken back.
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

  void Push(proto::consts::GameNoticeCode code, std::string content);

  // The payload as a message. Refuses what does not read.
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
  std::string (*handle)(CallContext&);  // gives the answer's text
};
// Storage objects that the server makes from its records; nobody writes them from outside.
struct StorageRow {
  std::string_view collection;
  void (*list)(Player&, std::vector<gameserver::StorageObject>& to);
};
// What an item id from..to becomes when it is granted.
struct GrantRow {
  int32_t from, to;
  void (*grant)(CallContext&, const IntMap& items, const std::string& reason);
};
// Handlers that belong together: one file below calls/<area>/, which ends with SERVER_GROUP.
struct Group {
  std::span<const CallRow> calls{};
  std::span<const StorageRow> storage{};
  std::span<const GrantRow> grants{};
  void (*begin)(CallContext&) = nullptr;    // gives records that are not there yet their first values
  void (*new_day)(CallContext&) = nullptr;  // at the first call of a day, UTC
  bool early = false;  // its begin and new_day run before those of other groups, which may rely on them
};
// All groups: the early ones first, then by file name.
std::span<const Group* const> Groups();

// Registers a group at start-up: SERVER_GROUP(.calls = kCalls, .new_day = NewDay);
struct GroupRegistration {
  GroupRegistration(std::string_view file, Group group);
};
#define SERVER_GROUP(...) static const GroupRegistration kRegistration(__FILE__, Group{__VA_ARGS__})

// The handlers of these groups by call id. Throws when a call has two.
using Handlers = std::map<std::string_view, std::string (*)(CallContext&)>;
Handlers IndexHandlers(std::span<const Group* const> groups);

// The answer of a remote call: its handler's, {} for a mere question without one, else a refusal as not open.
std::string Answer(std::string_view id, CallContext& call);

}  // namespace localserver
