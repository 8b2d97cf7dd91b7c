#pragma once
// The tree of objects, their places, their components and hooks. One tree carries the world and the
// interface: an interface element is an object with a size.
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

// Part of an object. The engine calls the hooks, each guarded; derived classes may override them privately.
class Component : public Living {
 public:
  Object& object() const { return *object_; }
  template <class C>
  C& Get() const;                       // a component beside this one; throws when there is none
  const ClassEntry* FindClass() const;  // empty when the class has no REGISTER
  const ClassEntry& Class() const;      // throws then

  void SetEnabled(bool on);  // switches this one component
  bool Enabled() const { return enabled_; }
  bool On() const { return on_; }  // enabled, and its object active in the tree
  void Remove();                   // ends this component at once

  virtual void OnCreate() {}     // once, when its object first becomes active
  virtual void OnEnable() {}     // at every activation
  virtual void OnStart() {}      // once, before the first update
  virtual void PhysicsStep() {}  // before every physics step, Clock::kPhysicsStep apart
  virtual void Update() {}       // every step; Now().step seconds have passed
  virtual void LateUpdate() {}
  virtual void OnDisable() {}
  virtual void OnDestroy() {}  // the farewell; only after OnCreate
  virtual void OnSuspend() {}  // the app goes to the background
  virtual void OnQuit() {}

  // Contacts, told to the components of the collider's object and of the object with the body.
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

// Where a rectangle sits in its parent.
struct Anchoring {
  Vec2 anchor;             // the side it touches, -1 to 1 each way; 0 is the middle
  Vec2 at;                 // the way from there
  Vec2 size;               // where it stretches: the difference to the parent's size
  Vec2 pivot{0.5f, 0.5f};  // the point that is its place, and about which it turns and scales
  bool stretch_x = false, stretch_y = false;
  bool operator==(const Anchoring&) const = default;
};

class Object : public Living {
 public:
  explicit Object(std::string n) : name(std::move(n)) {}
  // Without a parent it belongs to the world.
  static Object& New(std::string name, Object* parent = nullptr, bool active = true);
  // A copy of a template or of a living object, hooks and all. References inside the tree point into the
  // copy. Its name ends in "(Clone)" as pools expect. With `active` false its hooks wait for SetActive.
  static Object& Copy(const Object& from, Object* parent = nullptr, bool active = true);
  // A copy without a parent, which nothing has woken yet: for templates.
  static Own<Object> CopyLoose(const Object& from);

  std::string name, tag;
  int layer = 0;           // decides what it collides with
  float alpha = 1;         // fades the whole subtree
  bool clips = false;      // nothing below is drawn or touched outside its rectangle
  bool transient = false;  // made by its parent while running, such as a list's cells: copies leave it out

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
  C* Find() const;  // C may be an interface; may be empty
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
  Object* Child(std::string_view path) const;  // "Bar/Level"; may be empty
  void SetParent(Object* parent, bool keep_place = true);
  size_t SiblingIndex() const;
  void SetSiblingIndex(size_t i);  // beyond the end means last
  template <class F>
  void EachBelow(F f) const {  // this one too; f answers whether to go deeper
    if (f(*this))
      for (auto& o : children_) o->EachBelow(f);
  }

  void SetActive(bool active);
  bool Active() const { return active_; }         // its own switch
  bool ActiveInTree() const { return in_tree_; }  // it and all its parents

  void Destroy();          // at the end of the step, valid until then; the parent counts it no more
  void DestroyNow();       // ends at once; the memory stays until the end of the step
  void DestroyChildren();  // all of them, at once
  void Recycle();          // one life of a pooled object ends, for the whole tree

