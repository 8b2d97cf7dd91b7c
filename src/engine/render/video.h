#pragma once
// A video that shows its first picture and ends after its length: the game brings no decoder. It is prepared
// in a later step, as a stream would be.
#include "engine/core/event.h"
#include "engine/ui/graphic.h"

namespace engine {

class Video : public Image {
 public:
  std::string address;  // its file name without extension is the picture's name
  float length = 10;
  bool loop = false;
  Event<> Prepared, Ended;
  void Prepare(std::string from);  // replaces what was shown
  void Play();
  void Pause() { plays_ = false; }
  void Release();  // shows nothing any more
  bool Playing() const { return plays_; }
  float Time() const { return time_; }
  DESCRIBE_MORE(Image, address, length, loop)

 private:
  void Update() override;
  float time_ = 0;
  bool plays_ = false;
};

}  // namespace engine
