/*
 * Passes the app's changes between foreground and background on to the engine, makes and keeps the
 * device's identifier, and records requests to the native side. OpenUrl checks its input and
 * OpenMail escapes it, then both go through Call, which works without a native side too.
 */
#include "engine/host/device.h"

#include <crypt.h>
#include <sys/random.h>

#include <algorithm>

#include "engine/core/app.h"
#include "engine/core/object.h"
#include "engine/core/scene.h"
#include "engine/core/text.h"
#include "engine/host/input.h"
#include "engine/services/events.h"
#include "engine/services/settings.h"
#include "engine/services/sounds.h"

namespace engine {
namespace {

constexpr char kHex[] = "0123456789abcdef";

std::string Hex(uint8_t byte) { return {kHex[byte >> 4], kHex[byte & 15]}; }

// The cast keeps isalnum defined for bytes above 127. A space becomes %20 and a line feed %0a.
std::string Escape(const std::string& text) {
  std::string out;
  for (char c : text)
    out += isalnum(uint8_t(c)) || std::string_view("@.-_").find(c) != std::string_view::npos
               ? std::string(1, c)
               : "%" + Hex(uint8_t(c));
  return out;
}

}  // namespace

// All but the event happens at once, because no step may follow.
void Device::EnterBackground() {
  if (std::exchange(in_background_, true)) return;
  App::State<Input>().CancelTouches();
  App::State<Scene>().Broadcast(&Component::OnSuspend);
  // Saved after the hooks, so that settings they change are kept.
  App::State<Settings>().Save();
  App::State<Sounds>().Pause(true);
  Fire(Background{true});
}
void Device::LeaveBackground() {
  if (!std::exchange(in_background_, false)) return;
  App::State<Sounds>().Pause(false);
  Fire(Background{false});
}

const std::string& Device::Id() {
  if (!id_.empty()) return id_;
  auto& secrets = App::State<Secrets>();
  id_ = secrets.Get("device", "");
  if (!id_.empty()) return id_;
  uint8_t bytes[16];
  if (getrandom(bytes, sizeof bytes, 0) != sizeof bytes)
    throw std::runtime_error("the system gives no entropy");
  for (uint8_t b : bytes) id_ += Hex(b);
  // Stored and saved at once, so that the next run finds the same identifier.
  secrets.Set("device", id_);
  secrets.Save();
  return id_;
}

std::string OneWayHash(const std::string& identifier) {
  crypt_data data{};
  // The fixed salt gives equal identifiers equal hashes in every run; changing it or the rounds
  // changes the report ids. Only the part behind the last $ is returned.
  const std::string_view hash = crypt_r(identifier.c_str(), "$5$rounds=1000$report$", &data);  // SHA-256
  return std::string(hash.substr(hash.rfind('$') + 1));
}
std::string Device::ReportId() { return OneWayHash(Id()); }

bool Device::OpenUrl(const std::string& url) {
  const bool web = EqualNoCase(url.substr(0, 7), "http://") || EqualNoCase(url.substr(0, 8), "https://");
  // Compares unsigned, so that spaces and control characters are refused but UTF-8 bytes above 127
  // pass.
  if (!web || std::any_of(url.begin(), url.end(), [](char c) { return uint8_t(c) <= ' '; })) {
    LogWarning("not opened, no web address: " + url);
    return false;
  }
  Call("OpenUrl", {url});
  return true;
}
void Device::OpenMail(const std::string& to, const std::string& subject, const std::string& body) {
  Call("OpenUrl", {"mailto:" + Escape(to) + "?subject=" + Escape(subject) + "&body=" + Escape(body)});
}

void Device::Call(std::string method, StringList arguments) {
  calls.push_back({std::move(method), std::move(arguments)});
  if (calls.size() > 100) calls.pop_front();
  if (!native) return;
  // A copy, because native may change the public queue while it runs.
  const NativeCall call = calls.back();
  Guard("native side", [&] { native(call); });
}

}  // namespace engine
