#pragma once
// The transport below the client: requests with their replies, and a connection for pushes. The embedded
// server and NetworkLink implement it, and so do tests, to delay, drop and refuse.
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "engine/core/describe.h"

namespace gameserver {

struct Request {
  std::string Name;    // "rpc/rpc_look_mail"; the others are in requests.h
  std::string Token;   // of the session; empty where none is needed
  std::string Body;    // JSON; of a remote call its payload as it is
  int64_t Number = 0;  // the same when a request is sent again, so that nothing is done twice
  DESCRIBE(Name, Token, Body, Number)
};
struct Reply {
  enum Kind {
    Done,
    Refused,       // Body says why
    Unauthorized,  // the session's token is invalid or expired; nothing was done
    Lost           // no answer came back; Body may say why
  } Result = Done;
  std::string Body;
};
struct Notification {
  int32_t Code = 0;
  std::string Content;
  DESCRIBE(Code, Content)
};

// The handshake of a push connection.
struct Hello {
  std::string Token;
  bool AppearOnline = false;  // to other players
  std::string Language = "en";
  DESCRIBE(Token, AppearOnline, Language)
};
// The callbacks of a push connection. All may be called at any time, also before Listen has returned.
struct Listener {
  std::function<void()> Opened;
  std::function<void(Notification)> Heard;
  std::function<void(std::string why)> Closed;  // refused, or lost later; nothing follows
};

class Link {
 public:
  virtual ~Link() = default;
  // Calls `answer` at any time, at most once. Pushes caused by the request arrive first.
  virtual void Send(Request request, std::function<void(Reply)> answer) = 0;
  // Opens a push connection, which stays open until the returned handle is released.
  virtual std::shared_ptr<void> Listen(Hello hello, Listener listener) = 0;
};

// Where game servers are found: App::State<Network>().Open is set before the first login.
struct Address {
  std::string Scheme, Host;
  int32_t Port = 0;
  std::string Key;
};
struct Network {
  std::function<std::shared_ptr<Link>(const Address&)> Open;
};

}  // namespace gameserver
