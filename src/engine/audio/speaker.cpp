/*
 * Plays clips through SDL_mixer, on a set of channels and one music stream. Short clips are
 * decoded whole at their first start, and the result stays in the clip for later ones; long clips
 * are decoded while they play, if nobody holds the stream. A channel is taken while its caller
 * holds it or it still sounds. Its slot shares ownership of the clip until another takes its
 * place. The sum of all sounds passes through the limiter on the audio thread.
 */
#include "engine/audio/speaker.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <array>

#include "engine/audio/limiter.h"
#include "engine/core/app.h"

namespace engine {
namespace {

constexpr int kVoices = 48;
constexpr int kStream = kVoices;  // the mixer's one place for what is decoded while it plays
constexpr double kLong = 15;      // seconds from which on a clip goes there

class Mixer : public Speaker {
 public:
  Mixer() {
    Mix_AllocateChannels(kVoices);
    Mix_SetPostMix(
        [](void* limiter, Uint8* samples, int bytes) {
          static_cast<Limiter*>(limiter)->Apply(reinterpret_cast<float*>(samples),
                                                size_t(bytes) / sizeof(float));
        },
        &limiter_);
  }
  ~Mixer() override {
    // The callback points at limiter_, so it has to go before this object does.
    Mix_SetPostMix(nullptr, nullptr);
    Mix_HaltMusic();
    if (music_) Mix_FreeMusic(music_);
    Mix_HaltChannel(-1);
    voices_ = {};  // decoded clips go before the device
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }

  int Start(std::shared_ptr<Clip> clip, bool loop, float volume, float side) override {
    // A long clip that finds the stream held goes on below and is decoded whole for a channel.
    if (clip->seconds >= kLong && !voices_[kStream].held) return Stream(std::move(clip), loop, volume);
    int voice = 0;
    while (voice < kVoices && (voices_[voice].held || Mix_Playing(voice))) ++voice;
    if (voice == kVoices) return -1;
    if (!clip->decoded) {
      Mix_Chunk* chunk = Mix_LoadWAV_RW(SDL_RWFromConstMem(clip->bytes.data(), int(clip->bytes.size())), 1);
      if (!chunk) return Faulty(*clip);
      clip->decoded = {chunk, [](void* c) { Mix_FreeChunk(static_cast<Mix_Chunk*>(c)); }};
    }
    auto* chunk = static_cast<Mix_Chunk*>(clip->decoded.get());
    // `chunk` was fetched before this move empties `clip`. The channel is silent by now, so the
    // slot's former clip may go.
    voices_[voice] = {std::move(clip), true};
    // Set before the sound begins, so that its first samples already have the right volume.
    Change(voice, volume, side);
    Mix_PlayChannel(voice, chunk, loop ? -1 : 0);
    return voice;
  }
  void Change(int voice, float volume, float side) override {
    const int loud = int(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME);
    if (voice == kStream) return void(Mix_VolumeMusic(loud));
    Mix_Volume(voice, loud);
    // Only the far side gets quieter: a side of 0.5 gives 127 on the left and 255 on the right.
    Mix_SetPanning(voice, Uint8(255 * std::min(1.0f, 1 - side)), Uint8(255 * std::min(1.0f, 1 + side)));
  }
  void Release(int voice, bool at_once) override {
    voices_[voice].held = false;
    if (!at_once) return;
    voice == kStream ? Mix_HaltMusic() : Mix_HaltChannel(voice);
  }
  void Pause(bool on) override {
    on ? Mix_Pause(-1) : Mix_Resume(-1);
    on ? Mix_PauseMusic() : Mix_ResumeMusic();
  }

 private:
  int Stream(std::shared_ptr<Clip> clip, bool loop, float volume) {
    // A stream that was released to end by itself is cut here. Its music goes before the slot
    // takes the new clip, because it reads from the old clip's bytes.
    Mix_HaltMusic();
    if (music_) Mix_FreeMusic(music_);
    music_ = Mix_LoadMUS_RW(SDL_RWFromConstMem(clip->bytes.data(), int(clip->bytes.size())), 1);
    // music_ is null after a failed load, so the old music is not freed twice.
    if (!music_) return Faulty(*clip);
    voices_[kStream] = {std::move(clip), true};
    Change(kStream, volume, 0);
    Mix_PlayMusic(music_, loop ? -1 : 0);
    return kStream;
  }
  static int Faulty(const Clip& clip) {
    LogWarning(clip.name + " cannot be heard: " + Mix_GetError());
    return -1;
  }

  struct Voice {
    std::shared_ptr<Clip> clip;  // must outlast what plays it
    bool held = false;
  };
  std::array<Voice, kVoices + 1> voices_;
  Mix_Music* music_ = nullptr;
  Limiter limiter_;  // used by the audio thread alone
};

}  // namespace

std::unique_ptr<Speaker> OpenSpeaker() {
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) {
    // Sums of floats can exceed 1 until the limiter has seen them; those of whole numbers would be cut off.
    if (Mix_OpenAudioDevice(44100, AUDIO_F32SYS, 2, 1024, nullptr, 0) == 0) return std::make_unique<Mixer>();
    // Only the subsystem is open at this point; after a success, the Mixer's destructor closes
    // both it and the device.
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }
  LogInfo(std::string("The game is silent: ") + SDL_GetError());
  return nullptr;
}

}  // namespace engine
