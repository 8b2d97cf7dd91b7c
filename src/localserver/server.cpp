/*
 * Answers the game's requests inside its own process. Send recognises a repeated request and
 * returns the earlier reply; otherwise Handle turns exceptions into refusals, and Serve runs the
 * request as a transaction on the player's records. Serve first commits what Welcome does for the
 * visit, then the request's own changes, and rolls back when something throws. Notifications that
 * a call gathers go out after its changes are committed. Install connects one such server with the
 * game's network and HTTP hooks.
 */
#include "localserver/server.h"

#include "engine/core/content.h"
#include "errors.pb.h"
#include "localserver/storage.h"
#include "localserver/wallet.h"
#include "localserver/wrong_dates.h"
#include "util/time_help.h"

namespace localserver {
namespace {

using gameserver::Reply;

// Limits both the replies held in memory for all players together and the receipts saved with each
// player.
constexpr size_t kAnswersKept = 64;
constexpr double kBetweenNews = 60;  // real seconds

int64_t UnixNow() { return engine::Now().unix_ms / 1000; }

// Input that cannot be decoded is refused as BadInput; within Serve it would otherwise be logged
// and answered as SystemError.
template <class T>
T Read(const std::string& body) {
  T t;
  try {
    engine::ReadRecord(body, t);
  } catch (const std::exception&) {
    throw Refusal(proto::errors::BadInput);
  }
  return t;
}

// What comes before any call: first values, a new day.
void Welcome(CallContext& call) {
  Player& player = call.player;
  CorrectDates(player);
  if (!player.welcomed)
    for (auto* group : Groups())
      if (group->begin) group->begin(call);
  const int64_t day = call.now / Utils::TimeHelp::day;
  const int64_t last_day = LastDay(player);
  if (last_day < day) {  // a clock that is set back brings no new day
    // After an absence the hooks run once, not once per missed day. With last_day 10 and day 13,
    // last_day_end is the start of day 11.
    call.last_day_end = (last_day + 1) * Utils::TimeHelp::day;
    // All groups settle what has ended before any group starts the new day. A negative last_day
    // skips this step.
    for (auto* group : Groups())
      if (group->ends && last_day >= 0) group->ends(call);
    for (auto* group : Groups())
      if (group->new_day) group->new_day(call);
    call.last_day_end = 0;  // MailInstead now also takes what had ended before, for late arrivals
    BeginDay(player, day);
    call.new_day = true;
  }
  player.welcomed = true;  // last: a failure above takes the first values back
}

// A transaction of its own: whatever goes wrong here, the player's question is answered.
void TellOfOthers(CallContext& call) {
  // The request's own changes are committed by now, so a rollback here discards just what the
  // groups did. Cutting the pushes back to this size keeps the earlier ones.
  const size_t before = call.pushes.size();
  try {
    for (auto* group : Groups())
      if (group->meanwhile) group->meanwhile(call);
    call.player.Commit();
  } catch (const std::exception&) {
    engine::LogCurrentException("local server, what others do");
    call.player.Rollback();
    call.pushes.resize(before);
  }
}

std::string Respond(const gameserver::Request& request, const Accounts::Account& account, CallContext& call) {
  if (request.Name.starts_with("rpc/")) return Answer(request.Name.substr(4), call);
  if (request.Name == "storage/list")
    return engine::WriteRecord(ListStorage(call, Read<gameserver::ListRequest>(request.Body)));
  if (request.Name == "storage/write")
    return WriteStorage(call, Read<gameserver::WriteRequest>(request.Body));
  if (request.Name == "account/name") {  // rpc_rename has changed it already
    const bool his = Read<gameserver::NameRequest>(request.Body).UserName == call.user_name;
    return his ? "" : throw Refusal(proto::errors::NotAllowed);
  }
  if (request.Name != "account") throw Refusal(proto::errors::BadInput);
  RefillEnergy(call);  // who comes back sees at once what has grown meanwhile
  gameserver::Account shown{
      {account.Id, call.user_name, account.GoogleId, account.GameCenterId, DateText(account.CreateTime)},
      engine::WriteRecord(call.player.Get<Wallet>().amounts)};
  return engine::WriteRecord(shown);
}

// The answers to the last requests that changed the player, saved in the same commit as their changes.
struct Receipts {
  TextMap answers;  // by fingerprint, oldest first
  DESCRIBE(answers)
};

std::string RespondOnce(const gameserver::Request& request, const Accounts::Account& account,
                        CallContext& call) {
  const std::string fingerprint = std::to_string(request.Number) + ' ' +
                                  std::to_string(std::hash<std::string>()(request.Name + request.Body));
  // The lookup comes before Respond, so a request with a kept receipt gets its old answer and
  // changes nothing twice.
  if (auto* earlier = call.player.Get<Receipts>().answers.Find(fingerprint)) return *earlier;
  std::string answer = Respond(request, account, call);
  // A request that changed nothing needs no receipt, because it can simply run again.
  if (!call.player.Changed()) return answer;
  TextMap& answers = call.player.Change<Receipts>().answers;
  answers.Set(fingerprint, answer);
  // The key is copied, so that it outlives the entry that is being erased.
  if (answers.size() > kAnswersKept) answers.Erase(std::string(answers.begin()->first));
  return answer;
}

}  // namespace

Server::Server(std::string folder, bool receipts)
    : folder_(std::move(folder)),
      receipts_(receipts),
      accounts_(folder_),
      random_{engine::App::Current().launch.seed ^ uint64_t(engine::Now().unix_ms)} {}

void Server::Send(gameserver::Request request, std::function<void(Reply)> answer) {
  auto* account = accounts_.Behind(request.Token, UnixNow());
  const std::string user = account ? account->Id : "";
  const std::string asked =
      user + ' ' + std::to_string(request.Number) + ' ' + request.Name + ' ' + request.Body;
  for (auto& [before, reply] : answered_)
    if (before == asked) return answer(reply);  // done, but nobody heard of it
  // Effects starts with `any` set, and the session requests return before Serve resets it, so they
  // are remembered too: a repeated login gets its first reply back.
  Effects effects;
  const Reply reply = Handle(request, account, effects);
  if (effects.any && reply.Result != Reply::Unauthorized) answered_.push_back({asked, reply});
  if (answered_.size() > kAnswersKept) answered_.pop_front();
  for (auto& push : effects.pushes) Say(user, push);
  answer(reply);
}

Reply Server::Handle(const gameserver::Request& request, Accounts::Account* account, Effects& effects) {
  const int64_t now = UnixNow();
  try {
    if (request.Name == "session/open")
      return {Reply::Done, engine::WriteRecord(accounts_.Open(Read<gameserver::Login>(request.Body), now))};
    if (request.Name == "session/refresh")
      return {Reply::Done,
              engine::WriteRecord(accounts_.Refresh(Read<gameserver::Tokens>(request.Body).Refresh, now))};
    if (!account) return {Reply::Unauthorized, "Auth token invalid"};
    return {Reply::Done, Serve(request, *account, effects)};
  } catch (const std::exception& e) {
    return {Reply::Refused, e.what()};
  }
}

Player& Server::PlayerOf(const std::string& user) {
  // The player's file is read only when the user is first met. std::map keeps the returned
  // reference valid while other players are added.
  return players_.try_emplace(user, PlayerFile(folder_, user)).first->second;
}

std::string Server::Serve(const gameserver::Request& request, Accounts::Account& account, Effects& effects) {
  if (request.Name == "session/close") return accounts_.Close(request.Token), "";
  if (request.Name == "account/link")
    return accounts_.Link(account, Read<gameserver::Login>(request.Body)), "";

  Player& player = PlayerOf(account.Id);
  CallContext call{player, account.Id, request.Body, TimeFor(player), random_};
  const std::string& chosen = player.Get<ChosenName>().name;
  call.user_name = chosen.empty() ? account.UserName : chosen;
  call.store_account = !account.GoogleId.empty() || !account.GameCenterId.empty();
  try {
    Welcome(call);
    player.Commit(true);  // what is refused below does not take this back, nor does a full disk
    // From here on a refused request counts as having changed nothing and may run again, yet the
    // pushes from Welcome are still sent. They are copied, because the call goes on collecting and
    // hands over the full list at the end.
    effects = {.pushes = call.pushes, .any = false};
    std::string answer = (receipts_ ? RespondOnce : Respond)(request, account, call);
    // The commit comes before the answer is returned: if saving fails, the player hears
    // SystemError and the request's changes are rolled back.
    effects.any = player.Commit();
    // NewsAreDue restarts the timer, so it is asked only when the news can follow at once.
    if (!effects.any && NewsAreDue(account.Id)) TellOfOthers(call);
    effects.pushes = std::move(call.pushes);
    return answer;
  } catch (const Refusal&) {
    player.Rollback();
    throw;
  } catch (const std::exception&) {
    engine::LogCurrentException("local server, " + request.Name);
    player.Rollback();
    throw Refusal(proto::errors::SystemError);
  }
}

// They come with what the player only reads; the game asks for the time every two minutes.
bool Server::NewsAreDue(const std::string& user) {
  bool due = false;
  for (auto& weak : lines_)
    if (auto line = weak.lock(); line && line->user == user && engine::Now().real >= line->next_news) {
      // A line opened at second 100 is due from 160, and a read at 200 moves it to 260. The loop
      // does not stop here, so that every due line of the player is restarted.
      line->next_news = engine::Now().real + kBetweenNews;
      due = true;
    }
  return due;
}

std::shared_ptr<void> Server::Listen(gameserver::Hello hello, gameserver::Listener listener) {
  auto* account = accounts_.Behind(hello.Token, UnixNow());
  if (!account) return listener.Closed("Auth token invalid"), nullptr;
  auto line =
      std::make_shared<Line>(Line{account->Id, std::move(listener), engine::Now().real + kBetweenNews});
  // The list holds the line weakly, so it ends when the caller lets go of the returned pointer. It
  // is listed before Opened is called, so that a message sent from there can reach it.
  lines_.push_back(line);
  line->listener.Opened();
  return line;
}

void Server::Say(const std::string& user, const gameserver::Notification& what) {
  std::erase_if(lines_, [](auto& line) { return line.expired(); });
  for (auto& weak : lines_)
    if (auto line = weak.lock(); line && line->user == user) line->listener.Heard(what);
}

void Server::Change(const std::string& user, const std::function<void(CallContext&)>& how) {
  Player& player = PlayerOf(user);
  const std::string payload;
  CallContext call{player, user, payload, TimeFor(player), random_};
  try {
    how(call);
  } catch (const std::exception&) {
    player.Rollback();
    throw;
  }
  player.Commit();
  for (auto& push : call.pushes) Say(user, push);
}

void Install() {
  IndexHandlers(Groups());  // two handlers for one call are an error from the first moment
  auto server = std::make_shared<Server>(engine::DataPath("server"));
  // Every address leads to the same server, which the captured pointer keeps alive.
  engine::App::State<gameserver::Network>().Open = [server](const gameserver::Address&) { return server; };
  engine::App::State<engine::Http>().Route(
      engine::App::Current().Lifetime(), "http", [](const engine::HttpRequest& request) {
        const size_t host = request.url.find("//") + 2, path = request.url.find('/', host);
        return Http(request.post ? "POST" : "GET",
                    path == std::string::npos ? "/" : request.url.substr(path));
      });
}

engine::HttpAnswer Http(const std::string& method, const std::string& path) {
  struct Route {
    std::string_view method, path;
    const char* body;
  };
  static constexpr Route routes[] = {
      {"POST", "/server/address", R"({"code":0,"ip":"local","port":7350,"minVersion":0})"},
  };
  // Method and path must both match exactly, so a GET for the path of a POST route, or a query
  // string after it, falls through to the error.
  for (auto& route : routes)
    if (route.method == method && route.path == path)
      return {.reached = true, .status = 200, .body = route.body};
  return {.error = "nobody answers " + path};
}

}  // namespace localserver
