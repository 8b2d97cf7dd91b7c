/*
 * Answers what lies under a point and finds objects in a tree by name. The position queries all go
 * through ObjectsUnder, which tests the point once in canvas units for the UI layers and once in
 * world units for the rest, and returns one list, nearest first. The public functions differ in
 * where the point comes from, which layers they ask for, and whether they filter by mark or take
 * the front object.
 */
#include "util/scene_search.h"

#include "engine/host/input.h"
#include "engine/physics/physics.h"
#include "engine/render/screen.h"
#include "framework/constants.h"
#include "util/contains.h"

REGISTER(ObjectColider);

namespace Utils {
namespace {

constexpr uint32_t kAllLayers = ~0u;

Vec2 PointerPosition() {
  const auto& input = App::State<engine::Input>();
  // The first touch wins over the mouse, which counts while no finger is down.
  return input.touches.empty() ? input.mouse : input.touches.front().at;
}

// Screens lie before the world.
std::vector<Object*> ObjectsUnder(Vec2 screenPos, uint32_t layerMask) {
  std::vector<Object*> objects;
  const auto look = [&](Vec2 at, uint32_t mask) {
    // Room for 64 hits in each look. An object with several colliders under the point is listed
    // once, at its first hit.
    engine::Collider* hits[64];
    for (auto* hit : std::span(hits, App::State<engine::Physics>().AtPoint(at, mask, hits)))
      if (!Contains(objects, &hit->object())) objects.push_back(&hit->object());
  };
  look(screenPos, layerMask & Const::Layer::UILayerMask);
  // The sort starts here, so screen hits keep the order in which the physics reported them.
  const auto first_of_world = ptrdiff_t(objects.size());
  look(App::State<engine::Screen>().CanvasToWorld(screenPos), layerMask & ~Const::Layer::UILayerMask);
  std::ranges::sort(objects.begin() + first_of_world, objects.end(), std::greater(), &Object::z);
  return objects;
}

}  // namespace

Object* FindChildByName(Object& root, std::string_view name, bool isContain) {
  if (isContain ? root.name.find(name) != std::string::npos : root.name == name) return &root;
  for (auto& child : root.children())
    if (Object* found = FindChildByName(*child, name, isContain)) return found;
  return nullptr;
}

Object* FindChild(Object& root, std::string_view path) {
  if (path.empty() || root.name == path) return &root;
  // Tried at each object before going deeper, so a direct match wins over one further down in an
  // earlier branch.
  if (Object* direct = root.Child(path)) return direct;
  for (auto& child : root.children())
    if (Object* found = FindChild(*child, path)) return found;
  return nullptr;
}

std::vector<ObjectColider*> RayHit::GetAllRayObjectColider(Vec2 screenPos, ColiderType type) {
  std::vector<ObjectColider*> marks;
  // Objects without a mark, or with a mark of another type, are skipped and do not block what lies
  // behind them.
  for (Object* hit : ObjectsUnder(screenPos, kAllLayers))
    if (auto* mark = hit->Find<ObjectColider>(); mark && mark->ObjectColiderType == type)
      marks.push_back(mark);
  return marks;
}

ObjectColider* RayHit::GetRayObjectColider(Vec2 screenPos, ColiderType type) {
  const auto marks = GetAllRayObjectColider(screenPos, type);
  return marks.empty() ? nullptr : marks.front();
}

ObjectColider* RayHit::GetTouchPointRayObjectColider(ColiderType type) {
  return GetRayObjectColider(PointerPosition(), type);
}

Object* RayHit::MouseRayGameobjectSortOrder(uint32_t layerMask) {
  const auto hits = ObjectsUnder(PointerPosition(), layerMask);
  return hits.empty() ? nullptr : hits.front();
}

Object* RayHit::MouseRayGameobject2D() { return MouseRayGameobjectSortOrder(Const::Layer::UILayerMask); }

ObjectColider* RayHit::RectWithMouseRayGameObjectColider(Vec2 size, uint32_t layerMask) {
  // Size {100, 40} probes the offsets (-50, -20), (-50, 20), (50, -20) and (50, 20). Once a corner
  // hits, its front object decides, even if it has no mark.
  for (Vec2 corner : {Vec2{-1, -1}, Vec2{-1, 1}, Vec2{1, -1}, Vec2{1, 1}})
    if (const auto hits = ObjectsUnder(PointerPosition() + corner * size / 2, layerMask); !hits.empty())
      return hits.front()->Find<ObjectColider>();
  return nullptr;
}

Vec2 Mouse::GetMouseWorldPosition() { return App::State<engine::Screen>().CanvasToWorld(PointerPosition()); }

}  // namespace Utils
