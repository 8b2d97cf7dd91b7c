#pragma once
// Bodies, colliders, contacts and queries in two dimensions, without gravity. Objects are moved by hand, by
// velocity or by their parents; either way they touch what they stand on. Positions and layers apply at once
// for queries and the next physics step, sizes from the next step or frame on.
#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "engine/core/describe.h"
#include "engine/core/object.h"

class b2Body;

namespace engine {

// Moves its object by velocity; an object with colliders but no body only follows its transform. The
// colliders of its children belong to it too, unless they have a body of their own.
class Body : public Component {
 public:
  Vec2 velocity;               // units a second; stays until set, whatever it runs into
  float angular_velocity = 0;  // degrees a second
  float mass = 1;              // the heavier one is pushed less
  bool simulated = true;       // off: neither it nor its colliders are there
  void MoveTo(Vec2 position);  // in the next physics step

 private:
  friend class Physics;
  void OnEnable() override;
  void OnDisable() override;
  b2Body* in_world_ = nullptr;
  size_t index_ = 0;
  Vec2 at_, target_;  // where the physics world knows it, where it goes
  bool goes_ = false;
  float known_mass_ = 0;
  DESCRIBE(velocity, angular_velocity, mass, simulated)
};

// Base of all shapes. Sizes are in the object's space and follow its scale; at scale 0 there is no shape.
class Collider : public Component {
 public:
  Vec2 offset;
  bool isTrigger = false;  // reports contacts, pushes nothing
  bool quiet = false;      // two quiet solid colliders push each other without contact hooks: for crowds
  const std::string& tag() const { return object().tag; }

  // A polygon inflated by a radius (`rim`); a single point gives a circle.
  struct Outline {
    Vec2 offset, size;  // a box, unless there are points
    float rim = 0;
    const std::vector<Vec2>* points = nullptr;
    bool open = false;  // a line
  };
  virtual Outline GetOutline() const = 0;
  struct Shape;  // what the physics world knows of it
  Collider();
  ~Collider() override;

 private:
  friend class Body;
  friend class Physics;
  void OnEnable() override;
  void OnDisable() override;
  std::unique_ptr<Shape> shape_;
  bool several_ = false;  // its object has more of them
  DESCRIBE(offset, isTrigger, quiet)
};
class CircleCollider : public Collider {
 public:
  float radius = 0.5f;
  Outline GetOutline() const override { return {offset, {}, radius}; }
  DESCRIBE_MORE(Collider, radius)
};
class BoxCollider : public Collider {
 public:
  Vec2 size{1, 1};
  float edgeRadius = 0;
  Outline GetOutline() const override { return {offset, size, edgeRadius}; }
  DESCRIBE_MORE(Collider, size, edgeRadius)
};
class PolygonCollider : public Collider {  // of any outline without crossings
 public:
  std::vector<Vec2> points;
  Outline GetOutline() const override { return {offset, {}, 0, &points}; }
  DESCRIBE_MORE(Collider, points)
};
class EdgeCollider : public Collider {  // an open line
 public:
  std::vector<Vec2> points;
  Outline GetOutline() const override { return {offset, {}, 0, &points, true}; }
  DESCRIBE_MORE(Collider, points)
};

struct RayHit {
  Collider* collider = nullptr;  // null: nothing was hit, and the normal is (0, 0)
  Vec2 point, normal;            // if the ray starts inside: its origin, and the reversed direction
  float distance = 0;
};

class Physics {
 public:
  // Layer names and the collision matrix. Layer numbers go from 0 to 31; a mask has one bit for each.
  void NameLayer(int layer, std::string name);
  int Layer(std::string_view name) const;                              // -1: unknown
  uint32_t Mask(std::initializer_list<std::string_view> names) const;  // unknown ones are left out
  void SetCollides(int a, int b, bool on);                             // by default all layers do

  // Overlap queries: write the colliders of the masked layers, triggers included, in a stable order, and
  // return how many.
  size_t InCircle(Vec2 center, float radius, uint32_t mask, std::span<Collider*> to);
  size_t InBox(const Rect& box, uint32_t mask, std::span<Collider*> to);
  size_t AtPoint(Vec2 point, uint32_t mask, std::span<Collider*> to);
  // As the shape stands now, whether it is enabled or not; without itself.
  size_t Touching(const Collider& shape, uint32_t mask, std::span<Collider*> to);
  RayHit Ray(Vec2 from, Vec2 direction, float length, uint32_t mask);
  size_t RayAll(Vec2 from, Vec2 to, uint32_t mask, std::span<RayHit> hits);  // nearest first, each once

  // Called by the engine: moves bodies, then reports contacts.
  void Step();
  // Called by the engine before destroyed objects are freed: sends the exit events of colliders that were
  // removed in this frame.
  void SendPendingExits();

  Physics();
  ~Physics();

 private:
  friend class Body;
  friend class Collider;
  struct World;
  std::unique_ptr<World> world_;
};

}  // namespace engine
