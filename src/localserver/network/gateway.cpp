/*
 * Translates HTTP requests into calls on the server and holds each client's pushes until they are
 * confirmed. Open creates a socket whose subscription fills a queue. Execute and Poll drop what
 * the client's cursor confirms and return what is left, so a push is sent again until a cursor
 * covers it. Closed or silent sockets are removed when a later request with the right key arrives,
 * not by a timer.
 */
#include "localserver/network/gateway.h"

#include "app/game_constants.h"
#include "engine/core/text.h"
#include "localserver/accounts.h"

namespace localserver {
namespace {

namespace wire = gameserver::wire;
using Response = HttpServer::Response;

constexpr size_t kMaxSockets = 256;
constexpr size_t kMaxUnconfirmed = 4096;                   // pushes; beyond it the socket closes
constexpr double kSocketSeconds = 2 * wire::kPollSeconds;  // without a sign of its client
constexpr unsigned kOk = 200, kBadRequest = 400, kUnauthorized = 401, kForbidden = 403, kNotFound = 404,
                   kUnavailable = 503;

template <class T>
Response Json(const T& body) {
  return {kOk, engine::WriteRecord(body)};
}

// Runs the handler on the parsed body. The parser's complaint is not logged: it may quote a token.
template <class Body, class F>
std::optional<Response> WithBody(const HttpServer::Request& request, F handle) {
  Body body;
  try {
    engine::ReadRecord(request.body, body);
  } catch (const std::exception&) {
    return Response{kBadRequest, ""};
  }
  return handle(body);
}

// The address service names the host and port under which it was reached, so it also works behind a proxy.
Response OwnAddress(const std::string& host_header) {
  // The last colon counts: "example:8080" gives the ip "example" and the port 8080. Without a
  // colon the whole text is the ip and the port is 0.
  const size_t colon = host_header.rfind(':');
  ConvertHost address;
  address.ip = host_header.substr(0, colon);
  address.port = colon == std::string::npos ? 0 : engine::ParseOr0(host_header.substr(colon + 1));
  return Json(address);
}

}  // namespace

std::optional<Response> Gateway::Handle(const HttpServer::Request& request) {
  if (request.path == "/server/address") return OwnAddress(request.Header("Host"));
  if (request.Header(wire::kKeyHeader) != key_) return Response{kForbidden, ""};
  // This comes before the routing, so a socket that was silent too long goes even if this request
  // names it. Erasing the entry also releases its subscription.
  std::erase_if(sockets_, [](auto& entry) {
    return entry.second->closed || engine::Now().real - entry.second->last_seen > kSocketSeconds;
  });
  if (request.path == wire::kRequestsPath)
    return WithBody<wire::Batch>(request, [&](auto& batch) { return Execute(batch); });
  if (request.path == wire::kOpenPath)
    return WithBody<gameserver::Hello>(request, [&](auto& hello) { return Open(hello); });
  if (request.path == wire::kPollPath)
    return WithBody<wire::Cursor>(request, [&](auto& cursor) { return Poll(cursor, request.age); });
  return Response{kNotFound, ""};
}

Response Gateway::Execute(const wire::Batch& batch) {
  if (batch.Requests.size() > wire::kMaxBatch) return {kBadRequest, ""};
  const Socket* socket = Confirm(batch.From);
  wire::Results results;
  for (const gameserver::Request& request : batch.Requests)
    server_.Send(request, [&](gameserver::Reply reply) {
      // The last number places the reply among the pushes. If 2 were still unconfirmed and the
      // request causes one more before its reply, it is 3.
      results.Replies.push_back(
          {reply.Result, std::move(reply.Body), socket ? int32_t(socket->unconfirmed.size()) : 0});
    });
  results.Pushed = Unconfirmed(socket);
  return Json(results);
}

Response Gateway::Open(const gameserver::Hello& hello) {
  if (sockets_.size() >= kMaxSockets) return {kUnavailable, ""};
  // The callbacks below keep a reference to the socket. It lives on the heap so that the reference
  // stays valid when the map takes over ownership.
  auto owned = std::make_unique<Socket>();
  Socket& socket = *owned;
  auto queue = [&socket](gameserver::Notification push) {
    // A full queue closes the socket rather than dropping one push: the cursor is a mere count and
    // could not show a gap.
    if (socket.unconfirmed.size() < kMaxUnconfirmed)
      socket.unconfirmed.push_back(std::move(push));
    else
      socket.closed = true;
  };
  socket.subscription = server_.Listen(hello, {[] {}, queue, [&socket](auto) { socket.closed = true; }});
  // If a callback has closed the socket while Listen was still running, it never enters the map
  // and is freed on return.
  if (socket.closed) return {kUnauthorized, "Auth token invalid"};
  socket.last_seen = engine::Now().real;
  const std::string id = NewSecret();
  sockets_[id] = std::move(owned);
  return Json(wire::Cursor{id, 0});
}

std::optional<Response> Gateway::Poll(const wire::Cursor& cursor, double age) {
  // A batch may have confirmed more while this poll waited. Then it returns empty, and the client polls
  // again.
  const auto found = sockets_.find(cursor.Socket);
  if (found != sockets_.end() && cursor.Received < found->second->confirmed)
    return Json(wire::Pushes{true, {}});
  const Socket* socket = Confirm(cursor);
  // Without a value, HttpServer postpones the request and calls again later with a greater age.
  // Each such call renews last_seen through Confirm, so a waiting poll keeps its socket alive. An
  // unknown socket is answered at once.
  if (socket && socket->unconfirmed.empty() && age < wire::kPollSeconds) return std::nullopt;
  return Json(Unconfirmed(socket));
}

Gateway::Socket* Gateway::Confirm(const wire::Cursor& cursor) {
  const auto found = sockets_.find(cursor.Socket);
  if (found == sockets_.end()) return nullptr;
  Socket& socket = *found->second;
  // A cursor counts the pushes received since the socket was opened. With 10 confirmed and 3
  // waiting, 10 to 13 are possible; 12 drops two pushes and leaves one. Checking the lower bound
  // first keeps the difference from being negative, and the upper bound keeps the erasure within
  // the queue.
  if (cursor.Received < socket.confirmed ||
      cursor.Received - socket.confirmed > std::ssize(socket.unconfirmed))
    return nullptr;
  socket.unconfirmed.erase(socket.unconfirmed.begin(),
                           socket.unconfirmed.begin() + (cursor.Received - socket.confirmed));
  socket.confirmed = cursor.Received;
  socket.last_seen = engine::Now().real;
  return &socket;
}

wire::Pushes Gateway::Unconfirmed(const Socket* socket) {
  // A missing or closed socket gets an answer with default values, not an error status. Otherwise
  // the pushes are copied, because they must stay queued until confirmed.
  if (!socket || socket->closed) return {};
  return {true, {socket->unconfirmed.begin(), socket->unconfirmed.end()}};
}

}  // namespace localserver
