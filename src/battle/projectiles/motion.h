#pragma once
// Ways of moving and stretching that several kinds of projectiles share.
#include "framework/base.h"

class IAtkable;

// The direction after a bounce off whatever a ray along it hits; none if it hits nothing.
std::optional<Vec2> Bounce(Vec2 from, Vec2 direction, float length, uint32_t layer_mask);
// The direction after a bounce off the edges of `area`; unchanged inside it and on the way back in.
Vec2 BounceInside(const Rect& area, Vec2 position, Vec2 direction);
// Turns a direction by a share of the angle to another, the short way. A zero direction gives the other.
Vec2 TurnTowards(Vec2 direction, Vec2 target, float share);
// A step towards a point that never passes it.
Vec2 MoveTowards(Vec2 from, Vec2 to, float distance);
// A point of an outward spiral whose radius grows with the angle.
Vec2 OnSpiral(Vec2 centre, float radians, float radius_per_radian, bool clockwise);
// The velocity of something that swings to both sides of its direction.
Vec2 WaveVelocity(Vec2 direction, float speed, float phase, float sideways_speed);
// Lays a beam between two points. The object's art is one unit long, points up and has its pivot at its foot.
void Stretch(Object& line, Vec2 from, Vec2 to);
inline constexpr int32_t kMostTowed = 99;  // by one pull
// Drags a living actor towards a point.
void Tow(IAtkable* victim, Vec2 centre, float speed, float seconds);

// A missile's flight: it curves towards a point, loosely at first and tightly after `forcedirtime`.
struct Homing {
  Vec2 Target;
  float rotSpeed = 0;  // degrees a second while the point lies at a right angle
  float forcedirtime = 0;
  float dirtime = 0;  // seconds flown

  // Turns and moves the object. True once the point lies within `reach` or within this step's way.
  bool Fly(Object& missile, float speed, float reach, float seconds);
};

// A tornado's way through the crowd. It heads in turn for the middle of the 2 and the 3 nearest enemies, the
// 10 farthest, the 5 nearest, and the nearest one.
class CrowdWalk {
 public:
  void Restart(Vec2 from, int32_t move_layer);  // chooses the first point
  // Moves the object. Once it has arrived it chooses the next point in a step that allows it.
  void Step(Object& walker, float distance, bool may_choose);

 private:
  void Choose(Vec2 from);

  size_t leg_ = 0;
  int32_t move_layer_ = 0;
  std::optional<Vec2> goal_;
};

// Turns an object from one angle to another, and back if asked.
struct Sweep {
  float from = 45, to = -45;  // degrees
  float seconds = 1;          // for one way
  int32_t ways = 1;

  float AngleAt(float time) const;
  float Length() const { return seconds * float(ways); }
};
