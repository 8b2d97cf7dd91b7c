#pragma once
// The victims that a query has found. Each query returns a list of its own on the stack, because hurting one
// victim may run further queries. The pointers are valid until the end of the frame.
#include <array>
#include <span>

#include "framework/base.h"

class IAtkable;
namespace engine {
class Collider;
}

class Hits {
 public:
  static constexpr size_t kCapacity = 512;

  // Enemies and breakable drops come from the battle's own list, the hero side from the physics world.
  static Hits InCircle(Vec2 centre, float radius, uint32_t layer_mask);
  static Hits InBox(const Rect& box, uint32_t layer_mask);
  static Hits Touching(const engine::Collider& shape, uint32_t layer_mask);
  static Hits Along(Vec2 from, Vec2 to, uint32_t layer_mask);  // nearest first
  static Hits From(std::span<IAtkable* const> targets);        // a copy of one of the battle's shared lists

  void Add(IAtkable* victim);  // null is ignored
  size_t size() const { return size_; }
  bool empty() const { return size_ == 0; }
  using value_type = IAtkable*;
  IAtkable* const* begin() const { return found_.data(); }
  IAtkable* const* end() const { return found_.data() + size_; }

 private:
  static Hits Of(std::span<engine::Collider* const> colliders);
  void AddOnce(engine::Collider& collider);

  std::array<IAtkable*, kCapacity> found_;
  size_t size_ = 0;
};
