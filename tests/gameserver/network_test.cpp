// The game against the development server, which runs as a process of its own on the loopback interface.
#include <arpa/inet.h>
#include <spawn.h>
#include <sys/wait.h>

#include <csignal>
#include <thread>

#include "app/game_constants.h"
#include "app/player_run.h"
#include "data/levels/levels.h"
#include "data/player/energy.h"
#include "data/player/wallet.h"
#include "framework/constants.h"
#include "gameserver/network_link.h"
#include "localserver/network/http_server.h"
#include "user.pb.h"

namespace {

using gameserver::Reply;
constexpr int64_t kNoon = kMidnight + 43'200;

// A plain TCP socket on the loopback interface.
struct RawSocket {
  // Closed on exec, so that a server spawned later does not inherit the test's connections and
  // keep them open.
  const int descriptor = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
  ~RawSocket() { close(descriptor); }

  // Binding to port 0 lets the system choose, and getsockname() reads the choice. The port is
  // released when this object ends, so it must be gone before a server binds there.
  uint16_t FreePort() {
    socklen_t size = sizeof address;
    EXPECT_EQ(bind(descriptor, reinterpret_cast<sockaddr*>(&address), size), 0);
    getsockname(descriptor, reinterpret_cast<sockaddr*>(&address), &size);
    return ntohs(address.sin_port);
  }
  bool Connect(uint16_t port) {
    address.sin_port = htons(port);
    return connect(descriptor, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0;
  }
  // The server may have closed its end already; without MSG_NOSIGNAL the write would then kill the
  // test with SIGPIPE.
  void Send(const std::string& bytes) { send(descriptor, bytes.data(), bytes.size(), MSG_NOSIGNAL); }
  void WaitAtMost(int seconds) {
    const timeval limit{.tv_sec = seconds};
    setsockopt(descriptor, SOL_SOCKET, SO_RCVTIMEO, &limit, sizeof limit);
  }
  // recv() returns 0 only for an orderly close. A byte gives 1 and a timeout -1, and both count as
  // not closed; an interrupting signal just repeats the read.
  bool ClosedWithin(int seconds) {
    WaitAtMost(seconds);
    char byte;
    return TEMP_FAILURE_RETRY(recv(descriptor, &byte, 1, 0)) == 0;
  }
  std::string Status() {  // "" when the server has closed the connection, or does not answer
    WaitAtMost(8);
    // Twelve bytes hold "HTTP/1.1 200": nine up to the space, then the three digits. MSG_WAITALL
    // waits for all of them, so a shorter answer also gives "".
    char line[12];
    return recv(descriptor, line, sizeof line, MSG_WAITALL) == sizeof line ? std::string(line + 9, 3) : "";
  }
};

struct Network : testing::Test {
  DataFolder folder;
  // Port and folder stay the same for the whole test, so a server that is started again finds its
  // data and the game finds the server.
  const uint16_t port = RawSocket().FreePort();
  pid_t server = 0;
  PlayerRun run{"", kNoon};

  // The server must accept connections before the game is pointed at it.
  Network() {
    LoadAllTables();
    StartServer();
    gameserver::UseNetworkLinks();
    // The fixture's catch-all route is for the embedded server.
    App::State<engine::Http>().RemoveRoute("http");
    App::State<GameConstants>().SetServer("127.0.0.1", port);
  }
  ~Network() override { KillServer(); }

