#include "util/sound.h"

#include "engine/services/sounds.h"
#include "util/setting.h"

namespace Utils::Sound {
namespace {

struct Silence {
  bool weapons = false, music = false;
};
Silence& Moment() { return engine::App::State<Silence>(); }

}  // namespace

void StopWeaponSound() { Moment().weapons = true, RefreshMutes(); }
void ResumeWeaponSound() { Moment().weapons = false, RefreshMutes(); }
void MuteMusic(bool mute) { Moment().music = mute, RefreshMutes(); }

void RefreshMutes() {
  using enum Const::LocalSettingKey;
  auto& sounds = engine::App::State<engine::Sounds>();
  const bool no_sound = Setting::Get(SoundMute, false);
  sounds.SetMute("Sound", no_sound);
  sounds.SetMute("WeaponSound", no_sound || Moment().weapons);
  sounds.SetMute("Music", Setting::Get(MusicMute, false) || Moment().music);
  sounds.SetMute("Voice", Setting::Get(VoiceMute, false));
}

}  // namespace Utils::Sound
