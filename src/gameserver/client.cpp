/*
 * Turns the calls of the client into requests on a link and carries them through retries, session
 * renewal and timeout to a single outcome. The public methods write a record and go through Ask,
 * which creates the shared Call, sends it and starts Limit beside it. Replies are queued to a
 * later step, where Arrived settles the call, sends it again or has the session renewed first.
 * Callers hold the same Session object, so a renewal in place reaches them without a new
 * reference.
 */
#include "gameserver/client.h"

#include "engine/core/text.h"
#include "gameserver/requests.h"

using engine::Task;

namespace gameserver {
namespace {

// How a server words that a session has ended.
constexpr const char* kExpired = "Refresh token invalid or expired";
constexpr const char* kNoAnswer = "Failed to receive data";

// Decodes the part of the token before its first dot, or the whole token if there is none. What
// cannot be decoded or parsed gives false, as does an empty UserId.
bool ReadClaims(const std::string& token, Claims& claims) try {
  engine::ReadRecord(engine::FromBase64(token.substr(0, token.find('.'))), claims);
  return !claims.UserId.empty();
} catch (const std::exception&) {
  return false;
}

// Of requests: never the same again, not even in the next run.
struct Numbers {
  // Milliseconds times 1000: a run that starts 1 ms after another begins 1000 numbers higher,
  // which leaves room for the requests of the earlier run.
  int64_t last = engine::Now().unix_ms * 1000;
};

// Resumes whoever awaits the reply that has just arrived, so that he stores it before the next push is
// heard: that one is newer.
void StoreAnswers() {
  engine::Link nobody_else;
  engine::App::State<engine::Tasks>().RunAll(nobody_else);
}

// For requests that need no session yet.
SessionRef Nobody() { return std::make_shared<Session>(); }

template <class T>
T Read(const std::string& body) {
  T t;
  engine::ReadRecord(body, t);
  return t;
}

struct Refusal {
  int32_t code = -1;
  std::string message;
  DESCRIBE(code, message)
};

}  // namespace

// The base class keeps the raw text, so what() still returns the full JSON when `message` holds
// just its message part. Text that does not parse, or has a negative code, leaves `code` at -1 and
// `message` whole.
Failure::Failure(Kind k, const std::string& text) : std::runtime_error(text), kind(k), message(text) {
  if (!text.starts_with('{')) return;
  try {
    const auto refusal = Read<Refusal>(text);
    if (refusal.code < 0) return;
    code = refusal.code;
    message = refusal.message;
  } catch (const std::exception&) {  // some other text
  }
}

// Both tokens must be readable. The user and ExpireTime come from the first, RefreshExpireTime
// from the second.
SessionRef Session::Restore(std::string auth, std::string refresh) {
  Claims now, later;
  if (!ReadClaims(auth, now) || !ReadClaims(refresh, later)) return nullptr;
  return std::make_shared<Session>(
      Session{std::move(auth), std::move(refresh), now.UserId, now.Expires, later.Expires});
}

// One request on its way, until it is answered, refused or out of time.
struct Client::Call {
  Request request;
  SessionRef session;
  // The kind reported when the server refuses, so that a refused login differs from a refused
  // remote call.
  Failure::Kind refused;
  double due;
  bool patient = false;
  int retries = 0;
  // `refreshed` stops a second renewal in a row; `open` turns false with the first outcome, so a
  // late reply or the time limit cannot settle the answer twice.
  bool refreshed = false, open = true;
  std::string why;  // the last try failed
  engine::TaskSource<std::string> answer;