  // Its place. Angles in degrees, counter-clockwise; y goes up.
  Vec2 LocalPosition() const;  // from the parent's pivot
  void SetLocalPosition(Vec2 p);
  Vec2 Position() const { return World().origin; }
  void SetPosition(Vec2 p);
  float LocalAngle() const { return angle_; }
  void SetLocalAngle(float degrees);
  float Angle() const { return AngleOf(World().right); }
  void SetAngle(float degrees);
  void PointRight(Vec2 direction);  // its x axis goes that way; zero changes nothing
  void PointUp(Vec2 direction);
  Vec2 LocalScale() const { return scale_; }  // negative mirrors
  void SetLocalScale(Vec2 s);
  void SetLocalScale(float s) { SetLocalScale(Vec2{s, s}); }
  Vec2 Scale() const;  // in the world, without sign
  float Turned() const { return turned_; }
  void SetTurned(float degrees);  // about the vertical axis, like a card
  float z = 0;                    // kept for those who store it; nothing is sorted by it
  const Placement& World() const;

  // Its rectangle
  const Anchoring& anchoring() const { return anchoring_; }
  void SetAnchoring(const Anchoring& anchoring);
  Vec2 Size() const;        // as laid out now
  void SetSize(Vec2 size);  // wherever it stretched, it no longer does
  void Fill();              // covers its parent
  Rect LocalRect() const;   // around the pivot
  Rect WorldRect() const;   // upright box around it

  // Told whenever its place, scale or size changes, once until the place is read again.
  void WatchMoves(bool on) { watched_ = on; }

 private:
  friend class Component;
  friend class Scene;
  bool BelongsInTree() const;
  void Refresh();
  void Finish();
  void Moved();
  Own<Object> Detach();    // from whoever holds it
  Vec2 LocalBase() const;  // its place when anchoring().at is zero
  Placement LocalPlacement() const;

  Object* parent_ = nullptr;
  bool active_ = true, in_tree_ = false, finishing_ = false, doomed_ = false;
  bool watched_ = false;
  mutable bool stale_ = true;
  float angle_ = 0, turned_ = 0;
  Vec2 scale_{1, 1};
  Anchoring anchoring_;
  mutable Placement world_;
  std::vector<Own<Component>> components_;
  std::vector<Own<Object>> children_;
  mutable std::vector<std::pair<const void*, void*>> found_;  // what Find answered, by class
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

// All objects of the run, and who is called in which order.
class Scene {
 public:
  Object& world() { return *world_; }
  Object& interface() { return *interface_; }  // as large as the canvas
  static constexpr Vec2 kLeastCanvas{750, 1334};
  Object* FindObject(std::string_view name);  // the first active one, world before interface; may be empty
  std::vector<Object*> FindTagged(std::string_view tag);  // active ones, in the order of the tree
  template <class C>
  C* FindFirst() {  // active ones only
    if (C* c = world_->FindBelow<C>(false)) return c;
    return interface_->FindBelow<C>(false);
  }
  template <class C>
  std::vector<C*> All() {  // active ones only, world before interface
    auto all = world_->AllBelow<C>(false), more = interface_->AllBelow<C>(false);
    all.insert(all.end(), more.begin(), more.end());
    return all;
  }

  void PhysicsStep();
  void Update();
  void LateUpdate();
  void Destruction();
  void DestroyAll();
  void Tell(void (Component::*hook)());  // OnSuspend, OnQuit

  std::vector<Ref<Object>> moved;  // watched objects whose place has changed

  Scene();

 private:
  friend class Object;
  friend class Component;
  // Components that override one hook, in the order of their first activation.
  class Roster {
   public:
    void Enter(Component& c);
    void Leave(Component& c);
    template <class F>
    void Each(F f);

   private:
    struct Entry {
      uint64_t order;
      Component* component;  // empty: has left during a walk
    };
    std::vector<Entry> entries_;
    size_t at_ = 0;
    bool walking_ = false;
  };
  void Enable(Component& c);
  void Disable(Component& c);
  void Start(Component& c);
  void Starts();

  Own<Object> world_, interface_;
  Roster steps_, updates_, late_;
  std::vector<Ref<Component>> starts_;
  std::vector<Own<Object>> doomed_;
  uint64_t order_ = 0;
};

}  // namespace engine
