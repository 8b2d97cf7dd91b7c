/*
 * Turns polylines and trails into textured bands of triangles. Line and Trail both fill the shared
 * Band with knots in the object's space and hand it to DrawBand, which cuts it into quads and
 * sends one mesh. The Band's contents are good only until the next line is drawn.
 */
#include "engine/render/line.h"

#include <algorithm>

namespace engine {
namespace {

struct Knot {
  Vec2 at;
  float width;
  Color color;
};
struct Band {  // kept for the next line
  std::vector<Knot> knots;
  std::vector<Vertex> vertices;
  std::vector<uint16_t> indices;
};

// A band through the knots, with one picture along every `tile` of its length.
void DrawBand(Painter& painter, Band& w, const Sprite& sprite, float tile) {
  auto& k = w.knots;
  // Knots that coincide would give pieces without length or direction, and the code below divides
  // by the length.
  k.erase(std::unique(k.begin(), k.end(), [](auto& a, auto& b) { return (a.at - b.at).Length() < 1e-5f; }),
          k.end());
  if (k.size() < 2) return;
  float whole = 0, along = 0;
  for (size_t i = 1; i < k.size(); ++i) whole += (k[i].at - k[i - 1].at).Length();
  if (tile <= 0 || !sprite) tile = whole;
  tile = std::max(tile, whole / 5000);
  w.vertices.clear();
  w.indices.clear();

  auto side_at = [&](size_t i) {  // half way between the directions of both pieces, as wide as the band
    Vec2 in = (k[i].at - k[i ? i - 1 : i].at).Normalized(),
         out = (k[std::min(i + 1, k.size() - 1)].at - k[i].at).Normalized();
    if (i == 0) in = out;
    if (i + 1 == k.size()) out = in;
    Vec2 mid = (in + out).Normalized();
    if (mid == Vec2{}) mid = in;
    // A slanted joint must be longer to keep the band's width: 1.41 times at a right angle. The
    // limit of 0.5 stops sharp turns at twice the length.
    return Vec2{-mid.y, mid.x} / std::max(0.5f, Dot(mid, in));
  };
  auto add = [&](const Knot& knot, Vec2 side, float u) {
    Vec2 out = side * (knot.width / 2);
    w.vertices.push_back({knot.at + out, {u, 0}, knot.color});
    w.vertices.push_back({knot.at - out, {u, 1}, knot.color});
  };
  Vec2 from_side = side_at(0);
  for (size_t i = 1; i < k.size(); ++i) {
    const Knot &a = k[i - 1], &b = k[i];
    Vec2 to_side = side_at(i);
    float length = (b.at - a.at).Length();
    Vec2 across = Vec2{a.at.y - b.at.y, b.at.x - a.at.x} / length;
    // Indices have 16 bits, so a line that reaches 65000 vertices ends there. With a tile of 1, a
    // piece from 0 to 1.5 is cut at 1.
    for (float done = 0; done < length * 0.9999f && w.vertices.size() < 65000;) {  // cut where a picture ends
      float u = std::fmod(along, tile) / tile;
      // Rounding may leave u just below 1, which would add a sliver of the old picture.
      if (u > 0.9999f) u = 0;
      float piece = std::min(length - done, (1 - u) * tile);
      auto between = [&](float distance) {  // slanted only where the pieces of the line meet
        float t = distance / length;
        Vec2 side = t < 1e-4f ? from_side : t > 0.9999f ? to_side : across;
        return std::pair(Knot{Lerp(a.at, b.at, t), Lerp(a.width, b.width, t), Lerp(a.color, b.color, t)},
                         side);
      };
      auto first = uint16_t(w.vertices.size());
      auto [from, side1] = between(done);
      auto [to, side2] = between(done + piece);
      add(from, side1, u);
      add(to, side2, u + piece / tile);
      for (int corner : {0, 1, 3, 0, 3, 2}) w.indices.push_back(uint16_t(first + corner));
      done += piece;
      along += piece;
    }
    // Neighbours use the same side at their joint, so their corners meet.
    from_side = to_side;
  }
  painter.Mesh(sprite, w.vertices, w.indices);
}

}  // namespace

void Line::Draw(Painter& painter) {
  if (points.size() < 2 || width <= 0) return;
  Sort(painter);
  auto& w = App::State<Band>();
  w.knots.clear();
  for (Vec2 p : points) w.knots.push_back({p, width, color});
  if (closed) w.knots.push_back(w.knots.front());
  DrawBand(painter, w, sprite, tile);
}

void Trail::Clear() { spots_.clear(); }
void Trail::LateUpdate() {
  double now = Now().game;
  std::erase_if(spots_, [&](Spot& s) { return now - s.time > seconds; });
  Vec2 at = object().Position();
  // Spots closer than 0.02 are not stored.
  if (spots_.empty() || (at - spots_.back().at).Length() > 0.02f) spots_.push_back({at, now});
}
void Trail::Draw(Painter& painter) {
  if (spots_.empty() || seconds <= 0) return;
  Sort(painter);
  auto& w = App::State<Band>();
  w.knots.clear();
  Transform2D back = object().World().Inverse();
  // The painter gets object space, so the scale is divided out: a width of 0.2 at scale 2 becomes
  // 0.1.
  const float unit = factor / std::max(object().Scale().x, 0.001f);
  // Begins at the object itself, as the newest spot may lie a little behind it.
  w.knots.push_back({{}, width * unit, color});
  // From the newest spot to the oldest, so width and colour fade towards the tail.
  for (size_t i = spots_.size(); i--;) {
    float age = std::clamp(float(Now().game - spots_[i].time) / seconds, 0.0f, 1.0f);
    w.knots.push_back(
        {back * spots_[i].at, Lerp(width, last_width, age) * unit, Lerp(color, last_color, age)});
  }
  DrawBand(painter, w, sprite, 0);
}

REGISTER(Line);
REGISTER(Trail);

}  // namespace engine
