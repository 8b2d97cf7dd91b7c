#pragma once
// The skills of one enemy. Ordinary skills fire in turn, command skills when the enemy's movement asks for
// them, and any skill by id when one of the enemy's triggers is met.
#include "battle/actors/base_weapon_controller.h"
#include "battle/weapons/weapon_types.h"

class EnemyBaseWeapon;
struct EnemyBallisticData;

class EnemyWeaponControler : public BaseWeaponController {
 public:
  using Arrival = std::function<void(BaseWeapon&)>;

  // Loads a skill into the set. The callback is not called if that fails or the set is cleared meanwhile.
  void EquipWeaponASync(int32_t id, Arrival callback = {}, bool triggerWeapon = false);
  void InitCommandWeapon(const IntList& ids);  // call it after ClearEquipWeapon()
  // Destroys all skills and forgets those that are loading, so that the next life of the enemy starts clean.
  void ClearEquipWeapon();

  void CustomUpdate();  // every frame: the turn of the ordinary skills
  void EmitterCommandWeapon();
  // Fires the skill with this id, loading it first if the set lacks it. `deadUse`: its owner's dying act.
  void ManualTriggerWeapon(int32_t id, bool deadUse = false, std::function<void()> shootComplete = {});
  // Fires a pattern from a point through the set's projectile skill.
  void ManualEmitterBallistic(Vec2 position, const engine::Asset<EnemyBallisticData>& pattern);
  void ManualEmitter(BaseWeapon& weapon);

  BaseWeapon* Find(int32_t id) const;              // null if it is not equipped
  EnemyBaseWeapon* OfType(WeaponType type) const;  // the first with this code; may be null
  // Unused: whether every key is the id of an equipped skill.
  template <class Map>
  bool IsEmergeAllLoad(const Map& skills) const {
    return std::all_of(skills.begin(), skills.end(), [this](auto& entry) { return Find(entry.first); });
  }

 private:
  Task<> Load(int32_t id, bool triggerWeapon, Arrival arrival);
  static void Destroy(std::vector<Ref<BaseWeapon>>& weapons);

  std::vector<Ref<BaseWeapon>> commandWeapons, UseWeapons;
  size_t commandIndex = 0, useWeaponIndex = 0;
  DESCRIBE_MORE(BaseWeaponController)
};
