#pragma once
// The player's switches on this device, and what holds until he touches them.
#include "util/setting.h"

namespace DeviceSettings {

template <class T>
struct Switch {
  Const::LocalSettingKey key;
  T first;
  T operator()() const { return Utils::Setting::Get(key, first); }
  void Set(T value) const { Utils::Setting::Set(key, value); }
};
inline constexpr Switch<bool> Vibrate{Const::LocalSettingKey::Vibrate, true},
    EffectFadeout{Const::LocalSettingKey::EffectFadeout, false},
    VirtualJoystick{Const::LocalSettingKey::VirtualJoystick, true},
    FightDamageText{Const::LocalSettingKey::DmgText, true};

void Shake();  // once, if the player likes it

Const::GraphicsQuality GraphicsQuality();
void SetGraphicsQuality(Const::GraphicsQuality quality);
void InitLocalSettingData();  // with the first main scene: the stored quality counts from now on

}  // namespace DeviceSettings
