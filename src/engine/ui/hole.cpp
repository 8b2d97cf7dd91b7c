#include "engine/ui/hole.h"

#include <algorithm>

namespace engine {
REGISTER(Hole);

namespace {

// How far a frame with rounded corners reaches from its middle in a direction.
float Reach(Vec2 frame, Vec2 way) {
  constexpr float kRoundness = 12;  // 2 is an ellipse, and the more, the sharper the corners
  const float x = std::abs(way.x) * 2 / frame.x, y = std::abs(way.y) * 2 / frame.y;
  return std::pow(std::pow(x, kRoundness) + std::pow(y, kRoundness), -1 / kRoundness);
}

}  // namespace

void Hole::Draw(Painter& painter) {
  Rect room = object().LocalRect();
  Vec2 at = room.mid + centre;
  // A ring from the hole to far outside; what lies beyond the screen costs nothing.
  float far = (Vec2{std::abs(centre.x), std::abs(centre.y)} + room.size / 2).Length();
  if (radius >= far) return;  // no darkness left
  constexpr int kParts = 128;
  const float closed = frame.Length() / 2;  // the circle around the frame
  far /= std::cos(kPi / kParts);
  std::vector<Vertex> vertices;
  std::vector<uint16_t> indices;
  for (int i = 0; i < kParts; ++i) {
    Vec2 way = Direction(360.0f * float(i) / kParts);
    float edge = std::max(radius, 0.0f);
    if (closed > 0) edge *= Reach(frame, way) / closed;
    vertices.push_back({at + way * edge, {}, color});
    vertices.push_back({at + way * far, {}, color});
    int inner = i * 2, next = (i + 1) % kParts * 2;
    for (int v : {inner, inner + 1, next, next, inner + 1, next + 1}) indices.push_back(uint16_t(v));
  }
  painter.Mesh({}, vertices, indices);
}

}  // namespace engine
