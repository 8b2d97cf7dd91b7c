#pragma once
// The seam below the client library: requests with their replies, and a line on which the server speaks
// first. The embedded server implements it, a network could, and tests do to delay, lose and refuse.
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "engine/core/describe.h"

namespace gameserver {

struct Request {
  std::string Name;    // "rpc/rpc_look_mail"; the others stand in requests.h
  std::string Token;   // of the session; empty where none is needed
  std::string Body;    // JSON; of a remote call its payload as it is
  int64_t Number = 0;  // the same when a request is sent again, so that nothing is done twice
};
struct Reply {
  enum Kind {
    Done,
    Refused,       // Body says why
    Unauthorized,  // the session's token does not count (any more); nothing was done
    Lost           // no answer came back; Body may say why
  } Result = Done;
  std::string Body;
};
struct Notification {
  int32_t Code = 0;
  std::string Content;
  DESCRIBE(Code, Content)
};

// Who opens a line, and how.
struct Hello {
  std::string Token;
  bool AppearOnline = false;  // to other players
  std::string Language = "en";
};
// What happens on it. All may be called at any time, also before Listen has returned.
struct Listener {
  std::function<void()> Opened;
  std::function<void(Notification)> Heard;
  std::function<void(std::string why)> Closed;  // refused, or lost later; nothing follows
};

class Link {
 public:
  virtual ~Link() = default;
  // Answers at any time, once or never. What the request makes the server say is heard first.
  virtual void Send(Request request, std::function<void(Reply)> answer) = 0;
  // Opens a line, which stands until the result is dropped.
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
