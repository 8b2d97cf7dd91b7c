#pragma once
// The machine that the game runs on, and what only its native side can do. A run that nobody connected to a
// machine (headless, tests) has these defaults and just notes down what it is asked to do.
#include <deque>
#include <functional>
#include <string>

#include "engine/core/describe.h"

namespace engine {

ENUM(DeviceKind, Desktop, Android, IOS);
ENUM(NetworkState, None, Mobile, Local);

// Events, see events.h.
struct NativeMessage {  // from the native side to the game
  std::string receiver, message, text;
};
struct LowMemory {};
struct Background {
  bool entered;  // or left
};

struct NativeCall {
  std::string method;
  StringList arguments;
};

std::string OneWayHash(const std::string& identifier);  // tells identifiers apart without naming them

class Device {
 public:
  int frame_rate = 60;  // that the game aims at; less saves the battery
  DeviceKind kind = DeviceKind::Desktop;
  std::string model = "Simulated";
  int32_t memory_mb = 4096;
  NetworkState network = NetworkState::Local;
  std::string app_version = "1.0.0", app_package = "game.client";

  // Seconds that really pass, for work that goes on in the next step when it takes too long, such as filling
  // pools. Only the loop that follows the clock lends one: elsewhere nothing takes time, and runs repeat.
  std::function<double()> stopwatch = [] { return 0.0; };

  const std::string& Id();  // 32 hex digits, the same in every run on this data folder; a secret
  std::string ReportId();   // tells devices apart in reports, and gives nothing away of the secret

  bool OpenUrl(const std::string& url);  // in the browser; false: no http or https address
  void OpenMail(const std::string& to, const std::string& subject, const std::string& body);
  void Vibrate() { Call("Vibrate"); }
  void SetClipboard(const std::string& text) { Call("SetClipboard", {clipboard_ = text}); }
  std::string Clipboard() const { return read_clipboard ? read_clipboard() : clipboard_; }

  // Asks the native side for something; it answers with a NativeMessage, if at all.
  void Call(std::string method, StringList arguments = {});
  std::deque<NativeCall> calls;  // the last hundred
  // Who carries out calls, and who knows what others have copied; may be empty.
  std::function<void(const NativeCall&)> native;
  std::function<std::string()> read_clipboard;

 private:
  std::string id_, clipboard_;
};

// Connects this run to the real machine: facts, language, browser, clipboard, the system's notices, and a log
// file in the data folder.
void UseThisMachine();

}  // namespace engine
