#pragma once
// One call while it is handled: who asks, with what, when, and what else the player hears of it. Handlers
// check first; if one refuses half-way, all that it changed is taken back.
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

std::string DateText(int64_t unix_seconds);  // "2024-09-07T03:42:37Z"

struct Refusal : std::runtime_error {
  explicit Refusal(proto::errors::err code);  // {"code", "message"}
};

struct Visit {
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

// Calls by id. A group of calls that belong together is one file in calls/, listed in calls.cpp.
struct CallRow {
  std::string_view id;
  std::string (*handle)(Visit&);  // gives the answer's text
};
// Storage objects that the server makes from its records; nobody writes them from outside.
struct StorageRow {
  std::string_view collection;
  void (*list)(Player&, std::vector<gameserver::StorageObject>& to);
};
// What an item id from..to becomes when it is granted.
struct GrantRow {
  int32_t from, to;
  void (*grant)(Visit&, const IntMap& items, const std::string& reason);
};
struct Group {
  std::span<const CallRow> calls{};
  std::span<const StorageRow> storage{};
  std::span<const GrantRow> grants{};
  void (*begin)(Visit&) = nullptr;    // gives records that are not there yet their first values
  void (*new_day)(Visit&) = nullptr;  // at the first call of a day, UTC
};
std::span<const Group* const> Groups();

// The answer of a remote call: its handler's, {} for a mere question without one, else a refusal as not open.
std::string Answer(std::string_view id, Visit& visit);

}  // namespace localserver
