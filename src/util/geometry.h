#pragma once
// Directions, circles and lines of the battlefield, beyond what engine/core/math.h has. Angles in degrees.
#include <optional>

#include "engine/core/math.h"

namespace Utils {

// Position `index` of `amount` positions spread evenly on a circle; the first lies on the right.
engine::Vec2 EvenGetCirclePos(int32_t index, int32_t amount, float radius);

namespace Math {

// Signed angle between two directions, -180 to 180, clockwise positive. Zero if either has no length.
float VectorAngle(engine::Vec2 from, engine::Vec2 to);
engine::Vec2 VecRotateRoundDir(engine::Vec2 dir, float angle);  // turned clockwise
// Intersection of the segments a-b and c-d; nullopt when they only touch or are collinear.
std::optional<engine::Vec2> SegmentsInterPoint(engine::Vec2 a, engine::Vec2 b, engine::Vec2 c,
                                               engine::Vec2 d);

}  // namespace Math
}  // namespace Utils
