/*
 * Talks to the game server by HTTP posts, which bring both replies and pushes. Send fills a queue
 * that a single SendQueued coroutine empties batch by batch, while Listen starts a Poll coroutine
 * that opens a socket and asks for pushes until the handle is released or the server is lost. Both
 * coroutines can receive the same pushes, so they share the socket's cursor: Deliver advances it,
 * and Poll skips what a batch has delivered already.
 */
#include "gameserver/network_link.h"

using engine::HttpAnswer;
using engine::Task;

namespace gameserver {
namespace {

constexpr long kSilence = 6;  // seconds; the server answers a batch at once, and knows one that is sent again
// 15 + 10 = 25 seconds. It must stay above kPollSeconds, or a poll that is merely quiet would
// count as a failure.
constexpr double kPollLimit = wire::kPollSeconds + 10;  // after this silence the server counts as gone
constexpr double kCutPoll = 8;  // seconds from a poll that was cut off to the next one, at least

// Returns nullopt unless the answer is a success with a well-formed body.
template <class T>
std::optional<T> Parse(const HttpAnswer& answer) try {
  if (!answer.Ok()) return std::nullopt;
  T body;
  engine::ReadRecord(answer.body, body);
  return body;
} catch (const std::exception&) {
  return std::nullopt;
}

// The session tells transport failures apart by these texts.
std::string FailureText(const HttpAnswer& answer) {
  // The server did answer, but with an error status, a malformed body or a socket that it does not
  // know.
  if (answer.reached) return "Failed to receive data";
  if (answer.error == "Request timeout") return answer.error;
  engine::LogInfo("game server: " + answer.error);
  return answer.error.starts_with("Could not resolve") ? "Cannot resolve destination host"
                                                       : "Cannot connect to destination host";
}

}  // namespace

// The count goes up before the listener runs, since the next cursor sent tells the server which
// pushes it can drop.
void NetworkLink::OpenSocket::Deliver(const Notification& push) {
  ++cursor.Received;
  if (!closed) listener.Heard(push);
}

// The flag lets Closed run once at most and mutes Deliver from then on, so nothing follows Closed.
void NetworkLink::OpenSocket::Close(const std::string& why) {
  if (!std::exchange(closed, true)) listener.Closed(why);
}

engine::HttpRequest NetworkLink::Post(const char* path, std::string body) const {
  const std::string port = address_.Port > 0 ? ":" + std::to_string(address_.Port) : "";  // else the scheme's
  return {.url = address_.Scheme + "://" + address_.Host + port + path,
          .post = true,
          .body = std::move(body),
          .headers = {{"Content-Type", "application/json"}, {wire::kKeyHeader, address_.Key}},
          .time_limit = kPollLimit};
}

engine::HttpRequest NetworkLink::PostBatch(const wire::Batch& batch) const {
  engine::HttpRequest request = Post(wire::kRequestsPath, engine::WriteRecord(batch));
  request.longest_silence = kSilence;
  return request;
}

void NetworkLink::Send(Request request, std::function<void(Reply)> answer) {
  queue_.push_back({std::move(request), std::move(answer)});
  if (!std::exchange(sending_, true)) Spawn(SendQueued());
}

// Requests that are queued while a batch is in flight are picked up by the next turn of the loop;
// 130 waiting requests go as 64, 64 and 2. There is no wait between finding the queue empty and
// clearing sending_, so no request can be left behind without a sender.
Task<> NetworkLink::SendQueued() {
  co_await engine::NextStep();  // the requests of one frame travel together
  while (!queue_.empty()) {
    const auto end = queue_.begin() + std::ptrdiff_t(std::min(queue_.size(), wire::kMaxBatch));
    std::vector<Pending> batch(queue_.begin(), end);
    queue_.erase(queue_.begin(), end);
    co_await SendBatch(std::move(batch));
  }
  sending_ = false;
}

Task<> NetworkLink::SendBatch(std::vector<Pending> batch) {
  wire::Batch body;
  for (auto& pending : batch) body.Requests.push_back(pending.request);
  // Held for the whole exchange: the pushes in the answer belong to the socket whose cursor was
  // sent, even if another one has replaced it since. Without a socket the cursor keeps its empty
  // id.
  const engine::Ref<OpenSocket> socket = socket_;
  if (socket) body.From = socket->cursor;
  const HttpAnswer answer = co_await engine::App::State<engine::Http>().Send(*this, PostBatch(body));

  const auto results = Parse<wire::Results>(answer);
  // Replies are matched to requests by position alone, so with a different count none can be
  // assigned and all are reported as lost. The server may still have executed them.
  if (!results || results->Replies.size() != batch.size()) {
    const std::string why = FailureText(answer);
    for (auto& pending : batch) pending.answer({Reply::Lost, why});
    co_return;
  }
  const auto& pushes = results->Pushed.New;
  size_t delivered = 0;
  // Keeps pushes and replies in the server's order. With four pushes and two replies whose
  // PushesBefore are 1 and 3, the listener gets push 1, reply 1, pushes 2 and 3, reply 2, push 4.
  // The socket is tested before each push because a callback may release the handle.
  auto deliver_up_to = [&](size_t count) {
    while (socket && delivered < std::min(count, pushes.size())) socket->Deliver(pushes[delivered++]);
  };
  for (size_t i = 0; i < batch.size(); ++i) {
    const wire::Result& result = results->Replies[i];
    deliver_up_to(size_t(result.PushesBefore));
    const bool known = result.Kind >= Reply::Done && result.Kind <= Reply::Lost;
    batch[i].answer({known ? Reply::Kind(result.Kind) : Reply::Lost, result.Body});
  }
  deliver_up_to(pushes.size());
}

std::shared_ptr<void> NetworkLink::Listen(Hello hello, Listener listener) {
  auto socket = engine::MakeOwn<OpenSocket>();
  socket->listener = std::move(listener);
  // Poll gets only a Ref, so the returned handle alone keeps the socket alive, and releasing it
  // ends the polling.
  Spawn(Poll(*socket, std::move(hello)));
  return socket;
}

Task<> NetworkLink::Poll(engine::Ref<OpenSocket> socket, Hello hello) {
  auto& http = engine::App::State<engine::Http>();
  HttpAnswer answer = co_await http.Send(*this, Post(wire::kOpenPath, engine::WriteRecord(hello)));
  if (!socket) co_return;
  const auto opened = Parse<wire::Cursor>(answer);
  if (!opened) co_return socket->Close(answer.status == 401 ? answer.body : FailureText(answer));
  socket->cursor = *opened;
  // Batches carry a cursor only from here on, when the server has given the socket its id.
  socket_ = socket;
  socket->listener.Opened();

  while (socket) {
    // A copy, because batches may advance the socket's cursor while this poll waits.
    const wire::Cursor from = socket->cursor;
    // Counted from the start of the poll: one that is cut off after 5 seconds is followed by a
    // pause of about 3, one cut off after 10 by none.
    const double next = engine::Now().real + kCutPoll;
    answer = co_await http.Send(*this, Post(wire::kPollPath, engine::WriteRecord(from)));
    auto pushes = Parse<wire::Pushes>(answer);
    const bool cut = !pushes;
    if (cut) {  // Some proxies end what waits. Nothing is lost when the server answers other requests.
      // A batch without requests fetches the pushes after the same cursor and shows whether the
      // server still answers.
      answer = co_await http.Send(*this, PostBatch({{}, from}));
      if (const auto results = Parse<wire::Results>(answer)) pushes = results->Pushed;
    }
    // A batch in flight brings the same pushes, in their order between its replies.
    while (sending_ && answer.Ok()) co_await engine::NextStep();
    if (!socket) co_return;
    if (!pushes || !pushes->Open) co_return socket->Close(FailureText(answer));
    // If the poll started at 5 received and a batch has since moved the cursor to 7, the first two
    // of the pushes here are old and delivery starts at index 2.
    for (auto i = size_t(socket->cursor.Received - from.Received); i < pushes->New.size(); ++i)
      socket->Deliver(pushes->New[i]);
    while (cut && engine::Now().real < next) co_await engine::NextStep();
  }
}

void UseNetworkLinks() {
  engine::App::State<engine::Http>().offline = false;
  engine::App::State<Network>().Open = [](const Address& address) {
    return engine::MakeOwn<NetworkLink>(address);
  };
}

}  // namespace gameserver
