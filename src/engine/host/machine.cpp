// The desktop machine behind Device.
#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>

#include "engine/core/app.h"
#include "engine/core/content.h"
#include "engine/core/text.h"
#include "engine/host/device.h"
#include "engine/services/localization.h"

namespace engine {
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

}  // namespace

void UseThisMachine() {
  auto& device = App::State<Device>();
  if (auto name = ReadFile("/sys/devices/virtual/dmi/id/product_name")) device.model = Trim(*name);
  device.memory_mb = SDL_GetSystemRAM();
  device.network = ReadNetwork();
  device.native = CarryOut;
  device.read_clipboard = ReadClipboard;
  App::State<Localization>().system = ReadLanguage();
}

}  // namespace engine
