#pragma once
// Temporary muting: battle pop-ups mute the weapons, the recruit show mutes the music. What the player has
// muted stays muted.
#include "framework/constants.h"
#include "framework/sound/logic_sound.h"

namespace Utils::Sound {

// The settings in which the player's volume and mute of each group of sounds are kept.
struct Group {
  Const::TableDefine::Audio::Type type;
  Const::LocalSettingKey volume, mute;
};
inline constexpr Group kGroups[] = {
    {Const::TableDefine::Audio::Type::Voice, Const::LocalSettingKey::Voice,
     Const::LocalSettingKey::VoiceMute},
    {Const::TableDefine::Audio::Type::Music, Const::LocalSettingKey::Music,
     Const::LocalSettingKey::MusicMute},
    {Const::TableDefine::Audio::Type::Sound, Const::LocalSettingKey::Sound,
     Const::LocalSettingKey::SoundMute},
    {Const::TableDefine::Audio::Type::WeaponSound, Const::LocalSettingKey::Sound,
     Const::LocalSettingKey::SoundMute},
};

void StopWeaponSound();
void ResumeWeaponSound();
void MuteMusic(bool mute);

// Mutes each group of sounds if the player or the moment wants it. Call it after the player's switches
// changed.
void RefreshMutes();

}  // namespace Utils::Sound
