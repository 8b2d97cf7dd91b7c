/*
 * Turns the stored graphics quality into a frame rate, when the game starts up and again at every
 * change, and lets the vibration switch silence a shake.
 */
#include "data/player/device_settings.h"

#include "engine/host/device.h"

using Const::LocalSettingKey;

namespace {
void SetFps(Const::GraphicsQuality quality) {
  engine::App::State<engine::Device>().frame_rate = quality == Const::GraphicsQuality::High ? 60 : 45;
}
}  // namespace

void DeviceSettings::Shake() {
  if (Vibrate()) engine::App::State<engine::Device>().Vibrate();
}
Const::GraphicsQuality DeviceSettings::GraphicsQuality() {
  // Until the player chooses, the quality is the one numbered 1.
  return Const::GraphicsQuality(Utils::Setting::Get(LocalSettingKey::GraphicsQuality, 1));
}
void DeviceSettings::SetGraphicsQuality(Const::GraphicsQuality quality) {
  Utils::Setting::Set(LocalSettingKey::GraphicsQuality, int32_t(quality));
  Utils::Setting::Save();
  SetFps(quality);
}
void DeviceSettings::InitLocalSettingData() { SetFps(GraphicsQuality()); }
