/*
 * Holds what Android's native side reports about the hardware and turns it into readable values.
 * Request only sends the questions; the answers come back later through the handlers in Messages,
 * which write into the one DeviceInfo kept in App's state. Until they arrive the getters work on
 * zeros and an empty text.
 */
#include "platform/device_info.h"

#include <filesystem>
#include <sstream>

#include "engine/core/content.h"
#include "engine/core/text.h"
#include "engine/host/device.h"
#include "framework/base.h"
#include "platform/sdk_receive.h"

using engine::DeviceKind;

namespace {

constexpr int32_t kMicroampereReadings = 10000;  // from here on a device reports microamperes

DeviceKind Kind() { return App::State<engine::Device>().kind; }

}  // namespace

void DeviceInfo::Request() {
  if (Kind() != DeviceKind::Android) return;
  for (const char* method : {"GetGlEsVersion", "GetCPUName", "GetBatteryCurrent"})
    App::State<engine::Device>().Call(method);
}

std::span<const NativeHandler> DeviceInfo::Messages() {
  using Text = const std::string&;
  // Static, because the returned span only points at the table. The lambdas capture nothing, so
  // they fit the plain function pointer of NativeHandler.
  static constexpr NativeHandler kMessages[] = {
      {"GlEsVersion", [](Text text) { App::State<DeviceInfo>().gl_version_ = engine::ParseOr0(text); }},
      {"CPUName", [](Text text) { App::State<DeviceInfo>().cpu_name_ = text; }},
      {"BatteryCurrent",
       [](Text text) { App::State<DeviceInfo>().battery_current_ = engine::ParseOr0(text); }},
  };
  return kMessages;
}

std::string DeviceInfo::GetOpenGLVersion() const {
  if (Kind() != DeviceKind::Android) return "no define";
  std::ostringstream text;
  // The number packs major and minor into two halves: 196610 is 0x30002 and prints as "30002".
  text << std::hex << gl_version_;
  return text.str();
}

std::string DeviceInfo::GetCpuName() const {
  if (Kind() == DeviceKind::Android) return cpu_name_;
  return Kind() == DeviceKind::IOS ? "iphone" : "win";
}

float DeviceInfo::GetElectricity() const {
  // 350 is taken as milliamperes and stays 350; 350000 is divided by 1000 and gives 350 too.
  return float(battery_current_) / (battery_current_ < kMicroampereReadings ? 1 : 1000);
}

void DeviceInfo::SavePhoto(const std::string& name, const engine::Pixels& picture) {
  if (Kind() != DeviceKind::Android) return;
  const std::string data = engine::DataPath();
  // The shared root is whatever stands before the first "Android" in the data path, its trailing
  // slash included.
  const size_t root_end = data.find("Android");
  if (root_end == data.npos) throw std::runtime_error("the data folder is not on the shared storage");
  const std::filesystem::path root = data.substr(0, root_end);
  // Only the last part of the name is used, so "a/b.png" lands directly in Pictures as b.png.
  const std::filesystem::path file = root / "Pictures" / std::filesystem::path(name).filename();
  std::filesystem::create_directories(file.parent_path());
  engine::SavePng(picture, file);
  LogInfo("savephoto : " + file.string());
  // Called last, since the scan can only find a picture that is already written.
  App::State<engine::Device>().Call("ScanMedia", {root});
}
