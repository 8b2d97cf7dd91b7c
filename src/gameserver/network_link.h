#pragma once
// The link to a game server on the network, over HTTP or HTTPS (docs/network.md). One batch of requests is in
// flight at a time, so the server executes them in order. The socket is a long poll.
#include <deque>

#include "engine/net/http.h"
#include "gameserver/wire.h"

namespace gameserver {

class NetworkLink : public Link, public engine::Living {
 public:
  explicit NetworkLink(Address address) : address_(std::move(address)) {}

  void Send(Request request, std::function<void(Reply)> answer) override;
  std::shared_ptr<void> Listen(Hello hello, Listener listener) override;  // replaces an earlier socket

 private:
  struct Pending {
    Request request;
    std::function<void(Reply)> answer;
  };
  // Lives as long as the caller of Listen holds it.
  struct OpenSocket : engine::Living {
    Listener listener;
    wire::Cursor cursor;
    bool closed = false;

    void Deliver(const Notification& push);
    void Close(const std::string& why);
  };

  engine::Task<> SendQueued();
  engine::Task<> SendBatch(std::vector<Pending> batch);
  engine::Task<> Poll(engine::Ref<OpenSocket> socket, Hello hello);
  engine::HttpRequest Post(const char* path, std::string body) const;
  engine::HttpRequest PostBatch(const wire::Batch& batch) const;

  const Address address_;
  std::deque<Pending> queue_;
  bool sending_ = false;
  engine::Ref<OpenSocket> socket_;
};

// Makes every login of this run connect over the network.
void UseNetworkLinks();

}  // namespace gameserver
