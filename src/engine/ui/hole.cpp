#include "engine/ui/hole.h"

#include <algorithm>

namespace engine {
REGISTER(Hole);

void Hole::Draw(Painter& painter) {
  Rect room = object().LocalRect();
  Vec2 at = room.mid + centre;
  // A soft rim, and a ring from there to far outside; what lies beyond the screen costs nothing.
  float far = (Vec2{std::abs(centre.x), std::abs(centre.y)} + room.size / 2).Length();
  if (radius >= far) return;  // no darkness left
  constexpr int kParts = 64, kRings = 3;
  constexpr float kRim = 1.12f;  // where the cover is fully dark, in radii
  const float inner = std::max(radius, 0.0f);
  far = std::max(far / std::cos(kPi / kParts), inner * kRim);
  Color clear = color;
  clear.a = 0;
  std::vector<Vertex> vertices;
  std::vector<uint16_t> indices;
  for (int i = 0; i < kParts; ++i) {
    const Vec2 direction = Direction(360.0f * float(i) / kParts);
    vertices.push_back({at + direction * inner, {}, clear});
    vertices.push_back({at + direction * inner * kRim, {}, color});
    vertices.push_back({at + direction * far, {}, color});
    const int here = i * kRings, next = (i + 1) % kParts * kRings;
    for (int ring = 0; ring < kRings - 1; ++ring)
      for (int v : {here, here + 1, next, next, here + 1, next + 1}) indices.push_back(uint16_t(v + ring));
  }
  painter.Mesh({}, vertices, indices);
}

}  // namespace engine
