#pragma once
// Bodies, colliders, contacts and queries in two dimensions, without gravity. Objects are moved by hand, by
// velocity or by their parents; either way they touch what they stand on.
#include <cstdint>
#include <span>
#include <vector>

#include "engine/core/describe.h"
#include "engine/core/object.h"

namespace engine {

// Moves its object by velocity; an object with colliders but no body only follows its place.
class Body : public Component {
 public:
  Vec2 velocity;               // units a second; stays until set
  float angular_velocity = 0;  // degrees a second
  float mass = 1;              // the heavier one is pushed less
  bool simulated = true;
  void MoveTo(Vec2 position);  // in the next physics step
  DESCRIBE(velocity, angular_velocity, mass, simulated)
};

// Base of all shapes. Sizes are in the object's space and follow its scale; at scale 0 there is no shape.
class Collider : public Component {
 public:
  Vec2 offset;
  bool isTrigger = false;  // reports contacts, pushes nothing
  const std::string& tag() const { return object().tag; }
  Rect Bounds() const;  // in the world, now
  DESCRIBE(offset, isTrigger)
};
class CircleCollider : public Collider {
 public:
  float radius = 0.5f;
  DESCRIBE_MORE(Collider, radius)
};
class BoxCollider : public Collider {
 public:
  Vec2 size{1, 1};
  float edgeRadius = 0;
  DESCRIBE_MORE(Collider, size, edgeRadius)
};
class PolygonCollider : public Collider {  // of any outline without crossings
 public:
  std::vector<Vec2> points;
  DESCRIBE_MORE(Collider, points)
};
class EdgeCollider : public Collider {  // an open line
 public:
  std::vector<Vec2> points;
  DESCRIBE_MORE(Collider, points)
};

struct RayHit {
  Collider* collider = nullptr;  // empty: nothing was hit, and the normal is (0, 0)
  Vec2 point, normal;
  float distance = 0;
};

class Physics {
 public:
  // Which layers meet, and their names. Layer numbers go from 0 to 31; a mask has one bit for each.
  void NameLayer(int layer, std::string name);
  int Layer(std::string_view name) const;  // -1: unknown
  uint32_t Mask(std::initializer_list<std::string_view> names) const;
  void Meet(int a, int b, bool meet);  // all meet all at first

  // Colliders of the masked layers, triggers included, in a stable order; answers how many were written.
  size_t InCircle(Vec2 center, float radius, uint32_t mask, std::span<Collider*> to);
  size_t InBox(const Rect& box, uint32_t mask, std::span<Collider*> to);
  size_t AtPoint(Vec2 point, uint32_t mask, std::span<Collider*> to);
  size_t Touching(const Collider& shape, uint32_t mask, std::span<Collider*> to);  // as it stands now
  RayHit Ray(Vec2 from, Vec2 direction, float length, uint32_t mask);
  size_t RayAll(Vec2 from, Vec2 to, uint32_t mask, std::span<RayHit> hits);  // nearest first, each once

  void Step();  // the engine's: moves bodies, then tells contacts
};

}  // namespace engine