  // Starts this same executable in its server role, with the game's present time, so that both
  // clocks agree. It returns once a connection succeeds.
  void StartServer() {
    std::string arguments[] = {"tests", "--serve", std::to_string(port), folder.path,
                               std::to_string(Now().unix_ms)};
    std::vector<char*> argv;
    // The pointers lead into `arguments`, which has to live until the spawn has returned. The list
    // must end with a null pointer.
    for (auto& argument : arguments) argv.push_back(argument.data());
    argv.push_back(nullptr);
    ASSERT_EQ(posix_spawn(&server, "/proc/self/exe", nullptr, nullptr, argv.data(), environ), 0);
    while (!RawSocket().Connect(port)) {
      // With WNOHANG the result is 0 while the process runs. Anything else ends the loop, which
      // would otherwise wait forever for a dead server.
      ASSERT_EQ(waitpid(server, nullptr, WNOHANG), 0) << "the server has ended";
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
  }
  // SIGKILL cannot be handled, so the server gets no chance to save on its way out. waitpid()
  // makes sure that it has ended before a successor takes the port.
  void KillServer() {
    kill(server, SIGKILL);
    waitpid(server, nullptr, 0);
  }

  // Plays in real time, so that the game's time limits mean what they say.
  testing::AssertionResult Until(const std::function<bool()>& done) {
    // Each step of 4 ms is matched by a sleep of 4 ms, which gives the other process time to
    // answer. After 40 seconds it fails instead of hanging.
    for (const double limit = Now().real + 40; !done(); run.app.Step(0.004)) {
      if (Now().real > limit) return testing::AssertionFailure() << "it did not happen in time";
      std::this_thread::sleep_for(std::chrono::milliseconds(4));
    }
    return testing::AssertionSuccess();
  }
  // The answer comes from another process, so the task is awaited in real time first. Finish()
  // then hands over the result or throws the task's failure.
  template <class T>
  T Await(Task<T> task) {
    EXPECT_TRUE(Until([&] { return task.Done(); }));
    return engine::Finish(std::move(task));
  }
  // Entering the game is not enough: pushes need the socket, so its connection is awaited too.
  void Login() {
    Utils::Game::VisitorLogin();
    ASSERT_TRUE(
        Until([&] { return run.entered && Global<ServerConnection>().current.Socket->IsConnected(); }));
  }
  std::shared_ptr<gameserver::Link> NewLink() {
    return App::State<gameserver::Network>().Open(
        {"http", "127.0.0.1", port, App::State<ServerHosts>().ServerKey});
  }
  // Sends one request as it stands, without the client's repetitions or renewal of the session.
  // The link is held until the reply is there; if none comes, the check fails and an empty reply
  // is returned.
  Reply Exchange(const gameserver::Request& request) {
    std::optional<Reply> reply;
    const auto link = NewLink();
    link->Send(request, [&](Reply r) { reply = r; });
    EXPECT_TRUE(Until([&] { return reply.has_value(); }));
    return reply.value_or(Reply{});
  }
  static int64_t Owned(int32_t id) { return Global<Wallet>().GetItemCount(id); }
};

}  // namespace

TEST_F(Network, APlayerWinsALevelAndBuysWithoutAnotherHearingOfIt) {
  Login();
  const auto link = NewLink();
  const auto other = MakeOwn<gameserver::Client>(link);
  const auto session = Await(other->AuthenticateDevice("another device", true));
  const auto socket = MakeOwn<gameserver::Socket>(link);
  int overheard = 0;
  // The second player listens on a socket of his own while the first one plays; any push that
  // reaches him is counted.
  socket->Received.Add(Owner(run.ears), [&](auto&) { ++overheard; });
  const std::string others_wallet = Await(other->GetAccount(session)).Wallet;
  // Runs on beside the test, which waits for the socket's state instead of the task.
  Spawn(socket->Connect(session));
  ASSERT_TRUE(Until([&] { return socket->IsConnected(); }));

  const int64_t gold = Owned(Const::GoldID);
  ASSERT_TRUE(Await(Global<Levels>().RpcLevelStart(1)));
  // The settlement has to carry the seed that the server gave out at the start of the level.
  const std::string seed = Global<Levels>().LevelRevive->seed();
  ASSERT_TRUE(
      Await(AskText({"rpc_level_settle", R"({"victory":true,"levelNow":1,"seed":")" + seed + "\"}"})));
  EXPECT_GT(Owned(Const::GoldID), gold) << "pushes come before the answer";
  const int64_t energy = Owned(Const::EnergyID);
  ASSERT_TRUE(Await(Global<Energy>().PrcBuyEnerge("ad")));
  EXPECT_GT(Owned(Const::EnergyID), energy);

