#pragma once
// The JSON bodies that NetworkLink and the development server exchange over HTTP. docs/network.md explains
// them.
#include <vector>

#include "gameserver/link.h"

namespace gameserver::wire {

constexpr const char* kRequestsPath = "/v1/requests";  // Batch → Results
constexpr const char* kOpenPath = "/v1/socket/open";   // Hello → Cursor
constexpr const char* kPollPath = "/v1/socket/poll";   // Cursor → Pushes
constexpr const char* kKeyHeader = "X-Server-Key";

constexpr size_t kMaxBatch = 64;     // requests in one batch
constexpr double kPollSeconds = 15;  // the server answers a poll after this time at the latest

// A client's position in the pushes of its socket.
struct Cursor {
  std::string Socket;    // a secret id; empty: the client has no socket
  int64_t Received = 0;  // how many of its pushes have arrived; the server drops these
  DESCRIBE(Socket, Received)
};
struct Pushes {
  bool Open = false;              // false: the server does not know the socket
  std::vector<Notification> New;  // all that follow the cursor
  DESCRIBE(Open, New)
};

struct Batch {
  std::vector<Request> Requests;
  Cursor From;
  DESCRIBE(Requests, From)
};
struct Result {
  int32_t Kind = Reply::Done;
  std::string Body;
  int32_t PushesBefore = 0;  // how many of the new pushes come before this reply
  DESCRIBE(Kind, Body, PushesBefore)
};
struct Results {
  std::vector<Result> Replies;  // one for each request, in order
  Pushes Pushed;
  DESCRIBE(Replies, Pushed)
};

}  // namespace gameserver::wire
