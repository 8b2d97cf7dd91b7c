#pragma once
// A link that tests hold in their hands: it delays, loses, refuses and closes, in front of the embedded
// server or of a server that the test writes itself.
#include <list>
#include <map>

#include "engine/async/task.h"
#include "gameserver/link.h"

class TestLink : public gameserver::Link {
 public:
  std::shared_ptr<gameserver::Link> inner;
  std::function<gameserver::Reply(const gameserver::Request&)> serve;  // without an inner link

  double delay = 0;                                 // seconds on the way there
  int lose = 0;                                     // so many requests do not arrive
  int lose_answers = 0;                             // so many are done, but nobody hears of it
  bool dead = false;                                // nothing arrives, lines do not open
  bool deaf = false;                                // requests are answered, but lines do not open
  bool silent = false;                              // not even a failure comes back
  std::map<std::string, gameserver::Reply> refuse;  // by request name
  std::pair<int, std::string> refuse_next;          // so many remote calls, as with a full disk
  std::vector<gameserver::Request> sent;

  void Mend() {
    delay = lose = lose_answers = refuse_next.first = 0;
    dead = deaf = silent = false;
    refuse.clear();
  }

  int Count(const std::string& name) const {
    return int(std::count_if(sent.begin(), sent.end(), [&](auto& r) { return r.Name == name; }));
  }
  void Say(int32_t code, std::string content) {
    for (auto& line : lines_)
      if (auto listener = line.lock()) listener->Heard({code, content});
  }
  void CloseLines() {
    for (auto& line : std::exchange(lines_, {}))
      if (auto listener = line.lock()) listener->Closed("");
  }

  void Send(gameserver::Request request, std::function<void(gameserver::Reply)> answer) override {
    sent.push_back(request);
    if (silent) return;
    const gameserver::Reply lost{gameserver::Reply::Lost, dead ? "Cannot connect to destination host" : ""};
    if (dead || (lose > 0 && lose--)) return answer(lost);
    if (auto it = refuse.find(request.Name); it != refuse.end()) return answer(it->second);
    if (request.Name.starts_with("rpc/") && refuse_next.first > 0 && refuse_next.first--)
      return answer({gameserver::Reply::Refused, R"({"code":0,"message":")" + refuse_next.second + "\"}"});
    if (lose_answers > 0 && lose_answers--) answer = [answer, lost](gameserver::Reply) { answer(lost); };
    if (delay > 0)
      Spawn(Late(delay, [this, request, answer] { Arrive(request, answer); }));
    else
      Arrive(request, answer);
  }
  std::shared_ptr<void> Listen(gameserver::Hello hello, gameserver::Listener listener) override {
    struct Line {
      std::shared_ptr<gameserver::Listener> listener;
      std::shared_ptr<void> inner;
    };
    auto line = std::make_shared<Line>(Line{std::make_shared<gameserver::Listener>(listener), nullptr});
    if (dead || deaf) return listener.Closed("Cannot connect to destination host"), line;
    if (silent) return line;
    lines_.push_back(line->listener);
    if (inner)
      line->inner = inner->Listen(hello, listener);
    else
      listener.Opened();
    return line;
  }

 private:
  static engine::Task<> Late(double seconds, std::function<void()> call) {
    co_await engine::RealDelay(seconds);
    call();
  }
  void Arrive(const gameserver::Request& request, std::function<void(gameserver::Reply)> answer) {
    if (inner)
      inner->Send(request, answer);
    else
      answer(serve ? serve(request) : gameserver::Reply{});
  }
  std::list<std::weak_ptr<gameserver::Listener>> lines_;
};
