#include "util/geometry.h"

using engine::Cross;
using engine::Vec2;

namespace Utils {

Vec2 EvenGetCirclePos(int32_t index, int32_t amount, float radius) {
  return engine::Direction(360.0f * float(index) / float(std::max(amount, 1))) * radius;
}

namespace Math {

float VectorAngle(Vec2 from, Vec2 to) {
  const float side = Cross(from, to);
  const float angle = std::atan2(std::abs(side), Dot(from, to)) / engine::kRadians;
  return side > 0 ? -angle : angle;
}

Vec2 VecRotateRoundDir(Vec2 dir, float angle) {
  const Vec2 turn = engine::Direction(-angle);
  return {dir.x * turn.x - dir.y * turn.y, dir.x * turn.y + dir.y * turn.x};
}

std::optional<Vec2> SegmentsInterPoint(Vec2 a, Vec2 b, Vec2 c, Vec2 d) {
  const Vec2 e = b - a, f = d - c;
  if (Cross(e, c - a) * Cross(e, d - a) >= 0 || Cross(f, a - c) * Cross(f, b - c) >= 0) return {};
  return a + e * (Cross(f, a - c) / Cross(e, f));
}

}  // namespace Math
}  // namespace Utils