  void Done(std::string body) {
    if (std::exchange(open, false)) answer.Set(std::move(body));
  }
  void Fail(std::exception_ptr e) {
    if (std::exchange(open, false)) answer.Fail(e);
  }
  void Fail(Failure::Kind kind, const std::string& text) {
    Fail(std::make_exception_ptr(Failure(kind, text)));
  }
};

// The request number is drawn once here, so repeated sends of a call carry the same one. With
// TimeoutSeconds at 25, a patience of 60 allows 60 seconds, while one of 10 still allows 25.
Task<std::string> Client::Ask(SessionRef session, std::string name, std::string body, Failure::Kind refused,
                              double patience) {
  auto call = std::make_shared<Call>(
      Call{.request = {std::move(name), "", std::move(body), ++engine::App::State<Numbers>().last},
           .session = std::move(session),
           .refused = refused,
           .due = engine::Now().real + std::max(TimeoutSeconds, patience),
           .patient = patience > 0,
           .why = {},
           .answer = {}});
  auto answer = call->answer.Await();
  Send(call);
  Spawn(Limit(call));
  return answer;
}

void Client::Send(std::shared_ptr<Call> call) {
  if (!call->session)
    return engine::App::Later(*this, [call] { call->Fail(Failure::NoSession, "there is no session"); });
  // Copied anew at each send: a retry takes up a renewed token, and Arrived can tell which token
  // the server has rejected.
  call->request.Token = call->session->AuthToken;
  // Replies and pushes take the same queue, so their order stays.
  link_->Send(call->request, [this, owner = engine::Owner(*this), call](Reply reply) {
    engine::App::Later(owner, [this, call, reply] {
      Arrived(call, reply);
      StoreAnswers();
    });
  });
}

void Client::Arrived(std::shared_ptr<Call> call, const Reply& reply) {
  if (!call->open) return;
  switch (reply.Result) {
    case Reply::Done:
      return call->Done(reply.Body);
    case Reply::Refused:
      // A server may also say it in a refusal.
      return call->Fail(reply.Body.find(kExpired) != std::string::npos ? Failure::Session : call->refused,
                        reply.Body);
    case Reply::Unauthorized:
      // If the shared session has changed since this send, its new token is tried before another
      // renewal is spent.
      if (call->session->AuthToken != call->request.Token) return Send(call);  // another call was quicker
      // Sessions from Nobody() end here, so a rejected renewal request cannot start a renewal of
      // its own.
      if (call->session->RefreshToken.empty()) return call->Fail(Failure::Session, kExpired);
      if (!std::exchange(call->refreshed, true)) return Spawn(SendRefreshed(call));
      // The session is new, so it is not to blame: nobody needs to log in again.
      if (!call->patient) return call->Fail(Failure::Transport, kNoAnswer);
      // A new login renews the same session meanwhile, and each renewal ends the other's token.
      call->refreshed = false;
      return Spawn(SendLater(call, Retry.Patient));
    case Reply::Lost:
      return TryAgain(call, reply.Body);
  }
}

// With the default Retry the waits are 1, 2, 4, 8 and 16 ms. The sixth loss fails an ordinary
// call, while a patient one goes on once a second until Limit closes it.
void Client::TryAgain(std::shared_ptr<Call> call, const std::string& why) {
  call->why = why.empty() ? kNoAnswer : why;
  if (call->retries < Retry.AtMost) return Spawn(SendLater(call, Retry.FirstDelay * (1 << call->retries++)));
  if (call->patient) return Spawn(SendLater(call, Retry.Patient));
  call->Fail(Failure::Transport, call->why);
}

Task<> Client::SendLater(std::shared_ptr<Call> call, double seconds) {
  co_await engine::RealDelay(seconds);
  // The call may have run out of time during the wait.
  if (call->open) Send(call);
}

Task<> Client::SendRefreshed(std::shared_ptr<Call> call) {
  try {
    co_await Refresh(call->session);
    if (call->open) Send(call);
  } catch (const Failure& failure) {
    // A renewal that got no answer counts as a lost try of this call. `refreshed` is cleared so
    // that the next rejection may renew again. Other failures, such as a refused renewal, become
    // the call's own outcome.
    if (failure.kind != Failure::Transport) co_return call->Fail(std::current_exception());
    call->refreshed = false;
    TryAgain(call, failure.what());
  } catch (const std::exception&) {
    call->Fail(std::current_exception());
  }
}

// Looks at the clock once a step, and ends by itself when the call is settled. A patient call
// reports why its last try was lost, if one was.
Task<> Client::Limit(std::shared_ptr<Call> call) {
  while (call->open && engine::Now().real < call->due) co_await engine::NextStep();
  if (call->open)
    call->Fail(Failure::Transport, call->patient && !call->why.empty() ? call->why : "Request timeout");
}

Task<SessionRef> Client::Refresh(SessionRef session) {
  auto& waiting = refreshing_[session];
  // Must be read before the caller is added: an empty list means that no renewal is under way, and
  // just the first caller starts one.
  const bool first = waiting.empty();
  auto mine = waiting.emplace_back().Await();
  if (first) Spawn(Renew(session));
  return mine;
}

// Sent without the old token, in a session of its own. A null session is passed on as null, so Ask
// fails it with NoSession and the waiting callers hear of it.
Task<> Client::Renew(SessionRef session) {
  std::exception_ptr error;
  try {
    Tokens sent{"", session ? session->RefreshToken : ""};
    std::string body = co_await Ask(session ? Nobody() : nullptr, "session/refresh",
                                    engine::WriteRecord(sent), Failure::Session);
    const auto tokens = Read<Tokens>(body);
    auto renewed = Session::Restore(tokens.Auth, tokens.Refresh);
    if (!renewed) throw std::runtime_error("the refreshed session cannot be read");
    *session = *renewed;
  } catch (const std::exception&) {
    error = std::current_exception();
  }
  // Taken out of the map before delivery, so a Refresh called from then on starts a new renewal
  // instead of joining this finished one.
  auto waiting = refreshing_.extract(session);
  for (auto& delivery : waiting.mapped()) {
    if (error)
      delivery.Fail(error);
    else
      delivery.Set(session);
  }
}

// The three logins differ in `kind` and in what they fill: device id and Google token both travel
// as `id`, Game Center leaves it empty and gives a proof.
Task<SessionRef> Client::Open(std::string kind, std::string id, GameCenterProof proof, bool create) {
  Login login{kind, id, proof, create};
  std::string body = co_await Ask(Nobody(), "session/open", engine::WriteRecord(login), Failure::Login);
  const auto tokens = Read<Tokens>(body);
  auto session = Session::Restore(tokens.Auth, tokens.Refresh);
  if (!session) throw std::runtime_error("the new session cannot be read");
  co_return session;
}
Task<SessionRef> Client::AuthenticateDevice(std::string id, bool create) {
  return Open("device", id, {}, create);
}
Task<SessionRef> Client::AuthenticateGoogle(std::string token, bool create) {
  return Open("google", token, {}, create);
}
Task<SessionRef> Client::AuthenticateGameCenter(GameCenterProof proof, bool create) {
  return Open("gamecenter", "", proof, create);
}

// Sends the same record as a login, but under the existing session and with `create` false; the
// reply body is ignored.
Task<> Client::LinkGoogle(SessionRef session, std::string token) {
  Login login{"google", token, {}, false};
  co_await Ask(session, "account/link", engine::WriteRecord(login), Failure::Login);
}
Task<> Client::LinkGameCenter(SessionRef session, GameCenterProof proof) {
  Login login{"gamecenter", "", proof, false};
  co_await Ask(session, "account/link", engine::WriteRecord(login), Failure::Login);
}
// Leaves the tokens in the Session as they are; dropping it is up to the caller.
Task<> Client::Logout(SessionRef session) { co_await Ask(session, "session/close", "", Failure::Refused); }

Task<Account> Client::GetAccount(SessionRef session) {
  std::string body = co_await Ask(session, "account", "", Failure::Refused);
  co_return Read<Account>(body);
}
Task<> Client::SetUserName(SessionRef session, std::string name) {
  NameRequest request{name};
  co_await Ask(session, "account/name", engine::WriteRecord(request), Failure::Refused);
}

// The payload goes out as given, not wrapped in a record. An id "shop" is sent as "rpc/shop", and
// the Answer carries "shop" again.
Task<Answer> Client::Rpc(SessionRef session, std::string id, std::string payload, double patience) {
  std::string body = co_await Ask(session, "rpc/" + id, payload, Failure::Refused, patience);
  co_return Answer{id, body};
}

Task<StoragePage> Client::ListStorage(SessionRef session, std::string collection, std::string user_id,
                                      int limit, std::string cursor) {
  ListRequest request{collection, user_id, cursor, limit};
  std::string body = co_await Ask(session, "storage/list", engine::WriteRecord(request), Failure::Refused);
  co_return Read<StoragePage>(body);
}
Task<std::string> Client::WriteStorage(SessionRef session, std::vector<StorageObject> objects) {
  WriteRequest request{objects};
  // Hands on the task of Ask itself, so the reply body reaches the caller unparsed.
  return Ask(session, "storage/write", engine::WriteRecord(request), Failure::Refused);
}

}  // namespace gameserver
