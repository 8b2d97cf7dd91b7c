/*
 * Carries out web requests without blocking the game. Send only queues a Transfer and returns its
 * task; the work is done in Step, which drops requests without an owner, starts new ones, lets
 * curl go on, ends late ones and delivers what is done. Start answers from a local route if one
 * fits, then from a file of the game, and only then, unless `offline` is set, hands the request to
 * curl. Failures on these ways arrive as an HttpAnswer that is not `reached`, not as an exception.
 */
#include "engine/net/http.h"

#include <curl/curl.h>

#include <filesystem>

#include "engine/core/content.h"
#include "engine/core/text.h"

namespace fs = std::filesystem;

namespace engine {
namespace {

constexpr size_t kMostBytes = 64 << 20;  // of one answer: a broken server must not fill the memory

std::string Scheme(std::string_view url) {
  const size_t end = url.find("://");
  // Without "://" the scheme is empty, which Start refuses as no web address.
  std::string scheme(url.substr(0, end == url.npos ? 0 : end));
  // Sets the bit that tells small ASCII letters from capitals: 'H' (0x48) becomes 'h' (0x68). It
  // may spoil other characters, but the result is only compared with known names.
  for (char& c : scheme) c |= 0x20;
  return scheme;
}
HttpAnswer Unreached(std::string error) { return {.error = std::move(error)}; }

// Only what belongs to the game can be read through an address.
HttpAnswer FromFile(const std::string& url) {
  int length = 0;
  char* plain = curl_easy_unescape(nullptr, url.c_str() + 7, 0, &length);
  std::string path(plain ? plain : "", size_t(length));
  curl_free(plain);
  std::error_code none;
  // Resolves ".." and links first, so that the path is judged by where it leads, not by how it is
  // written.
  const fs::path file = fs::weakly_canonical(path, none);
  for (const std::string& root : {ContentPath(), DataPath()}) {
    if (root.empty()) continue;
    const auto inner = file.lexically_relative(fs::weakly_canonical(root, none));
    // A relative path that begins with ".." leads out of this root; an empty one means the two
    // cannot be related.
    if (inner.empty() || *inner.begin() == "..") continue;
    auto bytes = ReadFile(file.string());
    // A file that cannot be read inside a root is an answer with 404. Only a path outside both
    // roots counts as unreached.
    return {.reached = true, .status = bytes ? 200 : 404, .body = std::move(bytes).value_or("")};
  }
  return Unreached("no file of the game: " + path);
}

size_t TakeBody(char* data, size_t one, size_t count, void* to) {
  auto& body = static_cast<HttpAnswer*>(to)->body;
  // Taking fewer bytes than offered makes curl break off with an error, which Step turns into an
  // unreached answer.
  if (body.size() + one * count > kMostBytes) return 0;
  body.append(data, one * count);
  return one * count;
}
size_t TakeHeader(char* data, size_t one, size_t count, void* to) {
  auto& headers = static_cast<HttpAnswer*>(to)->headers;
  const std::string_view line = Trim({data, one * count});
  // curl reports the headers of each response here, redirects included. A status line has no
  // colon, so it is not stored itself.
  if (line.starts_with("HTTP/")) headers.clear();  // of the last answer of a chain
  const size_t colon = line.find(':');
  if (colon != line.npos)
    headers.Set(std::string(line.substr(0, colon)), std::string(Trim(line.substr(colon + 1))));
  return one * count;
}

}  // namespace

// One request from Send to its delivery. curl keeps plain pointers to its answer, error text and
// body, so it must stay at one address while it is under way; hence the unique_ptr in the list.
struct Http::Transfer {
  Owner owner;
  HttpRequest request;
  TaskSource<HttpAnswer> delivery;
  HttpAnswer answer;
  double until = 0;
  bool started = false, done = false;
  // Set only when `curl` has been added to it, so that the destructor knows whether there is
  // something to remove.
  CURLM* multi = nullptr;
  CURL* curl = nullptr;
  curl_slist* headers = nullptr;
  char error[CURL_ERROR_SIZE] = {};

