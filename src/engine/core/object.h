#pragma once
// The scene graph: objects with a transform, children and components. One tree carries the world and the
// interface; an interface element is an object with a size.
#include <string>
#include <utility>
#include <vector>

#include "engine/core/app.h"
#include "engine/core/math.h"

namespace engine {

class Collider;
class Object;
class Painter;
class Scene;
struct ClassEntry;

// A behaviour attached to an object. The engine calls its hooks and logs what they throw; overrides may be
// private.
class Component : public Living {
 public:
  Object& object() const { return *object_; }
  template <class C>
  C& Get() const;                       // another component of the same object; throws when there is none
  const ClassEntry* FindClass() const;  // null when the class has no REGISTER
  const ClassEntry& Class() const;      // throws in that case

  void SetEnabled(bool on);  // switches this one component
  bool Enabled() const { return enabled_; }
  bool On() const { return on_; }  // enabled, and its object active in the tree
  void Remove();                   // destroys this component at once

  virtual void OnCreate() {}     // once, when its object first becomes active
  virtual void OnEnable() {}     // at every activation
  virtual void OnStart() {}      // once, before the first update
  virtual void PhysicsStep() {}  // before every physics step, Clock::kPhysicsStep apart
  virtual void Update() {}       // every step; Now().step seconds have passed
  virtual void LateUpdate() {}
  virtual void OnDisable() {}
  virtual void OnDestroy() {}  // clean-up; only called if OnCreate was
  virtual void OnSuspend() {}  // the app goes to the background
  virtual void OnQuit() {}

  // Physics contacts, sent to the components of the collider's object and of the object with the body.
  virtual void OnTriggerEnter(Collider& other);
  virtual void OnTriggerStay(Collider& other);
  virtual void OnTriggerExit(Collider& other);
  virtual void OnCollisionEnter(Collider& other);
  virtual void OnCollisionStay(Collider& other);

  virtual void Draw(Painter&) {}

 private:
  friend class Object;
  friend class Scene;
  Object* object_ = nullptr;
  uint64_t order_ = 0;  // of first activation
  bool enabled_ = true, created_ = false, on_ = false, started_ = false, waits_ = false;
};

// How a rectangle is positioned and sized within its parent.
struct Anchoring {
  Vec2 anchor;             // the parent's side that it sticks to, -1 to 1 on each axis; 0 is the centre
  Vec2 at;                 // offset from the anchor
  Vec2 size;               // on a stretched axis: the difference to the parent's size
  Vec2 pivot{0.5f, 0.5f};  // the origin of its position, rotation and scale
  bool stretch_x = false, stretch_y = false;
  bool operator==(const Anchoring&) const = default;
};

// A node of the scene graph. Its parent owns it; everyone else holds a `Ref<Object>`.
class Object : public Living {
 public:
  explicit Object(std::string n) : name(std::move(n)) {}
  // Without a parent it belongs to the world.
  static Object& New(std::string name, Object* parent = nullptr, bool active = true);
  // Instantiates a template or clones an object. References inside the tree point into the copy. Its name
  // ends in "(Clone)" as pools expect. With `active` false its hooks wait for SetActive.
  static Object& Copy(const Object& from, Object* parent = nullptr, bool active = true);
  // A copy without a parent, whose hooks have not run: for templates.
  static Own<Object> CopyDetached(const Object& from);

  std::string name, tag;
  int layer = 0;           // decides what it collides with
  float alpha = 1;         // fades the whole subtree
  bool clips = false;      // nothing below is drawn or touched outside its rectangle
  bool transient = false;  // created by its parent at run time, such as a list's cells: copies leave it out

  // Components
  template <class C>
  C& Add() {
    auto own = MakeOwn<C>();
    C& c = *own;
    Add(std::move(own));
    return c;
  }
  Component& Add(Own<Component> component);
  template <class C>
  C* Find() const;  // C may be an interface; null when absent
  template <class C>
  C& Get() const {
    if (C* c = Find<C>()) return *c;
    throw Missing(ShortName(typeid(C)) + " of '" + name + "'");
  }
  template <class C>
  C* FindAbove() const {  // here or in a parent
    for (const Object* o = this; o; o = o->parent_)
      if (C* c = o->Find<C>()) return c;
    return nullptr;
  }
  template <class C>
  C* FindBelow(bool inactive_too = true) const {  // here or in a child, depth first
    if (!inactive_too && !active_) return nullptr;
    if (C* c = Find<C>()) return c;
    for (auto& o : children_)
      if (C* c = o->FindBelow<C>(inactive_too)) return c;
    return nullptr;
  }
  template <class C>
  std::vector<C*> AllBelow(bool inactive_too = true) const {
    std::vector<C*> all;
    EachBelow([&](const Object& o) {
      if (!inactive_too && !o.active_) return false;
      for (auto& c : o.components_)
        if (auto* found = dynamic_cast<C*>(c.get())) all.push_back(found);
      return true;
    });
    return all;
  }
  const std::vector<Own<Component>>& components() const { return components_; }

