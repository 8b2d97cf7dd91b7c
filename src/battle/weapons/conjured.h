#pragma once
// Things that a hero calls up around himself before he throws them: fire balls, umbrellas, swords.
#include "battle/core/battle_entity_pool.h"
#include "engine/async/tween.h"

template <class T>
class Conjured {
 public:
  // Adds one that has arrived from the pool and lets it grow from nothing.
  void Add(T& thing, float grow_seconds, float size = 1) {
    thing.object().SetLocalScale(0);
    slots_.push_back({&thing, engine::TweenScale(thing.object(), {size, size}, grow_seconds)});
  }
  // Puts them on a circle: the first at `angle`, each further one `step` degrees on. Taken ones leave gaps.
  void Orbit(Vec2 centre, float radius, float angle, float step) {
    for (const Slot& slot : slots_) {
      if (slot.thing) slot.thing->object().SetPosition(centre + engine::Direction(angle) * radius);
      angle += step;
    }
  }
  // Hands out the first that is left; null when there is none.
  T* Take() {
    for (Slot& slot : slots_) {
      if (!slot.thing) continue;
      slot.growth.Kill();
      return std::exchange(slot.thing, nullptr).Get();
    }
    return nullptr;
  }
  size_t size() const { return slots_.size(); }
  T* operator[](size_t index) const { return slots_[index].thing.Get(); }  // null once it is gone
  // Returns those that are left to the pool. Call it in WeaponDestoryEvent(), too.
  void Clear() {
    while (T* thing = Take()) BattleEntityPool::Release(thing);
    slots_.clear();
  }

 private:
  struct Slot {
    LifeRef<T> thing;
    engine::TweenHandle growth;
  };
  std::vector<Slot> slots_;
};
