/*
 * Serves POST requests on the loopback interface through libmicrohttpd, driven by the thread that
 * calls Run. A connection is Idle, then Receiving while its body is collected, and then goes to
 * the handler. An answer makes it Ready; without one it is Postponed and suspended, and Run tries
 * the handler again until it answers or the client hangs up. The callbacks and Run share
 * connections_ and now_, which Run sets before the library works, so ages and time-outs follow the
 * caller's clock.
 */
#include "localserver/network/http_server.h"

#include <microhttpd.h>
#include <netinet/in.h>

#include <stdexcept>

#include "engine/core/log_book.h"

namespace localserver {
namespace {

constexpr size_t kMaxBody = 1 << 20;
constexpr unsigned kMaxConnections = 256;
constexpr double kRequestSeconds = 10;  // to send a whole request; also ends idle connections

// Whether the client has closed its end, after data that the library has read.
bool HungUp(int socket) {
  char next;
  // Peeking leaves the byte for the library to read. A result of 0 is the orderly end of the
  // stream; with nothing to read yet, recv returns -1, which does not count.
  return recv(socket, &next, 1, MSG_PEEK | MSG_DONTWAIT) == 0;
}

}  // namespace

// The library's callbacks, which get the server as their first argument.
struct HttpCallbacks {
  using State = HttpServer::Connection::State;

  static void OnConnection(void* self, MHD_Connection* id, void**, MHD_ConnectionNotificationCode event) {
    auto& server = *static_cast<HttpServer*>(self);
    if (event == MHD_CONNECTION_NOTIFY_STARTED)
      server.connections_[id].since = server.now_;
    else
      server.connections_.erase(id);
  }

  // Called for the headers, for each piece of the body, at its end, and again after a postponement.
  static MHD_Result OnRequest(void* self, MHD_Connection* id, const char* path, const char* method,
                              const char*, const char* data, size_t* size, void**) {
    auto& server = *static_cast<HttpServer*>(self);
    auto& connection = server.connections_[id];
    if (connection.state == State::Idle) {
      if (std::string_view(method) != "POST") return Respond(id, {MHD_HTTP_METHOD_NOT_ALLOWED, ""});
      // The library's handle is kept in the request because Header looks the headers up there.
      connection.request = {.path = path, .connection = id};
      connection.state = State::Receiving;
      return MHD_YES;
    }
    if (*size > 0) {
      if (connection.request.body.size() + *size > kMaxBody) return MHD_NO;  // closes the connection
      // Setting the size to 0 tells the library that the whole piece was taken; what is left over
      // it would offer again.
      connection.request.body.append(data, std::exchange(*size, 0));
      return MHD_YES;
    }
    // From here on `since` marks the end of the body, so the handler first sees an age of 0. After
    // a postponement the state is already Ready, and the request is not handled a second time.
    if (connection.state == State::Receiving) {
      connection.since = server.now_;
      server.Handle(connection);
    }
    if (connection.state == State::Postponed) {
      MHD_suspend_connection(id);
      return MHD_YES;
    }
    // The response is taken out before the reset, which makes the connection Idle again for a
    // further request over the same socket.
    const HttpServer::Response response = std::move(*connection.response);
    connection = {.since = server.now_};
    return Respond(id, response);
  }

  static MHD_Result Respond(MHD_Connection* id, const HttpServer::Response& response) {
    MHD_Response* packed = MHD_create_response_from_buffer(
        response.body.size(), const_cast<char*>(response.body.data()), MHD_RESPMEM_MUST_COPY);
    const MHD_Result queued = MHD_queue_response(id, response.status, packed);
    // This gives up our own reference; the queued response holds another until it is sent.
    MHD_destroy_response(packed);
    return queued;
  }
};

std::string HttpServer::Request::Header(const char* name) const {
  const char* value = MHD_lookup_connection_value(connection, MHD_HEADER_KIND, name);
  return value ? value : "";
}

HttpServer::HttpServer(uint16_t port, Handler handler) : handler_(std::move(handler)) {
  sockaddr_in loopback{};
  loopback.sin_family = AF_INET;
  loopback.sin_port = htons(port);
  loopback.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  // The socket address given as an option takes precedence over the port argument and binds to
  // loopback. Suspending connections needs its flag here. The library keeps `this`, so the object
  // must stay where it is.
  daemon_ = MHD_start_daemon(MHD_USE_EPOLL | MHD_ALLOW_SUSPEND_RESUME, port, nullptr, nullptr,
                             HttpCallbacks::OnRequest, this,                                   //
                             MHD_OPTION_SOCK_ADDR, &loopback,                                  //
                             MHD_OPTION_CONNECTION_LIMIT, kMaxConnections,                     //
                             MHD_OPTION_NOTIFY_CONNECTION, HttpCallbacks::OnConnection, this,  //
                             MHD_OPTION_END);
  if (!daemon_) throw std::runtime_error("cannot listen on port " + std::to_string(port));
}

HttpServer::~HttpServer() {
  // The library demands that no connection is suspended when the daemon stops.
  for (auto& [id, connection] : connections_)
    if (connection.state == Connection::State::Postponed) MHD_resume_connection(id);
  MHD_stop_daemon(daemon_);
}

void HttpServer::Handle(Connection& connection) {
  connection.request.age = now_ - connection.since;
  // Handle also runs inside a library callback, and an exception must not travel through C code.
  try {
    connection.response = handler_(connection.request);
  } catch (const std::exception&) {
    engine::LogCurrentException("http server");
    connection.response = Response{MHD_HTTP_INTERNAL_SERVER_ERROR, ""};
  }
  connection.state = connection.response ? Connection::State::Ready : Connection::State::Postponed;
}

void HttpServer::Run(double now, int wait_ms) {
  now_ = now;
  MHD_run_wait(daemon_, wait_ms);
  // Postponed requests are tried after the library has worked, so what a request of this round has
  // caused can answer them at once.
  for (auto& [id, connection] : connections_) {
    const int socket = MHD_get_connection_info(id, MHD_CONNECTION_INFO_CONNECTION_FD)->connect_fd;
    const bool hung_up = HungUp(socket);  // the library overlooks an end that arrives together with data
    if (connection.state == Connection::State::Postponed) {
      // Even for a client that has gone a response must be set, since OnRequest takes one out when
      // it is called after the resumption.
      if (hung_up)
        connection = {.state = Connection::State::Ready, .response = Response{}};
      else
        Handle(connection);
      if (!connection.response) continue;
      // Otherwise the time spent postponed would count towards kRequestSeconds.
      connection.since = now_;
      MHD_resume_connection(id);
    } else if (hung_up || now_ - connection.since > kRequestSeconds) {
      // The library's own time-out counts only silence, which a client avoids with a byte now and then.
      shutdown(socket, SHUT_RDWR);
    }
  }
}

}  // namespace localserver
