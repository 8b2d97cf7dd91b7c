/*
 * Keeps the active cameras and converts between pixels, canvas units and the world. Resize derives
 * the scale and canvas that the conversions read, so it has to run whenever the window changes.
 * Cameras join and leave the list as they are enabled and disabled, and the front one is used;
 * without one, the world conversions give zero.
 */
#include "engine/render/screen.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/render/painter.h"

namespace engine {

REGISTER(Camera);

void Camera::OnEnable() { App::State<Screen>().cameras_.push_back(this); }
void Camera::OnDisable() { std::erase(App::State<Screen>().cameras_, this); }

void SortingLayer::FromText(std::string_view name) {
  auto& names = App::State<SortingLayers>().names;
  auto found = std::find(names.begin(), names.end(), name);
  if (found == names.end()) throw std::runtime_error("no sorting layer '" + std::string(name) + "'");
  index = int(found - names.begin());
}
std::string SortingLayer::ToText() const { return App::State<SortingLayers>().names.at(size_t(index)); }

void Layered::Sort(Painter& painter) const {
  if (sorting.index != 0 || order != 0) painter.Sort(sorting.index, order);
}

static constexpr Vec2 kLeast = Scene::kLeastCanvas;
static constexpr float kWidest = 1000;

Screen::Screen() { Resize(int(kLeast.x), int(kLeast.y)); }

void Screen::Resize(int pixel_width, int pixel_height) {
  // At least one pixel each way, as the scale is divided by below.
  pixels_ = {float(std::max(pixel_width, 1)), float(std::max(pixel_height, 1))};
  // The smaller ratio lets the least canvas fit both ways: 1500 × 1334 pixels give min(2, 1) = 1,
  // and the canvas, 1500 wide, is then cut to 1000.
  pixels_per_unit_ = std::min(pixels_.x / kLeast.x, pixels_.y / kLeast.y);
  canvas_ = pixels_ / pixels_per_unit_;
  canvas_.x = std::min(canvas_.x, kWidest);
  App::State<Scene>().interface().SetSize(canvas_);
}
Rect Screen::SafeArea() const { return {{}, canvas_}; }  // windows have no notches

Vec2 Screen::ToCanvas(Vec2 pixel) const {
  // Pixels count down from the upper left, the canvas up from its centre: at one pixel per unit,
  // pixel (0, 0) of 750 × 1334 becomes (-375, 667).
  Vec2 offset = pixel - pixels_ / 2;
  return Vec2{offset.x, -offset.y} / pixels_per_unit_;
}

void Screen::Draw() {
  if (painter && draws) Guard("frame", [this] { painter->Frame(); });
}

// From the camera's space, where its view is as high as the canvas, to the world.
static Transform2D Through(const Camera& camera, Vec2 canvas) {
  const Transform2D& at = camera.object().World();
  // World units per canvas unit: size 6.67 on a canvas 1334 high gives 0.01. The axes are
  // normalised, so the scale of the camera's object does not zoom.
  const float unit = 2 * camera.size / canvas.y;
  return {at.right.Normalized() * unit, at.up.Normalized() * unit, at.origin};
}
Vec2 Screen::WorldToCanvas(Vec2 world) const {
  Camera* camera = TheCamera();
  return camera ? Through(*camera, canvas_).Inverse() * world : Vec2{};
}
Vec2 Screen::CanvasToWorld(Vec2 canvas) const {
  Camera* camera = TheCamera();
  return camera ? Through(*camera, canvas_) * canvas : Vec2{};
}
Rect Screen::View() const {
  Camera* camera = TheCamera();
  return camera ? Rect{camera->object().Position(), canvas_ * (2 * camera->size / canvas_.y)} : Rect{};
}
}  // namespace engine
