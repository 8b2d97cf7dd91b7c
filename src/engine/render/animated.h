#pragma once
// Base of what plays animations by name: skeletons, sequences of pictures, timelines. Only one at a time;
// what is asked for while the object is hidden plays once it shows.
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
  Event<std::string> Completed;  // its name: at its end, and at the end of every round of a loop

  // From its beginning. False when there is none of this name: then everything stays as it was.
  bool Play(std::string_view name, bool loop);
  bool Play(std::string_view name);  // looping or not, as it was written
  void Stop();                       // holds what is seen; nothing completes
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
