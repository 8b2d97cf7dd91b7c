/*
 * Keeps a playback clock and shows the picture for its time. Play starts an entry from zero;
 * Update advances the clock, shows the result and only then raises Completed. Play and Reset count
 * up plays_, so that other steps notice a change.
 */
#include "engine/render/animated.h"

namespace engine {

void Animated::OnCreate() {
  // A successful Play or a Reset before this point wins over the preset animation.
  if (plays_ == 0 && !animation.empty() && !Play(animation, loop))
    LogWarning("'" + object().name + "' has no animation '" + animation + "'");
}
bool Animated::Play(std::string_view name, bool loops) {
  Entry entry = Find(name);
  if (entry.index < 0) return false;
  now_ = entry;
  animation = name;
  loop = loops;
  time_ = 0;
  rounds_ = 0;
  runs_ = true;
  ++plays_;
  Show(now_.index, 0);
  return true;
}
bool Animated::Play(std::string_view name) { return Play(name, Find(name).loop); }
void Animated::Stop() { runs_ = false; }
void Animated::Reset() {
  Completed.Clear();
  runs_ = false;
  now_ = {};
  animation.clear();
  time_ = 0;
  rounds_ = 0;
  ++plays_;
  Show(-1, 0);
}
// Leaves rounds_ and runs_ alone; a running Update wraps or ends a time past the length.
void Animated::SetTime(float seconds) {
  time_ = seconds;
  Show(now_.index, time_);
}

void Animated::Update() {
  if (!runs_) return;
  time_ += std::max(0.0f, speed) * (real_time ? Now().real_step : Now().step);
  int completed = 0;
  if (time_ >= now_.length) {
    if (loop && now_.length > 0) {
      // Length 0.5 and time 1.2 give 2 rounds and leave 0.2. The cap bounds the events of one
      // frame.
      completed = int(std::min(time_ / now_.length, 1000.0f));
      time_ = std::fmod(time_, now_.length);
    } else {
      completed = loop ? 0 : 1;  // a loop without length is a picture that stands
      time_ = now_.length;
      runs_ = loop;
    }
  }
  rounds_ += completed;
  Show(now_.index, time_);
  for (uint32_t asked = plays_; completed > 0 && asked == plays_; --completed)  // a listener may play another
    if (!Completed.Empty()) Completed.Raise(std::string(animation));
}

}  // namespace engine
