// One on/off switch of the settings screen. Its template says which setting it shows and changes.
#include "data/player/device_settings.h"
#include "framework/sound/logic_sound.h"
#include "ui/framework/screen.h"

ENUM(SetupToggleType, Sound, Music, Shake, Weakened, Rocker, DmgText);

class SetupToggle : public ComponentBase {
 public:
  void OnSwitched(bool on);
  SetupToggleType curtype = SetupToggleType::Sound;
  Ref<Toggle> toggle;
  Ref<Object> CloseImg;  // shown while it is off
  DESCRIBE(curtype, toggle, CloseImg)
  ACTIONS(OnSwitched)

 private:
  void CpnStart() override;
};
REGISTER(SetupToggle);

namespace {

using SoundType = LogicSoundComponent::Type;

struct Setting {
  bool (*get)();
  void (*set)(bool on);
};

template <SoundType group, SoundType... with>
constexpr Setting kAudible{[] { return !ClientEntry::LogicSound()->GetGlobalMute(group); },
                           [](bool on) {
                             for (SoundType type : {group, with...})
                               ClientEntry::LogicSound()->SetGlobalMute(type, !on);
                           }};
template <const DeviceSettings::Switch<bool>& stored, bool inverted = false>
constexpr Setting kStored{[] { return stored() != inverted; }, [](bool on) { stored.Set(on != inverted); }};

// By SetupToggleType. The last switch hides the damage numbers.
constexpr Setting kSettings[] = {kAudible<SoundType::Sound, SoundType::WeaponSound>,
                                 kAudible<SoundType::Music>,
                                 kStored<DeviceSettings::Vibrate>,
                                 kStored<DeviceSettings::EffectFadeout>,
                                 kStored<DeviceSettings::VirtualJoystick>,
                                 kStored<DeviceSettings::FightDamageText, true>};

}  // namespace

void SetupToggle::CpnStart() {
  toggle->SetSilently(kSettings[size_t(curtype)].get());
  SetObjActive(CloseImg, !toggle->IsOn());
}

void SetupToggle::OnSwitched(bool on) {
  SetObjActive(CloseImg, !on);
  kSettings[size_t(curtype)].set(on);
}
