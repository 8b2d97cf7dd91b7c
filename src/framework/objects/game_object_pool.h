#pragma once
// Object pools for short-lived objects such as arrows, tips, drops and list rows. A pool instantiates one
// template and reuses returned objects, oldest first.
#include <deque>

#include "framework/client_entry.h"

class GameObjectPoolComponent : public IGameFrameworkComponent {
 public:
  class Pool : public Living {
   public:
    ~Pool() override { Free(0); }
    Object& Get(Object& parent);  // active; the caller places it. Throws after Clear
    void Push(Object& object);    // returns it to the pool and cancels its timers, tasks and tweens
    void Free(size_t remain);     // destroys idle objects until this many remain
    void Clear();                 // destroys the idle objects and closes the pool
    bool IsClear() const { return !template_; }

   private:
    friend class GameObjectPoolComponent;
    Own<Object> template_;
    Ref<Object> parent_;  // of idle ones
    std::deque<Ref<Object>> idle_;
  };
  // The template may be an object of the scene, which is hidden. Idle copies wait below the parent, else
  // below this component.
  Own<Pool> CreatePool(Object& from, Object* parent = nullptr);
  DESCRIBE()
};

namespace ClientEntry {
inline Ref<GameObjectPoolComponent> GameObjectPool() { return Find<GameObjectPoolComponent>(); }
}  // namespace ClientEntry
