#pragma once
// Silence for a moment: battle pop-ups stop the weapons, the recruiting show stops the music. What the player
// has muted stays muted.

namespace Utils::Sound {

void StopWeaponSound();
void ResumeWeaponSound();
void MuteMusic(bool mute);

// Mutes each group of sounds if the player or the moment wants it. Call it after the player's switches
// changed.
void RefreshMutes();

}  // namespace Utils::Sound
