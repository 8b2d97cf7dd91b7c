// What callers of the game server rely on, whatever the line does.
#include <gtest/gtest.h>

#include "engine/core/log_book.h"
#include "engine/core/text.h"
#include "gameserver/requests.h"
#include "gameserver/socket.h"
#include "gameserver/test_link.h"

using namespace gameserver;
using engine::Finish;

namespace {

// The claims in Base64, a dot and a free ending. The ending stands where a signature would, and
// the tests use it to tell one token from another.
std::string Token(const std::string& user, int64_t expires, const std::string& rest) {
  Claims claims{user, expires};
  return engine::Base64(engine::WriteRecord(claims)) + "." + rest;
}

// Drops the result, so that calls with different results fit into one table of cases.
template <class T>
engine::Task<> Void(engine::Task<T> task) {
  co_await task;
}

struct Server : testing::Test {
  // Declared first, so that it exists before the client and the socket are made and is destroyed
  // after them.
  engine::App app;
  std::shared_ptr<TestLink> link = std::make_shared<TestLink>();
  engine::Own<Client> client = engine::MakeOwn<Client>(link);
  engine::Own<Socket> socket = engine::MakeOwn<Socket>(link);
  // The first token is the one sent with calls and expires at 100; the second serves to renew it
  // and expires at 1000.
  SessionRef session = Session::Restore(Token("u", 100, "old"), Token("u", 1000, "r"));

