#pragma once
// Unused: nothing in the game calls it.
// Points of Bezier curves.
#include "engine/core/math.h"

namespace Utils::Bezier {

using engine::Vec2;

// `t` runs from 0 at the first point to 1 at the last. Only the cubic BezierCurve stops there.
constexpr Vec2 BezierCurve(Vec2 p0, Vec2 p1, float t) { return Lerp(p0, p1, t); }
constexpr Vec2 BezierCurve(Vec2 p0, Vec2 p1, Vec2 p2, float t) {
  return Lerp(Lerp(p0, p1, t), Lerp(p1, p2, t), t);
}
constexpr Vec2 CubicBezier(Vec2 p0, Vec2 p1, Vec2 p2, Vec2 p3, float t) {
  return Lerp(BezierCurve(p0, p1, p2, t), BezierCurve(p1, p2, p3, t), t);
}
constexpr Vec2 BezierCurve(Vec2 p0, Vec2 p1, Vec2 p2, Vec2 p3, float t) {
  return CubicBezier(p0, p1, p2, p3, t < 1 ? t : 1);
}

}  // namespace Utils::Bezier