  Transfer(Owner o, HttpRequest r) : owner(std::move(o)), request(std::move(r)) {}
  ~Transfer() {
    // The handle must leave the multi handle before it is freed, and the header list goes last
    // because curl only borrows it. The two other calls accept null, as for a request that a route
    // answered.
    if (multi) curl_multi_remove_handle(multi, curl);
    curl_easy_cleanup(curl);
    curl_slist_free_all(headers);
  }
  void Close(HttpAnswer a) {
    // Replaces the whole answer, so no part of a broken response is left in it.
    answer = std::move(a);
    done = true;
  }
};

std::string HttpAnswer::Header(std::string_view name) const {
  for (auto& [key, value] : headers)
    if (EqualNoCase(key, name)) return value;
  return "";
}
int64_t HttpAnswer::Date() const {
  // curl_getdate returns -1 for text that is no date, an empty one included; this becomes 0.
  return std::max<int64_t>(curl_getdate(Header("Date").c_str(), nullptr), 0);
}

Http::Http() = default;
Http::~Http() {
  // Transfers remove themselves from `multi_` as they end, so it has to outlive them.
  transfers_.clear();
  if (multi_) curl_multi_cleanup(multi_);
}

Task<HttpAnswer> Http::Get(Owner owner, std::string url, double time_limit) {
  return Send(std::move(owner), {.url = std::move(url), .time_limit = time_limit});
}
Task<HttpAnswer> Http::Post(Owner owner, std::string url, std::string body, TextMap headers,
                            double time_limit) {
  return Send(std::move(owner), {std::move(url), true, std::move(body), std::move(headers), time_limit});
}
Task<HttpAnswer> Http::Send(Owner owner, HttpRequest request) {
  auto& t = *transfers_.emplace_back(std::make_unique<Transfer>(std::move(owner), std::move(request)));
  // The time runs from the request, not from its start in a later step.
  t.until = Now().real + t.request.time_limit;
  return t.delivery.Await();
}
void Http::Route(Owner owner, std::string prefix, Handler handler) {
  routes_.push_back({std::move(owner), std::move(prefix), std::move(handler)});
}

void Http::RemoveRoute(std::string_view prefix) {
  std::erase_if(routes_, [&](auto& route) { return route.prefix == prefix; });
}

void Http::Start(Transfer& t) {
  t.started = true;
  // Routes end with their owners; they are cleared before the search so that none of them can win.
  std::erase_if(routes_, [](auto& r) { return !r.owner; });
  const RouteEntry* best = nullptr;
  for (auto& r : routes_)
    if (t.request.url.starts_with(r.prefix) && (!best || r.prefix.size() >= best->prefix.size())) best = &r;
  if (best) {
    const RouteEntry route = *best;  // the handler may add others
    try {
      return t.Close(route.handler(t.request));
    } catch (const std::exception& e) {
      LogCurrentException("route " + route.prefix);
      return t.Close(Unreached(e.what()));
    }
  }

  // Reached only without a route, so a route can answer for any address, whatever its scheme and
  // even when offline.
  const std::string scheme = Scheme(t.request.url);
  if (scheme == "file") return t.Close(FromFile(t.request.url));
  if (scheme != "http" && scheme != "https") return t.Close(Unreached("no web address: " + t.request.url));
  if (offline) return t.Close(Unreached("no network"));

  if (!multi_) {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    multi_ = curl_multi_init();
  }
  CURL* c = t.curl = curl_easy_init();
  for (auto& [name, value] : t.request.headers) {
    // A line break would end this header and begin another one in the request.
    if ((name + value).find_first_of("\r\n") != std::string::npos)
      return t.Close(Unreached("a header has a line break: " + name));
    // curl leaves out a header with nothing after the colon; the form with a semicolon sends it
    // empty. "A" with "1" gives "A: 1", "A" with "" gives "A;".
    t.headers = curl_slist_append(t.headers, (name + (value.empty() ? ";" : ": " + value)).c_str());
  }
  curl_easy_setopt(c, CURLOPT_URL, t.request.url.c_str());
  curl_easy_setopt(c, CURLOPT_PROTOCOLS_STR, "http,https");
  // What began encrypted stays so.
  curl_easy_setopt(c, CURLOPT_REDIR_PROTOCOLS_STR, scheme == "https" ? "https" : "http,https");
  curl_easy_setopt(c, CURLOPT_FOLLOWLOCATION, 1L);
  curl_easy_setopt(c, CURLOPT_MAXREDIRS, 5L);
  // Empty stands for every encoding that curl can unpack. TakeBody gets the unpacked bytes, so its
  // limit counts those.
  curl_easy_setopt(c, CURLOPT_ACCEPT_ENCODING, "");
  curl_easy_setopt(c, CURLOPT_LOW_SPEED_LIMIT, 1L);  // bytes a second
  curl_easy_setopt(c, CURLOPT_LOW_SPEED_TIME, t.request.longest_silence);
  curl_easy_setopt(c, CURLOPT_CONNECTTIMEOUT, t.request.longest_silence);
  curl_easy_setopt(c, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(c, CURLOPT_QUICK_EXIT, 1L);  // dropping a request does not wait for a name look-up
  curl_easy_setopt(c, CURLOPT_ERRORBUFFER, t.error);
  // The way back from curl's handle to the transfer; Step asks for it.
  curl_easy_setopt(c, CURLOPT_PRIVATE, &t);
  curl_easy_setopt(c, CURLOPT_WRITEFUNCTION, &TakeBody);
  curl_easy_setopt(c, CURLOPT_WRITEDATA, &t.answer);
  curl_easy_setopt(c, CURLOPT_HEADERFUNCTION, &TakeHeader);
  curl_easy_setopt(c, CURLOPT_HEADERDATA, &t.answer);
  if (t.request.post) {
    curl_easy_setopt(c, CURLOPT_POST, 1L);
    // curl does not copy the body, which therefore stays in the request until the transfer ends.
    curl_easy_setopt(c, CURLOPT_POSTFIELDS, t.request.body.data());
    curl_easy_setopt(c, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(t.request.body.size()));
    t.headers = curl_slist_append(t.headers, "Expect:");  // small bodies go out with the request
  }
  curl_easy_setopt(c, CURLOPT_HTTPHEADER, t.headers);
  t.multi = multi_;
  curl_multi_add_handle(multi_, c);
}

void Http::Step() {
  std::erase_if(transfers_, [](auto& t) { return !t->owner; });
  // Goes by index because a handler may call Send, and the growing list would invalidate
  // iterators.
  for (size_t i = 0, n = transfers_.size(); i < n; ++i)  // what a route's handler asks for comes a step later
    if (!transfers_[i]->started) Start(*transfers_[i]);

  if (multi_) {
    int running = 0, left = 0;
    curl_multi_perform(multi_, &running);
    while (CURLMsg* message = curl_multi_info_read(multi_, &left)) {
      if (message->msg != CURLMSG_DONE) continue;
      Transfer* t = nullptr;
      curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &t);
      const CURLcode code = message->data.result;
      if (code != CURLE_OK) {
        // The buffer tells more than the code, but curl does not fill it for every error.
        t->Close(Unreached(t->error[0] ? t->error : curl_easy_strerror(code)));
        continue;
      }
      long status = 0;
      curl_easy_getinfo(t->curl, CURLINFO_RESPONSE_CODE, &status);
      t->answer.status = int(status);
      // Any status counts as reached, a 404 too; Ok() makes the difference.
      t->answer.reached = t->done = true;
    }
  }
  // Comes after curl's turn, so an answer that is complete in this step wins over the time limit.
  for (auto& t : transfers_)
    if (!t->done && Now().real >= t->until) t->Close(Unreached("Request timeout"));

  // Erasing a transfer that ran out of time also takes its handle away from curl.
  std::erase_if(transfers_, [](auto& t) {
    if (t->done) t->delivery.Set(std::move(t->answer));
    return t->done;
  });
}

}  // namespace engine
