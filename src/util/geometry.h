#pragma once
// Directions, circles and lines of the battlefield, beyond what engine/core/math.h has. Angles in degrees.
#include <optional>
#include <span>

#include "engine/core/math.h"

namespace Utils {

// Position `index` of `amount` positions spread evenly on a circle; the first lies on the right.
engine::Vec2 EvenGetCirclePos(int32_t index, int32_t amount, float radius);
inline bool CircleAttack(engine::Vec2 target, engine::Vec2 center, float radius) {
  return (target - center).LengthSquared() <= radius * radius;
}

namespace Math {

// Signed angle between two directions, -180 to 180, clockwise positive. Zero if either has no length.
float VectorAngle(engine::Vec2 from, engine::Vec2 to);
engine::Vec2 VecRotateRoundDir(engine::Vec2 dir, float angle);  // turned clockwise
// Intersection of the segments a-b and c-d; nullopt when they only touch or are collinear.
std::optional<engine::Vec2> SegmentsInterPoint(engine::Vec2 a, engine::Vec2 b, engine::Vec2 c,
                                               engine::Vec2 d);

// ---- Unused: nothing in the game calls these
// Intersection of two lines, each a point and a direction; nullopt when they are parallel.
std::optional<engine::Vec2> LineLineIntersection(engine::Vec2 point1, engine::Vec2 dir1, engine::Vec2 point2,
                                                 engine::Vec2 dir2);
// The same with a boundary given by its normal, which is what a plane is in two dimensions.
std::optional<engine::Vec2> LinePlaneIntersection(engine::Vec2 linePoint, engine::Vec2 lineDir,
                                                  engine::Vec2 planeNormal, engine::Vec2 planePoint);

inline engine::Vec2 SetVectorLength(engine::Vec2 v, float size) { return v.Normalized() * size; }
inline float Angle180To360(float angle) { return angle >= 0 && angle <= 180 ? angle : angle + 360; }
float GetEngineDirection(engine::Vec2 from, engine::Vec2 to);    // the nearest of 0, 45, … 315
bool PointInRect(const engine::Rect& rect, engine::Vec2 point);  // excludes the right and the top edge
bool IsPointInPolygon(engine::Vec2 point, std::span<const engine::Vec2> polygon);  // by the even-odd rule

}  // namespace Math
}  // namespace Utils
