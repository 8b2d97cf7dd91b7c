#pragma once
// The audio output device. Which sounds play, how loud and how long is decided in services/sounds.h.
#include <memory>

#include "engine/audio/clip.h"

namespace engine {

class Speaker {
 public:
  virtual ~Speaker() = default;
  // Returns the voice that plays it; negative when none is free or the clip cannot be decoded.
  virtual int Start(std::shared_ptr<Clip> clip, bool loop, float volume, float side) = 0;
  virtual void Change(int voice, float volume, float side) = 0;  // side: -1 left to 1 right
  // Gives the voice back; `at_once` cuts it, else it ends by itself.
  virtual void Release(int voice, bool at_once) = 0;
  virtual void Pause(bool /*on*/) {}  // all voices stop, and go on from the same place
};

std::unique_ptr<Speaker> OpenSpeaker();  // null, and logged, when the machine has no sound

}  // namespace engine
