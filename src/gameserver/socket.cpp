/*
 * Turns the callbacks of a Link into events and a state that Connect can wait for. The callbacks
 * may come at any time, so each is put off with App::Later and takes effect there. Every
 * connection gets its own owner object for these calls; Drop releases it together with the line,
 * so that an earlier connection cannot disturb a later one.
 */
#include "gameserver/socket.h"

namespace gameserver {

engine::Task<> Socket::Connect(SessionRef session, bool appear_online, int timeout_seconds,
                               std::string language) {
  // A call that finds a connection under way starts nothing and shares its deadline; its own
  // timeout is ignored.
  if (state_ == kClosed && session) {
    due_ = engine::Now().real + timeout_seconds;
    Open({session->AuthToken, appear_online, language});
  }
  do {
    co_await engine::NextStep();
    if (state_ == kConnecting && engine::Now().real >= due_) {
      Drop();
      why_ = "Request timeout";
    }
  } while (state_ == kConnecting);
  if (!session) throw Failure(Failure::NoSession, "there is no session");
  if (state_ == kClosed) throw Failure(Failure::Transport, why_);
}

void Socket::Open(Hello hello) {
  state_ = kConnecting;
  // Stays as the reason if the link closes without giving one.
  why_ = "Cannot connect to destination host";
  listening_ = engine::MakeOwn<engine::Living>();
  const engine::Owner owner(*listening_);
  auto later = [owner](std::function<void()> call) { engine::App::Later(owner, std::move(call)); };
  line_ = link_->Listen(std::move(hello),
                        {.Opened =
                             [this, later] {
                               later([this] {
                                 state_ = kConnected;
                                 Connected.Raise();
                               });
                             },
                         .Heard = [this, later](Notification n) { later([this, n] { Received.Raise(n); }); },
                         .Closed =
                             [this, later](std::string why) {
                               later([this, why] {
                                 // Read before Drop resets the state. An attempt that fails was
                                 // never connected, so it raises no Closed and Connect throws
                                 // instead.
                                 const bool was_connected = IsConnected();
                                 Drop();
                                 if (!why.empty()) why_ = why;
                                 if (was_connected) Closed.Raise();
                               });
                             }});
}

void Socket::Drop() {
  state_ = kClosed;
  listening_.reset();
  line_.reset();
}

engine::Task<> Socket::Close() {
  const bool was_connected = IsConnected();
  Drop();
  co_await engine::NextStep();
  if (was_connected) Closed.Raise();
}

}  // namespace gameserver
