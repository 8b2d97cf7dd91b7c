#pragma once
// Turns the outline of a collider into shapes that Box2D takes. Only for the sources in this folder.
#include <box2d/box2d.h>

#include <cmath>
#include <variant>
#include <vector>

#include "engine/physics/physics.h"

namespace engine {

using Piece = std::variant<b2CircleShape, b2PolygonShape, b2EdgeShape>;
inline b2Shape& ShapeOf(Piece& p) {
  return *std::visit([](auto& s) -> b2Shape* { return &s; }, p);
}
inline b2Vec2 ToB2(Vec2 v) { return {v.x, v.y}; }
inline Vec2 FromB2(const b2Vec2& v) { return {v.x, v.y}; }
// Also false for NaN.
inline bool Finite(Vec2 v) { return std::abs(v.x) < 1e9f && std::abs(v.y) < 1e9f; }

// Writes the convex pieces of an outline under a transform; none if it is degenerate or not finite, which
// Box2D would refuse.
void CutIntoPieces(const Collider::Outline& outline, const Transform2D& at, std::vector<Piece>& to);

}  // namespace engine
