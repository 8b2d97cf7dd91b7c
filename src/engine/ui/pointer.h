#pragma once
// Fingers on the interface: which object one touches and who hears of it. A component that wants to hear
// derives from PointerTarget beside Component; each kind of event goes to the nearest object upwards from the
// touched one that takes it.
#include <vector>

#include "engine/core/object.h"
#include "engine/host/input.h"

namespace engine {

// One finger, from going down to lifting. Canvas units.
struct Pointer {
  int id = 0;
  Vec2 at, start;  // now, and where it went down
  Vec2 step;       // the way since the last event
};

class PointerTarget {
 public:
  // A drag usually begins after a short way, which still counts as a tap; AtOnce: with the first movement.
  enum Kinds : uint8_t { kPress = 1, kClick = 2, kDrag = 4, kDragAtOnce = 12 };
  virtual int Wants() const = 0;  // what this component takes now

  virtual void OnPress(const Pointer&) {}
  virtual void OnExit(const Pointer&) {}                 // still down, but no longer over the object
  virtual void OnRelease(const Pointer&) {}              // also when a drag passes on to another object
  virtual bool OnClick(const Pointer&) { return true; }  // released over it without a drag; false: refused

  virtual void OnHold(const Pointer&) {}  // a finger went down on it or in it; a drag may follow
  // Whether a drag that begins this way is meant for it; else those above are asked first.
  virtual bool Follows(Vec2) const { return true; }
  virtual void OnDragStart(const Pointer&) {}
  virtual void OnDrag(const Pointer&) {}
  virtual void OnDragEnd(const Pointer&) {}
  virtual void OnWheel(Vec2) {}  // notches of the mouse wheel, for whom a drag would be

 protected:
  ~PointerTarget() = default;
};

// What stops the pointer at a place, front first: pictures and pointer targets, whatever their alpha.
std::vector<Object*> ObjectsAt(Vec2 at);
Object* ObjectAt(Vec2 at);  // the front one; may be empty
// The object itself or the nearest one above that takes one of these kinds; may be empty.
Object* TakerOf(Object* from, int kinds);
// A click for this object alone, as if it had been tapped. False: it takes none, or refuses like a disabled
// button.
bool Click(Object& o);

class Pointers {
 public:
  bool Feed(const Touch& touch);  // at once; true when it ended in a click that was taken
  void Step();                    // the engine's: hands out the touches of this step

 private:
  // An object and where it was when the finger went down: buttons shrink under it.
  struct Target {
    Ref<Object> object;
    Placement inwards;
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
