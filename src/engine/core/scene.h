#pragma once
// The roots of all objects, and the lists from which their components' hooks are called.
#include <string_view>
#include <vector>

#include "engine/core/object.h"

namespace engine {

class Scene {
 public:
  Object& world() { return *world_; }
  Object& interface() { return *interface_; }  // as large as the canvas
  static constexpr Vec2 kLeastCanvas{750, 1334};
  Object* FindObject(std::string_view name);  // the first active one, world before interface; or null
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
  void Broadcast(void (Component::*hook)());  // OnSuspend, OnQuit

  std::vector<Ref<Object>> moved;  // watched objects whose transform has changed

  Scene();

 private:
  friend class Object;
  friend class Component;
  // Components that override one hook, in the order of their first activation.
  class HookList {
   public:
    void Enter(Component& c);
    void Leave(Component& c);
    template <class F>
    void Each(F f);

   private:
    struct Entry {
      uint64_t order;
      Component* component;  // null: removed during the iteration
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
  HookList steps_, updates_, late_;
  std::vector<Ref<Component>> starts_;
  std::vector<Own<Object>> doomed_;
  uint64_t order_ = 0;
};

}  // namespace engine
