#pragma once
// Asynchronous HTTP: co_await App::State<Http>().Get(*this, address). Answers come in a later step. Local
// routes answer for servers that are not there, so the game and its tests need no network.
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/async/task.h"
#include "engine/core/ordered_map.h"

namespace engine {

struct HttpAnswer {
  bool reached = false;  // a response arrived, of whatever status
  int status = 0;        // 200, 404, …
  std::string body{};
  TextMap headers{};
  std::string error{};  // why no response arrived

  bool Ok() const { return reached && status >= 200 && status < 300; }
  std::string Header(std::string_view name) const;  // case-insensitive; "" when absent
  int64_t Date() const;                             // the Date header in Unix seconds; 0 when absent
};

struct HttpRequest {
  std::string url;  // http, https, or file for what lies in the content or data folder
  bool post = false;
  std::string body{};
  TextMap headers{};
  double time_limit = 30;     // real seconds
  long longest_silence = 30;  // seconds without a byte; then the line counts as lost
};

class Http {
 public:
  Http();
  ~Http();

  // A request is cancelled when its owner ends.
  Task<HttpAnswer> Get(Owner owner, std::string url, double time_limit = 30);
  Task<HttpAnswer> Post(Owner owner, std::string url, std::string body, TextMap headers = {},
                        double time_limit = 30);
  Task<HttpAnswer> Send(Owner owner, HttpRequest request);

  // Handles all URLs with this prefix locally. The longest prefix wins, then the newest route.
  using Handler = std::function<HttpAnswer(const HttpRequest&)>;
  void Route(Owner owner, std::string prefix, Handler handler);
  void RemoveRoute(std::string_view prefix);

  // Addresses without a route fail at once. A game that has real servers switches this off.
  bool offline = true;

  void Step();  // called by the engine at the beginning of a step

 private:
  struct Transfer;
  void Start(Transfer& t);
  std::vector<std::unique_ptr<Transfer>> transfers_;  // in the order asked
  struct RouteEntry {
    Owner owner;
    std::string prefix;
    Handler handler;
  };
  std::vector<RouteEntry> routes_;
  void* multi_ = nullptr;  // made with the first real transfer
};

}  // namespace engine
