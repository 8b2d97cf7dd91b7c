#pragma once
// The embedded server: everything that the game asks of the outside world for one player's machine, answered
// in this process. It trusts the client no more than a distant server would.
#include <deque>
#include <list>
#include <map>
#include <string>

#include "engine/net/http.h"
#include "gameserver/link.h"
#include "localserver/accounts.h"
#include "localserver/call_context.h"

namespace localserver {

class Server : public gameserver::Link {
 public:
  // Saves accounts and players in the folder; with "" nothing is saved. A server that can restart while its
  // clients keep running needs `receipts`: it then also saves its last answers, for requests that are resent.
  explicit Server(std::string folder, bool receipts = false);

  void Send(gameserver::Request request, std::function<void(gameserver::Reply)> answer) override;
  std::shared_ptr<void> Listen(gameserver::Hello hello, gameserver::Listener listener) override;

  // What no call of the player caused: a message, or a change of what is his, which tells him by itself.
  void Say(const std::string& user, const gameserver::Notification& what);
  void Change(const std::string& user, const std::function<void(CallContext&)>& how);

 private:
  struct Effects {
    std::vector<gameserver::Notification> pushes{};
    bool any = true;  // false: nothing was changed, so the request may be executed again
  };
  gameserver::Reply Handle(const gameserver::Request& request, Accounts::Account* account, Effects& effects);
  std::string Serve(const gameserver::Request& request, Accounts::Account& account, Effects& effects);

  Player& PlayerOf(const std::string& user);
  bool NewsAreDue(const std::string& user);

  struct Line {
    std::string user;
    gameserver::Listener listener;
    double next_news;  // real seconds
  };
  std::string folder_;
  const bool receipts_;
  Accounts accounts_;
  std::map<std::string, Player> players_;  // who has called in this run
  std::list<std::weak_ptr<Line>> lines_;
  // What came back may have been lost, and then the same player sends the same request again. The number
  // alone proves nothing, and his token may be a new one.
  std::deque<std::pair<std::string, gameserver::Reply>> answered_;
  engine::Random random_;
};

// Makes the game servers of this run the embedded one, and has Http answer for all web servers.
void Install();

// The other services that the game asks by HTTP. Not reached where nothing stands.
engine::HttpAnswer Http(const std::string& method, const std::string& path);

}  // namespace localserver
