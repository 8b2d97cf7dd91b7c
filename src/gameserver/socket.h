#pragma once
// The connection on which the game server pushes notifications. One socket for each login; it does not
// reconnect by itself.
#include <memory>
#include <string>

#include "engine/core/event.h"
#include "gameserver/client.h"

namespace gameserver {

class Socket : public engine::Living {
 public:
  explicit Socket(std::shared_ptr<Link> link) : link_(std::move(link)) {}

  bool IsConnected() const { return state_ == kConnected; }
  // While it connects or is connected already, this only waits for that. Throws a Failure.
  engine::Task<> Connect(SessionRef session, bool appear_online = false, int timeout_seconds = 30,
                         std::string language = "en");
  engine::Task<> Close();

  engine::Event<> Connected;
  engine::Event<> Closed;  // by us or by a lost connection; not after a Connect that failed
  engine::Event<Notification> Received;

 private:
  void Open(Hello hello);
  void Drop();

  enum { kClosed, kConnecting, kConnected } state_ = kClosed;
  std::shared_ptr<Link> link_;
  std::shared_ptr<void> line_;
  engine::Own<engine::Living> listening_;  // ending it mutes an earlier connection
  std::string why_;                        // why the last Connect failed
  double due_ = 0;
};

}  // namespace gameserver