  // The tree
  Object* parent() const { return parent_; }
  const std::vector<Own<Object>>& children() const { return children_; }
  Object* Child(std::string_view path) const;  // "Bar/Level"; null when absent
  void SetParent(Object* parent, bool keep_place = true);
  size_t SiblingIndex() const;
  void SetSiblingIndex(size_t i);  // beyond the end means last
  template <class F>
  void EachBelow(F f) const {  // includes this object; f returns whether to descend
    if (f(*this))
      for (auto& o : children_) o->EachBelow(f);
  }

  void SetActive(bool active);
  bool Active() const { return active_; }          // its own flag
  bool ActiveInTree() const { return in_tree_; }   // it and all its parents
  double AppearedAt() const { return appeared_; }  // real time at which it last became so

  void Destroy();          // leaves its parent's children now, is destroyed at the end of the step
  void DestroyNow();       // destroys it at once; the memory stays until the end of the step
  void DestroyChildren();  // all of them, at once
  void Recycle();          // ends one life of a pooled object and all below it

  // Transform. Angles in degrees, counter-clockwise; y goes up.
  Vec2 LocalPosition() const;  // from the parent's pivot
  void SetLocalPosition(Vec2 p);
  Vec2 Position() const { return World().origin; }
  void SetPosition(Vec2 p);
  float LocalAngle() const { return angle_; }
  void SetLocalAngle(float degrees);
  float Angle() const { return AngleOf(World().right); }
  void SetAngle(float degrees);
  void PointRight(Vec2 direction);  // rotates its x axis into that direction; zero changes nothing
  void PointUp(Vec2 direction);
  Vec2 LocalScale() const { return scale_; }  // negative mirrors
  void SetLocalScale(Vec2 s);
  void SetLocalScale(float s) { SetLocalScale(Vec2{s, s}); }
  Vec2 Scale() const;  // in the world, without sign
  float Turned() const { return turned_; }
  void SetTurned(float degrees);  // rotation about the vertical axis, like a card being flipped
  float z = 0;                    // only stored; nothing is sorted by it
  const Transform2D& World() const;

  // Rectangle
  const Anchoring& anchoring() const { return anchoring_; }
  void SetAnchoring(const Anchoring& anchoring);
  Vec2 Size() const;        // as laid out now
  void SetSize(Vec2 size);  // also turns stretching off
  void Fill();              // covers its parent
  Rect LocalRect() const;   // around the pivot
  Rect WorldRect() const;   // axis-aligned bounding box

  // Lists the object in Scene::moved when its position, scale or size changes; once, until World() is read
  // again.
  void WatchMoves(bool on) { watched_ = on; }

 private:
  friend class Component;
  friend class Scene;
  bool BelongsInTree() const;
  void Refresh();
  void Finish();
  void Moved();
  Own<Object> Detach();    // takes it from its parent or from the destruction queue
  Vec2 LocalBase() const;  // its position when anchoring().at is zero
  Transform2D LocalTransform() const;

  Object* parent_ = nullptr;
  bool active_ = true, in_tree_ = false, finishing_ = false, doomed_ = false;
  bool watched_ = false;
  double appeared_ = 0;
  mutable bool stale_ = true;
  float angle_ = 0, turned_ = 0;
  Vec2 scale_{1, 1};
  Anchoring anchoring_;
  mutable Transform2D world_;
  std::vector<Own<Component>> components_;
  std::vector<Own<Object>> children_;
  mutable std::vector<std::pair<const void*, void*>> found_;  // cache of Find, by class
};

template <class C>
C* Object::Find() const {
  static char key;
  for (auto& [k, c] : found_)
    if (k == &key) return static_cast<C*>(c);
  C* found = nullptr;
  for (auto& c : components_)
    if ((found = dynamic_cast<C*>(c.get()))) break;
  found_.push_back({&key, found});
  return found;
}
template <class C>
C& Component::Get() const {
  return object_->Get<C>();
}

}  // namespace engine
