#pragma once
// Plays an opening, a loop and a closing animation on one figure, as beams, portals and fires do.
#include "framework/base.h"

namespace engine {
class Animated;
}

// Plays an animation of the first figure at or below an object. Returns its length; 0 if there is none.
float PlayFigure(Object& object, std::string_view name, bool loop = false);

struct Phases {
  std::string start = "start", loop = "loop", end = "end";

  // Plays the opening and finishes when the loop has begun. A missing figure or animation takes no time.
  static Task<> Open(Owner life, Ref<engine::Animated> figure, Phases names);
  // Plays the closing animation and finishes with it.
  static Task<> Close(Owner life, Ref<engine::Animated> figure, Phases names);
  // All three, in `seconds` altogether.
  static Task<> Play(Owner life, Ref<engine::Animated> figure, Phases names, float seconds);
};
