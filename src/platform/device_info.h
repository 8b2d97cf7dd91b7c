#pragma once
// Facts about the device's hardware, and saving a picture to its gallery. Only Android reports the facts,
// through the native messages named below; other systems have fixed answers.
#include <span>
#include <string>

#include "engine/render/pixels.h"

struct NativeHandler;

class DeviceInfo {
 public:
  static void Request();  // asks the native side; the answers arrive in a later frame
  static std::span<const NativeHandler> Messages();

  std::string GetOpenGLVersion() const;  // hexadecimal: 3.2 is "30002"
  std::string GetCpuName() const;
  float GetElectricity() const;  // the battery's current in milliamperes
  // Writes a PNG into the gallery's folder. Does nothing except on Android; throws when it cannot write.
  static void SavePhoto(const std::string& name, const engine::Pixels& picture);

 private:
  int32_t gl_version_ = 0, battery_current_ = 0;
  std::string cpu_name_;
};
