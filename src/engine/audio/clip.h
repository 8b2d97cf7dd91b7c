#pragma once
// A sound file in memory, and how long it lasts: known without a device, so that silence keeps the same
// times.
#include <memory>
#include <string>
#include <string_view>

namespace engine {

struct Clip {
  std::string name, bytes;  // a WAV, Ogg Vorbis or MP3 file
  double seconds = 0;
  std::shared_ptr<void> decoded;  // the speaker's
};

double ClipSeconds(std::string_view file);  // 0: no sound that we can play

}  // namespace engine
