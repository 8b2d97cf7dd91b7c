#pragma once
// Directions, circles and lines of the battlefield, beyond what engine/core/math.h has. Angles in degrees.
#include <optional>

#include "engine/core/math.h"

namespace Utils {

// Place `index` of `amount` places that divide a circle evenly; the first lies on the right.
engine::Vec2 EvenGetCirclePos(int32_t index, int32_t amount, float radius);

namespace Math {

// From one direction to another, -180 to 180; clockwise counts up. Zero when one has no length.
float VectorAngle(engine::Vec2 from, engine::Vec2 to);
engine::Vec2 VecRotateRoundDir(engine::Vec2 dir, float angle);  // turned clockwise
// Where the ways from a to b and from c to d cross; none when they only touch or lie on one line.
std::optional<engine::Vec2> SegmentsInterPoint(engine::Vec2 a, engine::Vec2 b, engine::Vec2 c,
                                               engine::Vec2 d);

}  // namespace Math
}  // namespace Utils
