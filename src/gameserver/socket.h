#pragma once
// What the game server says by itself. One socket for each login; it is opened again by whoever hears of its
// end.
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
  engine::Event<> Closed;  // by us or by a lost line; not after a Connect that failed
  engine::Event<Notification> Received;

 private:
  void Open(Hello hello);
  void Drop();

  enum { kClosed, kConnecting, kConnected } state_ = kClosed;
  std::shared_ptr<Link> link_;
  std::shared_ptr<void> line_;
  engine::Own<engine::Living> ear_;  // what an earlier line still has to say is not heard
  std::string why_;                  // the last Connect failed
  double due_ = 0;
};

}  // namespace gameserver
