#pragma once
// Unused: no template of the game has it, and no code calls it.
// Finds objects in a hierarchy by name, and in the world by position.
#include <string_view>

#include "framework/objects/component_base.h"

ENUM(ColiderType, BattleSceneTransparent, BattleActorHit, ActorHitInUI);

// Marks a collider for picking, with a text for whoever picks it.
class ObjectColider : public ComponentBase {
 public:
  ColiderType ObjectColiderType = ColiderType::BattleSceneTransparent;
  std::string Param;
  DESCRIBE(ObjectColiderType, Param)
};

namespace Utils {

// All of these search depth first, the object itself first, and return null when nothing matches.
Object* FindChildByName(Object& root, std::string_view name, bool isContain = false);
Object* FindChild(Object& root, std::string_view path);  // "Bar/Level", at any depth

namespace RayHit {

// Positions are in canvas units. Screens are nearer than the world; there, the highest z is the nearest.
std::vector<ObjectColider*> GetAllRayObjectColider(Vec2 screenPos, ColiderType type);  // nearest first
ObjectColider* GetRayObjectColider(Vec2 screenPos, ColiderType type);
ObjectColider* GetTouchPointRayObjectColider(ColiderType type);
Object* MouseRayGameobjectSortOrder(uint32_t layerMask);
Object* MouseRayGameobject2D();  // only what screens show
// Probes the corners of a rectangle of this size around the pointer; the first that hits anything decides.
ObjectColider* RectWithMouseRayGameObjectColider(Vec2 size, uint32_t layerMask);

}  // namespace RayHit

namespace Mouse {
Vec2 GetMouseWorldPosition();
}

}  // namespace Utils
