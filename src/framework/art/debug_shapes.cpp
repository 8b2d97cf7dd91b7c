/*
 * Draws attack areas and paths as filled shapes, and tests whether a target stands in an area. The
 * base class reads the A key: a press runs the subclass's Judge, and holding it draws the
 * subclass's Outline. Judge compares world positions while Outline is in the object's space, but
 * both take their sizes from the same constants.
 */
#include "framework/art/debug_shapes.h"

#include "engine/host/input.h"
#include "framework/build_settings.h"
#include "util/debugger.h"
#include "util/geometry.h"

REGISTER(DrawRectangDetect);
REGISTER(SectorDetect);
REGISTER(PathDebug);

namespace {

constexpr Color kAreaColor{255, 0, 0, 128}, kPathColor{0, 0, 255, 255};
constexpr float kRectLength = 4, kRectHalfWidth = 2;
constexpr float kSectorAngle = 60, kSectorRadius = 4;
constexpr float kNodeRadius = 0.3f, kLineHalfWidth = 0.02f;
constexpr int kSegments = 20;

// Cuts the outline into triangles that share point 0, so the whole shape must be visible from
// there. Four points give the triangles 0 1 2 and 0 2 3; fewer than three give none.
void DrawFan(engine::Painter& painter, const std::vector<Vec2>& points, Color color) {
  std::vector<engine::Vertex> vertices;
  std::vector<uint16_t> indices;
  for (Vec2 point : points) vertices.push_back({point, {}, color});
  for (uint16_t i = 2; i < points.size(); ++i) indices.insert(indices.end(), {0, uint16_t(i - 1), i});
  painter.Mesh({}, vertices, indices);
}

}  // namespace

void AreaPreview::Update() {
  if (attacked && App::State<engine::Input>().Pressed(engine::Key::A)) Judge();
}
void AreaPreview::Draw(engine::Painter& painter) {
  if (App::State<engine::Input>().Held(engine::Key::A)) DrawFan(painter, Outline(), kAreaColor);
}

bool DrawRectangDetect::RectAttackJubge(const Object& attacker, const Object& attacked, float forwardDistance,
                                        float rightDistance) {
  const Vec2 offset = attacked.Position() - attacker.Position();
  // Ahead is against the right axis, hence the minus. With right at (1, 0), an offset of (-3, 1)
  // is 3 ahead and 1 aside, which hits at length 4 and half width 2.
  const float ahead = -Dot(attacker.World().right.Normalized(), offset);
  return ahead > 0 && ahead <= forwardDistance &&
         std::abs(Dot(attacker.World().up.Normalized(), offset)) < rightDistance;
}
std::vector<Vec2> DrawRectangDetect::Outline() const {
  return {{0, -kRectHalfWidth},
          {-kRectLength, -kRectHalfWidth},
          {-kRectLength, kRectHalfWidth},
          {0, kRectHalfWidth}};
}
void DrawRectangDetect::Judge() const {
  if (RectAttackJubge(object(), *attacked, kRectLength, kRectHalfWidth)) LogInfo("攻击到");
}

bool SectorDetect::UmbrellaAttact(const Object& attacker, const Object& attacked, float angle, float radius) {
  const Vec2 offset = attacked.Position() - attacker.Position();
  // The angle is the full opening: 60 allows less than 30 degrees to either side.
  return offset.Length() < radius &&
         std::abs(Utils::Math::VectorAngle(attacker.World().up, offset)) < angle / 2;
}
std::vector<Vec2> SectorDetect::Outline() const {
  std::vector<Vec2> points{{}};
  // The end is included, so 20 segments get 21 points on the arc, from 60 to 120 degrees.
  for (int i = 0; i <= kSegments; ++i)
    points.push_back(engine::Direction(90 + kSectorAngle * (float(i) / kSegments - 0.5f)) * kSectorRadius);
  return points;
}
void SectorDetect::Judge() const {
  if (UmbrellaAttact(object(), *attacked, kSectorAngle, kSectorRadius)) Utils::Debugger::Log("受攻击了");
}

void PathDebug::Draw(engine::Painter& painter) {
  if (!App::State<BuildSettings>().GM) return;
  // The nodes give world positions, but the shapes are drawn in this object's space.
  const engine::Transform2D to_local = object().World().Inverse();
  std::optional<Vec2> previous;
  for (auto& node : pathNodes) {
    const Vec2 at = to_local * node->Position();
    std::vector<Vec2> disc;
    for (int i = 0; i < kSegments; ++i)
      disc.push_back(at + Utils::EvenGetCirclePos(i, kSegments, kNodeRadius));
    DrawFan(painter, disc, kPathColor);
    if (previous) {
      // Across the line, so that the four corners below make a strip 0.04 wide.
      const Vec2 side = Utils::Math::VecRotateRoundDir((at - *previous).Normalized(), 90) * kLineHalfWidth;
      DrawFan(painter, {*previous - side, at - side, at + side, *previous + side}, kPathColor);
    }
    previous = at;
  }
}
