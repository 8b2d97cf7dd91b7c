#pragma once
// Touch, mouse and keyboard input of this step. The window feeds them, and so do tests.
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/describe.h"
#include "engine/core/math.h"

namespace engine {

ENUM(Key, None, Back, Enter, Tab, Erase, Delete, Left, Right, Up, Down, Home, End, W, A, S, D, Space, F1, F2,
     F3, F4, Paste, Copy);

struct Touch {
  enum Phase { kBegan, kMoved, kHeld, kEnded, kCancelled };
  int id;   // stays from began to ended; the mouse is 0
  Vec2 at;  // canvas units, 0 in the middle of the screen
  Phase phase;
};

class Input {
 public:
  std::vector<Touch> touches;  // of this step
  std::string typed;           // text typed in this step
  // The field that takes typed text, in canvas units; without one nothing is typed, and an input method or a
  // screen keyboard stays away.
  std::optional<Rect> field;
  Vec2 wheel;  // notches turned; up and right are above 0
  Vec2 mouse;  // where it was turned

  bool Held(Key key) const;
  bool Pressed(Key key) const;            // only in the step in which it went down
  bool PressedOrRepeated(Key key) const;  // also at each auto-repeat of a held key: for editing text

  Vec2 Arrows() const;  // where the held arrow keys, or W, A, S and D, point: 1 long or zero

  // From the window or a test: takes effect in the next step.
  void Touched(int id, Vec2 at, Touch::Phase phase);
  void KeyDown(Key key);
  void KeyUp(Key key);
  void Type(std::string text);
  void Turned(Vec2 notches, Vec2 at);  // the wheel
  void CancelTouches();                // all that are down: nobody will tell when they are lifted

  void Begin();  // called by the engine at the start of a step

 private:
  std::vector<Touch> coming_;
  std::vector<Key> held_, pressed_, repeated_;
  std::vector<std::pair<Key, bool>> coming_keys_;  // down or up
  std::string coming_text_;
  Vec2 coming_wheel_;
};

}  // namespace engine
