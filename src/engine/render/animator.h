#pragma once
// An animation state machine. Each state plays an animation of the skeleton or sequence on this object or a
// child.
#include "engine/core/event.h"
#include "engine/render/animated.h"

namespace engine {

class Animator : public Component {
 public:
  struct State {
    std::string name;
    std::string animation;  // empty: the one of the state's name
    float length = 0;       // seconds; 0: as long as its animation
    std::string next;       // follows at the end of its animation; empty: it stays
    DESCRIBE(name, animation, length, next)
  };
  struct Change {
    std::string from;  // empty: any state
    std::string to;
    std::string when;  // a parameter
    bool is = true;
    DESCRIBE(from, to, when, is)
  };
  std::vector<State> states;  // the first is the initial state
  std::vector<Change> changes;
  StringList flags;     // parameters that stay until they are set anew
  StringList triggers;  // parameters that one transition consumes
  float speed = 1;
  Event<std::string> Entered, Left;  // the state's name

  bool Play(std::string_view state);         // from its beginning; false when there is none
  void Set(std::string_view flag, bool on);  // unknown ones do nothing
  void Trigger(std::string_view trigger);
  bool HasParameter(std::string_view name) const;
  bool Has(std::string_view state) const;  // a state of this name, or an animation
  const std::string& Current() const;      // the state's name, or empty
  float Length() const;                    // of the current state, at speed 1
  DESCRIBE(states, changes, flags, triggers, speed)

 private:
  void OnCreate() override;
  void Update() override;
  void Enter(size_t state);
  void Follow();  // takes the transitions whose conditions hold
  Animated* Figure() const;
  const std::string& AnimationOf(const State& s) const { return s.animation.empty() ? s.name : s.animation; }
  StringList set_;  // parameters that are on
  int now_ = -1;
  float time_ = 0;
};

}  // namespace engine
