/*
 * Gathers the victims of a circle, box, shape or line into one fixed list. Physics queries fill a
 * local array of colliders, which AddOnce() turns into actors without repeats. From() takes actors
 * as they come and does not look for repeats.
 */
#include "battle/projectiles/hits.h"

#include "battle/actors/atkable.h"
#include "battle/scene/targets.h"
#include "engine/physics/physics.h"

namespace {

using Colliders = std::array<engine::Collider*, Hits::kCapacity>;

engine::Physics& World() { return App::State<engine::Physics>(); }

}  // namespace

void Hits::Add(IAtkable* victim) {
  // Victims beyond the 512th are dropped silently.
  if (victim && size_ < kCapacity) found_[size_++] = victim;
}

// An actor with several colliders, such as the wall, is hit once.
void Hits::AddOnce(engine::Collider& collider) {
  // A collider without an actor gives null, which is never in the list and which Add() then
  // ignores.
  IAtkable* victim = collider.object().Find<IAtkable>();
  if (std::find(begin(), end(), victim) == end()) Add(victim);
}

Hits Hits::Of(std::span<engine::Collider* const> colliders) {
  Hits hits;
  for (engine::Collider* collider : colliders) hits.AddOnce(*collider);
  return hits;
}

Hits Hits::From(std::span<IAtkable* const> targets) {
  Hits hits;
  for (IAtkable* target : targets) hits.Add(target);
  return hits;
}

Hits Hits::InCircle(Vec2 centre, float radius, uint32_t layer_mask) {
  // Only exactly this mask takes the battle's list; one that combines it with other layers goes to
  // the physics world.
  if (layer_mask == Const::Layer::EnemyLayerMask)
    return From(InBattle<Targets>().OverlapCircleAll(centre, radius));
  Colliders found;
  // The array starts unfilled; the returned count limits what is read.
  return Of({found.data(), World().InCircle(centre, radius, layer_mask, found)});
}

Hits Hits::InBox(const Rect& box, uint32_t layer_mask) {
  Colliders found;
  return Of({found.data(), World().InBox(box, layer_mask, found)});
}

Hits Hits::Touching(const engine::Collider& shape, uint32_t layer_mask) {
  Colliders found;
  return Of({found.data(), World().Touching(shape, layer_mask, found)});
}

Hits Hits::Along(Vec2 from, Vec2 to, uint32_t layer_mask) {
  std::array<engine::RayHit, kCapacity> found;
  Hits hits;
  // The order of the ray is kept, so an actor with several colliders stands where its first one
  // was met.
  for (const engine::RayHit& hit : std::span(found.data(), World().RayAll(from, to, layer_mask, found)))
    hits.AddOnce(*hit.collider);
  return hits;
}
