#include "engine/physics/shapes.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr float kSmallest = 1e-4f;  // what is thinner is not there

float AreaTwice(const std::vector<Vec2>& ring) {
  float sum = 0;
  for (size_t i = 0, j = ring.size() - 1; i < ring.size(); j = i++)
    sum += Cross(ring[j] - ring[0], ring[i] - ring[0]);
  return sum;
}

// b2PolygonShape::Set would weld corners of small shapes and assert on flat ones.
void AddConvex(const Vec2* corners, size_t count, float rim, std::vector<Piece>& to) {
  b2PolygonShape shape;
  shape.m_count = int32(count);
  shape.m_radius = rim;
  Vec2 middle;
  for (size_t i = 0; i < count; ++i) {
    Vec2 edge = corners[(i + 1) % count] - corners[i];
    edge = edge / edge.Length();
    shape.m_vertices[i] = ToB2(corners[i]);
    shape.m_normals[i] = {edge.y, -edge.x};
    middle += corners[i] / float(count);
  }
  shape.m_centroid = ToB2(middle);
  to.emplace_back(shape);
}

// How far the ring turns left at a corner: the sine of the angle.
float Bend(const std::vector<Vec2>& ring, size_t i) {
  size_t n = ring.size();
  Vec2 in = ring[i] - ring[(i + n - 1) % n], out = ring[(i + 1) % n] - ring[i];
  float lengths = in.Length() * out.Length();
  return lengths > 0 ? Cross(in, out) / lengths : 0;
}

// Whether a corner can be cut off: nothing else lies in its triangle.
bool IsEar(const std::vector<Vec2>& ring, size_t i) {
  size_t n = ring.size();
  Vec2 a = ring[(i + n - 1) % n], b = ring[i], c = ring[(i + 1) % n];
  return Bend(ring, i) > 0 && std::none_of(ring.begin(), ring.end(), [&](Vec2 p) {
           return p != a && p != b && p != c && Cross(b - a, p - a) >= 0 && Cross(c - b, p - b) >= 0 &&
                  Cross(a - c, p - c) >= 0;
         });
}

// A counter-clockwise ring: cuts off ears until the rest is convex. Corners where it goes straight on or back
// go without a trace; an outline that crosses itself loses some of its area, nothing worse.
void AddRing(std::vector<Vec2>& ring, float rim, std::vector<Piece>& to) {
  while (ring.size() >= 3) {
    size_t n = ring.size(), flat = n, hollow = n, ear = n;
    for (size_t i = 0; i < n; ++i) {
      float bend = Bend(ring, i);
      if (std::abs(bend) < kSmallest) flat = i;
      if (bend < 0) hollow = i;
    }
    if (flat == n && hollow == n && n <= b2_maxPolygonVertices) return AddConvex(ring.data(), n, rim, to);
    for (size_t i = 0; i < n && flat == n && ear == n; ++i)
      if (IsEar(ring, i)) ear = i;
    if (ear < n) {
      Vec2 corners[] = {ring[(ear + n - 1) % n], ring[ear], ring[(ear + 1) % n]};
      AddConvex(corners, 3, rim, to);
    }
    ring.erase(ring.begin() + ptrdiff_t(flat < n ? flat : ear < n ? ear : hollow < n ? hollow : 0));
  }
}

}  // namespace

void CutIntoPieces(const Collider::Outline& o, const Transform2D& at, std::vector<Piece>& to) {
  to.clear();
  float width = at.right.Length(), height = at.up.Length();
  if (!Finite(at.origin) || !Finite(at.right) || !Finite(at.up) || !Finite(o.offset) || !Finite(o.size))
    return;
  float rim = std::max(0.0f, o.rim) * std::max(width, height);
  if (!std::isfinite(rim) || std::min(width, height) < kSmallest) return;

  if (!o.points && o.size == Vec2{}) {
    b2CircleShape circle;
    circle.m_p = ToB2(at * o.offset);
    circle.m_radius = rim;
    if (rim >= kSmallest) to.emplace_back(circle);
    return;
  }

  std::vector<Vec2> ring;
  auto add = [&](Vec2 corner) {
    corner = at * (o.offset + corner);
    if (Finite(corner) && (ring.empty() || (corner - ring.back()).Length() >= kSmallest))
      ring.push_back(corner);
  };
  if (o.points) {
    for (Vec2 p : *o.points) add(p);
  } else {
    Vec2 half = o.size / 2;
    for (Vec2 side : {Vec2{-1, -1}, Vec2{1, -1}, Vec2{1, 1}, Vec2{-1, 1}}) add(half * side);
  }
  if (o.open) {
    for (size_t i = 1; i < ring.size(); ++i) {
      b2EdgeShape edge;
      edge.SetTwoSided(ToB2(ring[i - 1]), ToB2(ring[i]));
      edge.m_radius = rim;
      to.emplace_back(edge);
    }
    return;
  }
  while (ring.size() > 1 && (ring.front() - ring.back()).Length() < kSmallest) ring.pop_back();
  if (ring.size() < 3) return;
  float area = AreaTwice(ring);
  if (std::abs(area) < kSmallest * kSmallest) return;
  if (area < 0) std::reverse(ring.begin(), ring.end());
  AddRing(ring, rim, to);
}

}  // namespace engine
