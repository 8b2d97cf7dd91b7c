#pragma once
// Entities that a weapon takes from the pool once and keeps for the whole battle. When one finishes it is
// hidden and free again, instead of going back to the pool.
#include "battle/projectiles/base_weapon_entity.h"
#include "battle/weapons/base_weapon.h"

template <class T>
class Reserve {
 public:
  // Call it once, in OnEquip(). They arrive within the next frames, even if the hero has fallen by then.
  void Fill(BaseWeapon& weapon, const std::string& res, int32_t count) {
    for (int32_t i = 0; i < count; ++i) {
      BattleEntityPool::Get<T>(res, EntityType::Weapon, weapon, [this](T& entity) {
        entity.KeepInReserve();
        entity.SetVisible(false);
        all_.push_back(&entity);
      });
    }
  }
  // Shows a free one at a position; null when all are out. It is free again after its Finish().
  T* Take(Vec2 at) {
    for (const Ref<T>& entity : all_) {
      if (!IsFree(entity)) continue;
      entity->OnInitPool();
      entity->object().SetPosition(at);
      entity->SetVisible(true);
      return entity.Get();
    }
    return nullptr;
  }
  // Returns all of them to the pool. Call it in WeaponDestoryEvent().
  void Clear() {
    for (const Ref<T>& entity : std::exchange(all_, {})) BattleEntityPool::Release(entity.Get());
  }
  size_t Free() const { return size_t(std::count_if(all_.begin(), all_.end(), IsFree)); }

 private:
  static bool IsFree(const Ref<T>& entity) { return entity && !entity->object().Active(); }

  std::vector<Ref<T>> all_;
};
