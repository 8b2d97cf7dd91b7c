#pragma once
// A sound file in memory and its duration, which is parsed without an audio device, so that silent runs keep
// the same timing.
#include <memory>
#include <string>
#include <string_view>

namespace engine {

struct Clip {
  std::string name, bytes;  // a WAV, Ogg Vorbis or MP3 file
  double seconds = 0;
  std::shared_ptr<void> decoded;  // the speaker's
};

double ClipSeconds(std::string_view file);  // 0 for an unsupported or broken file

}  // namespace engine
