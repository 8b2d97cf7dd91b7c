#include "engine/ui/hole.h"

#include <algorithm>

namespace engine {
REGISTER(Hole);

void Hole::Draw(Painter& painter) {
  Rect room = object().LocalRect();
  Vec2 at = room.mid + centre;
  // A ring from the hole to far outside; what lies beyond the screen costs nothing.
  float far = (Vec2{std::abs(centre.x), std::abs(centre.y)} + room.size / 2).Length();
  if (radius >= far) return;  // no darkness left
  constexpr int kParts = 64;
  far /= std::cos(kPi / kParts);
  std::vector<Vertex> vertices;
  std::vector<uint16_t> indices;
  for (int i = 0; i < kParts; ++i) {
    Vec2 direction = Direction(360.0f * float(i) / kParts);
    vertices.push_back({at + direction * std::max(radius, 0.0f), {}, color});
    vertices.push_back({at + direction * far, {}, color});
    int inner = i * 2, next = (i + 1) % kParts * 2;
    for (int v : {inner, inner + 1, next, next, inner + 1, next + 1}) indices.push_back(uint16_t(v));
  }
  painter.Mesh({}, vertices, indices);
}

}  // namespace engine
