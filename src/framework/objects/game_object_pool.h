#pragma once
// Pools for what comes and goes in numbers: arrows, tips, drops, rows of lists. Each makes copies of one
// template and hands out again what was given back, oldest first.
#include <deque>

#include "framework/client_entry.h"

class GameObjectPoolComponent : public IGameFrameworkComponent {
 public:
  class Pool : public Living {
   public:
    ~Pool() override { Free(0); }
    Object& Get(Object& parent);  // active; the caller places it. Throws after Clear
    void Push(Object& object);    // back into the pool; its timers, tasks and tweens end
    void Free(size_t remain);     // ends idle ones until so many are left
    void Clear();                 // ends idle ones; makes no more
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
