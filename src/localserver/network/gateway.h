#pragma once
// The server's end of the wire format (docs/network.md): turns HTTP requests into calls on a Link, and queues
// each client's pushes until the client confirms them.
#include <deque>

#include "gameserver/wire.h"
#include "localserver/network/http_server.h"

namespace localserver {

class Gateway {
 public:
  // The server must answer each request before Send returns.
  Gateway(gameserver::Link& server, std::string key) : server_(server), key_(std::move(key)) {}
  std::optional<HttpServer::Response> Handle(const HttpServer::Request& request);

 private:
  struct Socket {
    std::shared_ptr<void> subscription;
    std::deque<gameserver::Notification> unconfirmed;
    int64_t confirmed = 0;
    double last_seen = 0;  // real seconds
    bool closed = false;
  };
  HttpServer::Response Execute(const gameserver::wire::Batch& batch);
  HttpServer::Response Open(const gameserver::Hello& hello);
  std::optional<HttpServer::Response> Poll(const gameserver::wire::Cursor& cursor, double age);
  // Drops the pushes that the cursor confirms. Returns null if the socket is unknown or the cursor
  // impossible.
  Socket* Confirm(const gameserver::wire::Cursor& cursor);
  static gameserver::wire::Pushes Unconfirmed(const Socket* socket);

  gameserver::Link& server_;
  const std::string key_;
  std::map<std::string, std::unique_ptr<Socket>> sockets_;  // by id
};

}  // namespace localserver
