#pragma once
// Base of what plays animations by name: skeletons, sequences of pictures, timelines. One plays at a time;
// one requested while the object is inactive starts when it becomes active.
#include <string>

#include "engine/core/event.h"
#include "engine/core/object.h"

namespace engine {

class Animated : public Component {
 public:
  std::string animation;         // the one that plays, or played last; the template's begins by itself
  bool loop = true;              // of that one
  float speed = 1;               // 0 holds it
  bool real_time = false;        // also while the game pauses
  Event<std::string> Completed;  // with its name; also after every round of a loop

  // Plays from the start. Returns false, and changes nothing, if there is no such animation.
  bool Play(std::string_view name, bool loop);
  bool Play(std::string_view name);  // looping or not, as it was written
  void Stop();                       // freezes the pose; does not raise Completed
  void Reset();                      // as if nothing had ever played, without listeners

  bool Has(std::string_view name) const { return Find(name).index >= 0; }
  float Length(std::string_view name) const { return Find(name).length; }  // seconds; 0: there is none
  virtual std::string First() const = 0;  // the first animation's name, or empty
  bool Playing() const { return runs_; }
  bool Done() const { return rounds_ > 0; }  // has completed, once at least
  float Time() const { return time_; }
  void SetTime(float seconds);
  DESCRIBE(animation, loop, speed, real_time)

 protected:
  struct Entry {
    int index = -1;
    float length = 0;
    bool loop = false;
  };
  virtual Entry Find(std::string_view name) const = 0;
  virtual void Show(int index, float time) = 0;  // -1: at rest
  void OnCreate() override;

 private:
  void Update() override;
  Entry now_;
  float time_ = 0;
  int rounds_ = 0;
  uint32_t plays_ = 0;  // counts what was asked for
  bool runs_ = false;
};

}  // namespace engine