  EXPECT_EQ(Await(other->GetAccount(session)).Wallet, others_wallet);
  EXPECT_EQ(overheard, 0);
  // Asking for the storage of another user's id must fail, not return an empty list.
  EXPECT_THROW(Await(other->ListStorage(session, "user", run.session->connection().Account.User.Id, 10, "")),
               gameserver::Failure);
}

TEST_F(Network, AfterTheServerIsKilledNothingIsLostOrGrantedTwice) {
  Login();
  const int64_t before = Owned(Const::EnergyID);
  // Sent past the game, which so misses the answer.
  const gameserver::Request purchase{"rpc/rpc_buy_energe", run.session->connection().Session->AuthToken, "ad",
                                     1};
  const Reply first = Exchange(purchase);
  ASSERT_EQ(first.Result, Reply::Done);
  ASSERT_TRUE(Until([&] { return Owned(Const::EnergyID) > before; })) << "the socket brings the push";
  const int64_t gain = Owned(Const::EnergyID) - before;

  KillServer();
  // The game has to notice the loss before the server is back, or the reconnect would not be
  // tested.
  ASSERT_TRUE(Until([&] { return run.session->NetState() == DisconnectState::Reconnect; }));
  StartServer();
  // The same number again, now to a server that has been restarted: it must repeat the stored
  // answer, and not sell a second time.
  EXPECT_EQ(Exchange(purchase).Body, first.Body);
  gameserver::Request second = purchase;
  // A new number makes the same content a new purchase.
  ++second.Number;
  EXPECT_EQ(Exchange(second).Result, Reply::Done);
  EXPECT_TRUE(Until([&] { return Global<Energy>().EnergeInfo->times_ad() == 2; }));
  EXPECT_EQ(run.session->NetState(), DisconnectState::Normal);
  // Three sends but two purchases, hence twice the gain.
  EXPECT_EQ(Owned(Const::EnergyID), before + 2 * gain);
}

TEST_F(Network, TheServerSurvivesBadClients) {
  // Content-Length always fits the body, so that each case fails for its own reason and not for a
  // wrong length.
  auto post = [](const std::string& path, const std::string& body, const std::string& key = "development") {
    return "POST " + path + " HTTP/1.1\r\nHost: x\r\nX-Server-Key: " + key +
           "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
  };
  // Among the cases, 100,000 open brackets must be refused without exhausting the parser's stack,
  // and for a body of 2,000,000 bytes no status line is expected at all.
  const std::pair<std::string, std::string> cases[] = {
      {post("/v1/requests", "{\"Requests\":"), "400"},
      {post("/v1/requests", std::string(100'000, '[')), "400"},
      {post("/v1/requests", std::string(2'000'000, ' ')), ""},
      {post("/v1/requests", "{}", "guessed"), "403"},
      {post("/v1/socket/open", R"({"Token":"foreign"})"), "401"},
      {post("/v1/socket/poll", R"({"Socket":"1","Received":-5})"), "200"},
      {post("/elsewhere", ""), "404"},
      {"GET /v1/requests HTTP/1.1\r\nHost: x\r\n\r\n", "405"},
  };
  // The first 40 characters end in the middle of the third header line. This connection stays open
  // while the others are served, so it must not block them.
  RawSocket half;
  half.Connect(port);
  half.Send(post("/v1/requests", "{}").substr(0, 40));
  for (auto& [request, status] : cases) {
    RawSocket client;
    ASSERT_TRUE(client.Connect(port));
    client.Send(request);
    EXPECT_EQ(client.Status(), status) << request.substr(0, 120);
  }
  EXPECT_EQ(Exchange({"account", "foreign", "", 1}).Result, Reply::Unauthorized);
  // After all this an ordinary player can still log in.
  Login();
  EXPECT_TRUE(half.ClosedWithin(20)) << "the server's clock runs, and half a request times out";
}

// The server keeps the pushes, and any other request brings them.
TEST(NetworkLink, LosesNothingBehindAProxyThatEndsWaitingPolls) {
  namespace wire = gameserver::wire;
  engine::App app;
  int requests = 0, heard = 0;
  std::string closed;
  // Plays both proxy and server: polls end with 504, and everything else is answered.
  App::State<engine::Http>().Route(app.Lifetime(), "http", [&](const engine::HttpRequest& request) {
    ++requests;
    if (request.url.ends_with(wire::kPollPath)) return engine::HttpAnswer{.reached = true, .status = 504};
    engine::HttpAnswer answer{.reached = true, .status = 200, .body = R"({"Socket":"1"})"};
    if (request.url.ends_with(wire::kRequestsPath)) {
      wire::Batch batch;
      engine::ReadRecord(request.body, batch);
      // Each batch brings one push, and the flag beside it stays true while the client reports
      // fewer than five received. Once it is false, the line has to close.
      answer.body = engine::WriteRecord(wire::Results{{}, {batch.From.Received < 5, {{1, "push"}}}});
    }
    return answer;
  });
  const auto link = MakeOwn<gameserver::NetworkLink>(gameserver::Address{"http", "server", 1, ""});
  const auto line = link->Listen({}, {.Opened = [] {},
                                      .Heard = [&](const auto&) { ++heard; },
                                      .Closed = [&](const std::string& why) { closed = why + "."; }});
  while (Now().real < 30) app.Step(0.1);
  // After 30 seconds the pushes have come through other requests alone. The failed polls must
  // neither close the line nor set off a flood of new requests, hence the bound of ten.
  EXPECT_EQ(heard, 4);
  EXPECT_EQ(closed, "");
  EXPECT_LE(requests, 10) << "twenty a minute";
  while (Now().real < 60) app.Step(0.1);
  EXPECT_NE(closed, "") << "the server no longer knows the line";
}

TEST(HttpServer, KeepsNoPlaceForClientsThatHangUp) {
  constexpr int kMorePlacesThanThereAre = 300;
  const uint16_t port = RawSocket().FreePort();
  localserver::HttpServer server(port, [](auto& request) {
    // No response means that the answer is still to come, so a request for "/later" stays pending;
    // others are answered at once.
    return request.path == "/later" ? std::nullopt : std::optional(localserver::HttpServer::Response());
  });
  const std::string half = "POST /now HTTP/1.1\r\nHost: x\r\n", end = "Content-Length: 0\r\n\r\n";
  // Two ways to leave a connection behind: with a request cut off in its headers, and with a
  // complete one that still waits for its answer. Each is repeated more often than the server has
  // places.
  for (const std::string& sent : {half, "POST /later HTTP/1.1\r\nHost: x\r\n" + end})
    for (int i = 0; i < kMorePlacesThanThereAre; ++i) {
      RawSocket client;
      client.Connect(port);
      client.Send(sent);
      // The server works only inside Run(), on the test's own thread. The client hangs up at the
      // end of the round, so a later Run() has to clear its place.
      server.Run(0, 0);
    }
  RawSocket client;
  client.Connect(port);
  // The same half, now completed, must still find a place and be answered within ten rounds.
  client.Send(half + end);
  for (int i = 0; i < 10; ++i) server.Run(0, 10);
  EXPECT_EQ(client.Status(), "200");
}
