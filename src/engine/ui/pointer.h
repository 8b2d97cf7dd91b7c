#pragma once
// Pointer input for the interface: hit testing and event dispatch. A component that wants events also derives
// from PointerTarget. Each kind of event bubbles up from the touched object to the first that takes it.
#include <vector>

#include "engine/core/object.h"
#include "engine/host/input.h"

namespace engine {

// One finger, from going down to lifting. Canvas units.
struct Pointer {
  int id = 0;
  Vec2 at, start;  // current position, and where it went down
  Vec2 step;       // movement since the last event
};

class PointerTarget {
 public:
  // A drag begins after a small threshold, below which it is a tap; kDragAtOnce has no threshold.
  enum Kinds : uint8_t { kPress = 1, kClick = 2, kDrag = 4, kDragAtOnce = 12 };
  virtual int Wants() const = 0;  // the Kinds that this component takes now

  virtual void OnPress(const Pointer&) {}
  virtual void OnExit(const Pointer&) {}                 // still down, but no longer over the object
  virtual void OnRelease(const Pointer&) {}              // also when a drag passes on to another object
  virtual bool OnClick(const Pointer&) { return true; }  // released over it without a drag; false: refused

  virtual void OnHold(const Pointer&) {}  // a finger went down on it or in it; a drag may follow
  // Whether it wants a drag that begins in this direction; if not, its parents are asked first.
  virtual bool Follows(Vec2) const { return true; }
  virtual void OnDragStart(const Pointer&) {}
  virtual void OnDrag(const Pointer&) {}
  virtual void OnDragEnd(const Pointer&) {}
  virtual void OnWheel(Vec2) {}  // mouse wheel notches; sent to the drag target

 protected:
  ~PointerTarget() = default;
};

// Hit test: everything that blocks the pointer at a position, front first: pictures and pointer targets,
// whatever their alpha.
std::vector<Object*> ObjectsAt(Vec2 at);
Object* ObjectAt(Vec2 at);  // the front one, or null
// Returns the object itself or its nearest parent that takes one of these kinds, or null.
Object* TakerOf(Object* from, int kinds);
// Sends a click to this object alone. Returns false if it takes none or refuses, like a disabled button.
bool Click(Object& o);

class Pointers {
 public:
  bool Feed(const Touch& touch);  // at once; true when it ended in a click that was taken
  Object* Clicked(int id) const;  // whom the tap of a finger that is down is for, or null
  void Step();                    // called by the engine: dispatches the touches of this step

 private:
  // An object and where it was when the finger went down: buttons shrink under it.
  struct Target {
    Ref<Object> object;
    Transform2D inwards;
    Rect area;
    Target() = default;
    Target(Object* o);
    bool Under(Vec2 at, Object* front) const;
  };
  struct Finger {
    Pointer now;
    Target pressed, clicked;
    Ref<Object> dragged;
    bool inside = true, dragging = false;
  };
  void Begin(const Touch& touch);
  void Move(Finger& f, Vec2 at);
  bool End(int id, Vec2 at, bool cancelled);
  std::vector<Finger> fingers_;
};

}  // namespace engine