  void Play(double seconds) {
    for (double end = engine::Now().real + seconds; engine::Now().real < end;) app.Step(0.1);
  }
  // Finishes the task and returns the failure's text, or "" on success. Exceptions other than
  // Failure pass through to the test.
  template <class T>
  std::string Fault(engine::Task<T> task, Failure::Kind* kind = nullptr) try {
    Finish(std::move(task));
    return "";
  } catch (const Failure& f) {
    if (kind) *kind = f.kind;
    // The code comes out of a JSON body, as the 3 in {"code":3,...}; a plain text carries none and
    // gives -1.
    EXPECT_EQ(f.code, std::string_view(f.what()).starts_with('{') ? 3 : -1);
    return f.what();
  }
};

TEST_F(Server, NothingCompletesInsideTheCallAndPushesComeBeforeTheAnswer) {
  std::string order;
  socket->Received.Add(*socket, [&](const Notification& n) { order += n.Content; });
  Finish(socket->Connect(session));
  link->serve = [&](const Request&) {
    // The push is sent while the request is still being served, hence before its answer.
    link->Say(1, "push ");
    return Reply{Reply::Done, "answer"};
  };
  auto task = client->Rpc(session, "rpc_x", "");
  // Rpc() must return before the answer is there, so a caller can still store the task or add
  // handlers.
  EXPECT_FALSE(task.Done());
  EXPECT_EQ(order, "");
  order += Finish(std::move(task)).Payload;
  EXPECT_EQ(order, "push answer");
}

TEST_F(Server, AnOldSessionIsRefreshedOnceForAllWhoCall) {
  link->serve = [&](const Request& r) -> Reply {
    if (r.Name == "session/refresh") {
      Tokens tokens{Token("u", 5000, "new"), Token("u", 9000, "r")};
      return {Reply::Done, engine::WriteRecord(tokens)};
    }
    // Only the renewed token is accepted, so each of the calls below depends on the refresh.
    return r.Token.ends_with(".new") ? Reply{Reply::Done, "{}"} : Reply{Reply::Unauthorized, ""};
  };
  link->delay = 0.5;
  // A second reference to the same session shows that the renewal changes the object in place, for
  // all who hold it.
  const SessionRef holder = session;
  // All three are under way before the first answer, because of the delay. They must share a
  // single refresh.
  auto a = client->Rpc(session, "a", "");
  auto b = client->GetAccount(session);
  auto c = client->Refresh(session);
  EXPECT_EQ(Finish(std::move(a)).Payload, "{}");
  EXPECT_EQ(Finish(std::move(b)).Wallet, "");
  EXPECT_EQ(Finish(std::move(c)), holder);
  EXPECT_EQ(link->Count("session/refresh"), 1);
  EXPECT_EQ(holder->ExpireTime, 5000);
}

// The call has renewed the session once, waits for a lost answer, and meets the renewal of a reconnect.
TEST_F(Server, ACallOutlivesEveryRenewalOfItsSession) {
  int renewals = 0, lost = 1;
  link->serve = [&](const Request& r) -> Reply {
    if (r.Name == "session/refresh") {
      Tokens tokens{Token("u", 5000, std::to_string(++renewals)), Token("u", 9000, "r")};
      return {Reply::Done, engine::WriteRecord(tokens)};
    }
    // Only the latest token is valid. The starting one ends in ".old", so the first attempt is
    // refused; after the first renewal ".1" is accepted, after the second only ".2".
    if (!r.Token.ends_with("." + std::to_string(renewals))) return {Reply::Unauthorized, ""};
    return lost-- > 0 ? Reply{Reply::Lost, ""} : Reply{Reply::Done, "{}"};
  };
  link->delay = 0.5;
  client->Retry.AtMost = 0;
  auto call = client->Rpc(session, "a", "", 90);
  Play(2.3);
  // This renewal makes ".1" stale while the call waits for its lost answer.
  auto reconnect = client->Refresh(session);
  EXPECT_EQ(Finish(std::move(call)).Payload, "{}");
  // One renewal by the call and one by the reconnect: the call has to take over the latter's token
  // instead of asking for a third.
  EXPECT_EQ(renewals, 2);
}

TEST_F(Server, FailuresTellWhatHappened) {
  const Reply refused{Reply::Refused, R"({"code":3,"message":"GoldNotEnough"})"};
  const Reply stale{Reply::Unauthorized, "Auth token invalid"};
  const Reply end{Reply::Refused, "Refresh token invalid or expired"};
  const Reply unknown{Reply::Refused, "User account not found"};
  link->refuse = {
      {"rpc/dear", refused}, {"rpc/stale", stale}, {"session/refresh", end}, {"session/open", unknown}};
  // The lambdas capture nothing, so they convert to plain function pointers and get the fixture as
  // an argument. For "stale" the expected text is that of the refused refresh, since this is what
  // ends the call, not the first "Unauthorized".
  struct {
    engine::Task<> (*call)(Server&);
    Failure::Kind kind;
    std::string text;
  } cases[] = {
      {[](Server& s) { return Void(s.client->Rpc(s.session, "dear", "")); }, Failure::Refused, refused.Body},
      {[](Server& s) { return Void(s.client->Rpc(s.session, "stale", "")); }, Failure::Session, end.Body},
      {[](Server& s) { return Void(s.client->Refresh(s.session)); }, Failure::Session, end.Body},
      {[](Server& s) { return Void(s.client->AuthenticateGoogle("t", false)); }, Failure::Login,
       unknown.Body},
      {[](Server& s) { return s.client->LinkGoogle(nullptr, "t"); }, Failure::NoSession,
       "there is no session"},
      {[](Server& s) { return s.socket->Connect(nullptr); }, Failure::NoSession, "there is no session"},
  };
  for (auto& c : cases) {
    // Set back for each case, so that the kind of an earlier failure cannot satisfy a later check.
    Failure::Kind kind{};
    EXPECT_EQ(Fault(c.call(*this), &kind), c.text);
    EXPECT_EQ(kind, c.kind) << c.text;
  }
  EXPECT_EQ(link->Count("rpc/dear"), 1);  // a refusal is not tried again
}

TEST_F(Server, LostRequestsAreSentAgainAsTheSameOnes) {
  link->serve = [](const Request&) { return Reply{Reply::Done, "done"}; };
  // Three requests lost, two answers lost and one success make six sends. The number stays the
  // same, so a server can recognise a purchase that it has already carried out.
  link->lose = 3;
  link->lose_answers = 2;
  EXPECT_EQ(Finish(client->Rpc(session, "x", "")).Payload, "done");
  ASSERT_EQ(link->sent.size(), 6u);
  for (auto& r : link->sent) EXPECT_EQ(r.Number, link->sent[0].Number);
  link->lose = 100;
  EXPECT_EQ(Fault(client->Rpc(session, "x", "")), "Failed to receive data");
  // Six more sends, then the call gives up although the link would lose more.
  EXPECT_EQ(link->sent.size(), 12u);
}

TEST_F(Server, OneTimeLimitHoldsForAWholeCall) {
  link->silent = true;
  // Game time stands still while real time goes on, so a limit counted in game time would never be
  // reached.
  app.speed = 0;  // the limit is real time
  const double before = engine::Now().real;
  EXPECT_EQ(Fault(client->Rpc(session, "x", "")), "Request timeout");
  EXPECT_NEAR(engine::Now().real - before, 25, 0.1);
  EXPECT_EQ(Fault(socket->Connect(session, false, 7)), "Request timeout");
  // 25 seconds for the call by default and then the 7 given to Connect() make 32.
  EXPECT_NEAR(engine::Now().real - before, 32, 0.2);
}

TEST_F(Server, ASocketTellsOfItsEndAndCanBeOpenedAgain) {
  std::string events;
  socket->Connected.Add(*socket, [&] { events += "open "; });
  socket->Closed.Add(*socket, [&] { events += "closed "; });
  auto first = socket->Connect(session);
  EXPECT_FALSE(first.Done());
  // A second Connect() joins the one under way: both finish, but "open " is reported once.
  auto joins = socket->Connect(session);
  Finish(std::move(first));
  Finish(std::move(joins));
  EXPECT_EQ(events, "open ");
  link->CloseLines();
  EXPECT_TRUE(socket->IsConnected());  // until the news arrives
  Play(0.2);
  EXPECT_EQ(events, "open closed ");
  link->dead = true;
  EXPECT_EQ(Fault(socket->Connect(session)), "Cannot connect to destination host");
  // A failed attempt raises neither event, because the line was never open.
  EXPECT_EQ(events, "open closed ");
  link->dead = false;
  Finish(socket->Connect(session));
  // This push is still under way when Close() is called, and must not be delivered any more.
  link->Say(1, "late");
  socket->Received.Add(*socket, [&](const Notification&) { events += "never"; });
  Finish(socket->Close());
  EXPECT_EQ(events, "open closed open closed ");
}

TEST_F(Server, WhatEndsWithTheClientIsNotAnswered) {
  link->serve = [](const Request&) { return Reply{}; };
  auto task = client->Rpc(session, "x", "");
  // The call is still unanswered here. Destroying the client has to end the waiting task with an
  // exception, not leave it hanging.
  client.reset();
  EXPECT_THROW(Finish(std::move(task)), engine::Ended);
  // A token that cannot be read gives an empty session and throws nothing.
  EXPECT_FALSE(Session::Restore("rubbish", "r"));
}

}  // namespace
