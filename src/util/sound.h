#pragma once
// Temporary muting: battle pop-ups mute the weapons, the recruit show mutes the music. What the player has
// muted stays muted.

namespace Utils::Sound {

void StopWeaponSound();
void ResumeWeaponSound();
void MuteMusic(bool mute);

// Mutes each group of sounds if the player or the moment wants it. Call it after the player's switches
// changed.
void RefreshMutes();

}  // namespace Utils::Sound
