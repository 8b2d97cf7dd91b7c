/*
 * Ties sounds to the life of scene objects: enabling one starts its sound after a short delay,
 * disabling it stops the sound through the kept handle, and a mixer sets group factors while
 * enabled.
 */
#include "framework/sound/sound_events.h"

#include "engine/services/sounds.h"

REGISTER(Sound2DEvent);
REGISTER(Sound3DEvent);
REGISTER(SoundMixer);

void Sound2DEvent::CpnEnable() {
  if (eventId.empty()) return;
  // What a screen sets up first may still hide the object.
  CallAfter(0.1f, [this] {
    if (!On()) return;
    // OpenSoundEvent may have started one during the delay; overwriting its handle would leave it
    // unstoppable.
    Utils::Sound::StopSound(handle);
    handle = Play(*ClientEntry::LogicSound());
  });
}
void Sound2DEvent::CpnDisable() { Utils::Sound::StopSound(handle); }

void SoundMixer::OnEnable() { App::State<engine::Sounds>().mix = config; }
void SoundMixer::OnDisable() { App::State<engine::Sounds>().mix.clear(); }

void Sound2DEvent::OpenSoundEvent(bool open) {
  const auto service = ClientEntry::LogicSound();
  if (!service) return;
  service->Stop(handle);
  if (open) handle = Play(*service);
}
