#pragma once
// A small single-threaded HTTP server on the loopback interface. It accepts POST requests of bounded size,
// hands each complete one to a handler, and drops connections that take too long to send theirs.
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>

struct MHD_Connection;
struct MHD_Daemon;

namespace localserver {

class HttpServer {
 public:
  struct Request {
    std::string path, body;
    double age = 0;  // seconds since it arrived
    MHD_Connection* connection = nullptr;
    std::string Header(const char* name) const;  // "" when absent
  };
  struct Response {
    unsigned status = 200;
    std::string body;
  };
  // Returns nullopt to postpone the response; it is then called again after every Run.
  using Handler = std::function<std::optional<Response>(const Request&)>;

  HttpServer(uint16_t port, Handler handler);  // throws if the port cannot be opened
  ~HttpServer();
  HttpServer(const HttpServer&) = delete;

  // Serves what has arrived, waiting at most `wait_ms` for it. `now` is the time in seconds.
  void Run(double now, int wait_ms);

 private:
  friend struct HttpCallbacks;
  struct Connection {
    enum class State { Idle, Receiving, Postponed, Ready } state = State::Idle;
    double since = 0;  // when it connected, or when its last request was complete or answered
    Request request;
    std::optional<Response> response;
  };
  void Handle(Connection& connection);

  Handler handler_;
  std::map<MHD_Connection*, Connection> connections_;
  double now_ = 0;
  MHD_Daemon* daemon_ = nullptr;
};

}  // namespace localserver
