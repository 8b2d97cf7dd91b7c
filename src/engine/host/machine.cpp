// The desktop machine behind Device.
#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <time.h>

#include <bit>
#include <filesystem>
#include <fstream>
#include <unordered_map>

#include "engine/core/app.h"
#include "engine/core/content.h"
#include "engine/core/log_book.h"
#include "engine/core/text.h"
#include "engine/host/device.h"
#include "engine/services/events.h"
#include "engine/services/localization.h"

namespace engine {

double MachineSeconds() {
  timespec time;
  clock_gettime(CLOCK_BOOTTIME, &time);
  return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

namespace {

NetworkState ReadNetwork() {
  ifaddrs* all = nullptr;
  if (getifaddrs(&all)) return NetworkState::None;
  bool up = false;
  for (auto* i = all; i; i = i->ifa_next)
    up |= i->ifa_addr && (i->ifa_flags & IFF_RUNNING) && !(i->ifa_flags & IFF_LOOPBACK);
  freeifaddrs(all);
  return up ? NetworkState::Local : NetworkState::None;
}

Language ReadLanguage() {
  for (auto* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
    if (const char* code = getenv(name); code && *code) {
      const Language language = LanguageOf(code);
      return language == Language::Unspecified ? Language::English : language;
    }
  return Language::English;
}

void CarryOut(const NativeCall& call) {
  if (call.method == "OpenUrl" && SDL_OpenURL(call.arguments.at(0).c_str()))  // no shell in between
    LogWarning(std::string("The browser cannot be opened: ") + SDL_GetError());
  if (call.method == "SetClipboard") SDL_SetClipboardText(call.arguments.at(0).c_str());
}
std::string ReadClipboard() {
  char* text = SDL_GetClipboardText();
  std::string out = text ? text : "";
  SDL_free(text);
  return out;
}

// Hears what the system tells every program, wherever the window's events are read.
struct Notices {
  Notices() { SDL_AddEventWatch(&Hear, nullptr); }
  ~Notices() { SDL_DelEventWatch(&Hear, nullptr); }
  static int Hear(void*, SDL_Event* e) {
    auto& device = App::State<Device>();
    const int window = e->type == SDL_WINDOWEVENT ? e->window.event : SDL_WINDOWEVENT_NONE;
    if (e->type == SDL_APP_LOWMEMORY) Fire(LowMemory{});
    if (e->type == SDL_APP_WILLENTERBACKGROUND || window == SDL_WINDOWEVENT_MINIMIZED)
      device.EnterBackground();
    if (e->type == SDL_APP_DIDENTERFOREGROUND || window == SDL_WINDOWEVENT_RESTORED ||
        window == SDL_WINDOWEVENT_MAXIMIZED)
      device.LeaveBackground();
    return 0;
  }
};

// The log of this run, for players who report a fault. What fails in every frame would fill gigabytes within
// the hour: of a repeated failure only the 2nd, 4th, 8th … time is written.
class LogFile {
 public:
  explicit LogFile(const std::string& path) : path_(path), file_(path) {}
  void Write(const LogLine& line) {
    int times = 1;
    if (line.kind != LogLine::kInfo) {
      if (times_.size() > kMostTexts) times_.clear();
      times = ++times_[line.text];
      if (!std::has_single_bit(unsigned(times))) return;
    }
    if (file_.tellp() > kMostBytes) {
      file_.close();
      file_.open(path_);
    }
    file_ << ToText(Now().real, 2) << ' ' << line.text;
    if (times > 1) file_ << " (" << times << " times)";
    file_ << '\n' << line.stack << std::flush;
  }

 private:
  static constexpr size_t kMostTexts = 1000;
  static constexpr std::streamoff kMostBytes = 16 << 20;  // then it begins anew
  std::string path_;
  std::ofstream file_;
  std::unordered_map<std::string, int> times_;  // by text
};

// Writes the log to a file, and keeps that of the run before.
void KeepLog() {
  const std::string path = DataPath("log.txt");
  if (path.empty()) return;
  std::error_code none;
  std::filesystem::create_directories(DataPath(), none);
  std::filesystem::rename(path, DataPath("log-before.txt"), none);
  auto file = std::make_shared<LogFile>(path);
  App::State<LogBook>().Written.Add(App::Current().Lifetime(),
                                    [file](const LogLine& line) { file->Write(line); });
}

}  // namespace

void UseThisMachine() {
  KeepLog();
  App::State<Notices>();
  auto& device = App::State<Device>();
  if (auto name = ReadFile("/sys/devices/virtual/dmi/id/product_name")) device.model = Trim(*name);
  device.memory_mb = SDL_GetSystemRAM();
  device.network = ReadNetwork();
  device.native = CarryOut;
  device.read_clipboard = ReadClipboard;
  App::State<Localization>().system = ReadLanguage();
}

}  // namespace engine
