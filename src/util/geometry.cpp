/*
 * Works out angles, turns, intersections and hit tests, mostly from dot and cross products,
 * without keeping any state. Where there may be no answer, the result is an empty optional that
 * callers must test.
 */
#include "util/geometry.h"

using engine::Cross;
using engine::Vec2;

namespace Utils {

Vec2 EvenGetCirclePos(int32_t index, int32_t amount, float radius) {
  // An amount of 0 or less counts as 1, which avoids dividing by zero.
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
  // A product is negative only when the ends of one segment lie on opposite sides of the other's
  // line. Parallel segments give two equal factors, so they end here, before the division by
  // Cross(e, f).
  if (Cross(e, c - a) * Cross(e, d - a) >= 0 || Cross(f, a - c) * Cross(f, b - c) >= 0) return {};
  return a + e * (Cross(f, a - c) / Cross(e, f));
}

}  // namespace Math
}  // namespace Utils

namespace Utils::Math {

using engine::Vec2;

std::optional<Vec2> LineLineIntersection(Vec2 point1, Vec2 dir1, Vec2 point2, Vec2 dir2) {
  constexpr float kParallel = 0.01f;
  const float cross = Cross(dir1, dir2);
  if (std::abs(cross) <= kParallel) return std::nullopt;
  return point1 + dir1 * (Cross(point2 - point1, dir2) / cross);
}

std::optional<Vec2> LinePlaneIntersection(Vec2 linePoint, Vec2 lineDir, Vec2 planeNormal, Vec2 planePoint) {
  const float approach = Dot(lineDir, planeNormal);
  if (approach == 0) return std::nullopt;
  return linePoint + lineDir * (Dot(planePoint - linePoint, planeNormal) / approach);
}

float GetEngineDirection(Vec2 from, Vec2 to) {
  constexpr float kSector = 45;
  // Adding 0.5 before the floor rounds to the nearest sector: 350 / 45 + 0.5 = 8.28 gives 8 * 45 =
  // 360, which fmod turns into 0.
  return std::fmod(std::floor(Angle180To360(AngleOf(to - from)) / kSector + 0.5f) * kSector, 360.0f);
}

bool PointInRect(const engine::Rect& rect, Vec2 point) {
  const Vec2 low = rect.Min(), high = rect.Max();
  return point.x >= low.x && point.x < high.x && point.y >= low.y && point.y < high.y;
}

bool IsPointInPolygon(Vec2 point, std::span<const Vec2> polygon) {
  bool inside = false;
  for (size_t i = 0; i < polygon.size(); ++i) {
    const Vec2 a = polygon[i], b = polygon[(i + 1) % polygon.size()];
    // Counts the edges to the right of the point. Comparing y this way skips horizontal edges, so
    // the division never meets a zero.
    if ((point.y < a.y) != (point.y < b.y) && point.x - b.x < (a.x - b.x) * (point.y - b.y) / (a.y - b.y))
      inside = !inside;
  }
  return inside;
}

}  // namespace Utils::Math
