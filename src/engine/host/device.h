#pragma once
// The device: its properties, and calls to its native side. Headless runs and tests get these defaults, and
// calls are only recorded.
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
  int frame_rate = 60;  // steps a second, on every display and in headless runs; less saves the battery
  double FrameSeconds() const { return 1.0 / frame_rate; }

  DeviceKind kind = DeviceKind::Desktop;
  std::string model = "Simulated";
  int32_t memory_mb = 4096;
  NetworkState network = NetworkState::Local;
  std::string app_version = "1.0.0", app_package = "game.client";

  // Wall-clock seconds, for spreading work such as filling pools over several steps. Only the real-time loop
  // sets it: elsewhere it returns 0, so that runs are repeatable.
  std::function<double()> stopwatch = [] { return 0.0; };

  // The player turns to another app, or comes back. Meanwhile no steps are played, and the system may end the
  // game without a word. It tells some of this twice; that counts once.
  void EnterBackground();
  void LeaveBackground();
  bool InBackground() const { return in_background_; }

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
  // The host's implementations of calls and of reading the clipboard; may be null.
  std::function<void(const NativeCall&)> native;
  std::function<std::string()> read_clipboard;

 private:
  std::string id_, clipboard_;
  bool in_background_ = false;
};

// Connects this run to the real machine: facts, language, browser, clipboard, the system's notices, and a log
// file in the data folder.
void UseThisMachine();

// For the outermost loops: the seconds since the machine was started, also those in which it slept.
double MachineSeconds();

}  // namespace engine
