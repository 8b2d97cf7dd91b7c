/*
 * Loads an enemy's skills in coroutines and fires them in three ways. EquipWeapons holds the
 * skills that can be found by id or type, and UseWeapons those among them that take turns in
 * CustomUpdate. Command skills have a list of their own, which Find does not search. Skills join
 * their list only when loaded, so the lists fill in order of arrival and may still be empty when
 * firing is asked for.
 */
#include "battle/enemy_skills/enemy_weapon_controler.h"

#include "battle/enemy_skills/enemy_ballistic_weapon.h"
#include "framework/error_upload.h"

REGISTER(EnemyWeaponControler);

// ---- Loading

Task<> EnemyWeaponControler::Load(int32_t id, bool triggerWeapon, Arrival arrival) {
  const auto row = Utils::Table::Load<DRWeapon>(id);
  if (!row || CheckWeaponTableObjNull(*row)) co_return;
  const auto prefab = co_await LoadIntoSet(row);
  if (!prefab) {
    ErrorUpload::UtilsLogOnError("EMTW7");
    co_return;
  }
  if (!*prefab || !prefab->root->Find<BaseWeapon>()) {
    ErrorUpload::UtilsLogOnError("EMTW7-2");
    co_return;
  }
  BaseWeapon& weapon = PlaceWeapon(*prefab);
  weapon.weaponActor = WeaponActorType::Enemy;
  weapon.SetTableData(row);
  // Has to come before the callback, which reads isTriggerWeapon to decide whether the skill takes
  // turns.
  if (triggerWeapon) weapon.SetTriggerWeapon();
  arrival(weapon);
}

void EnemyWeaponControler::EquipWeaponASync(int32_t id, Arrival callback, bool triggerWeapon) {
  if (id < 1) return;
  Spawn(Load(id, triggerWeapon, [this, callback](BaseWeapon& weapon) {
    EquipWeapons.push_back(weapon);
    if (!weapon.isTriggerWeapon) UseWeapons.push_back(weapon);
    if (callback) callback(weapon);
  }));
}

void EnemyWeaponControler::InitCommandWeapon(const IntList& ids) {
  // An empty list leaves the present command skills in place; any other replaces them.
  if (ids.empty()) return;
  Destroy(commandWeapons);
  for (int32_t id : ids)
    Spawn(Load(id, true, [this](BaseWeapon& weapon) { commandWeapons.push_back(weapon); }));
}

void EnemyWeaponControler::ClearEquipWeapon() {
  // Comes first, so that no pending load can add a skill to the lists emptied below.
  ForgetLoads();
  Destroy(EquipWeapons);
  Destroy(commandWeapons);
  // These skills are also in EquipWeapons and were destroyed with it, so only the references go.
  UseWeapons.clear();
  commandIndex = 0;
  // CustomUpdate uses this index without a range check, so it must return to 0 whenever the list
  // is emptied.
  useWeaponIndex = 0;
}

void EnemyWeaponControler::Destroy(std::vector<Ref<BaseWeapon>>& weapons) {
  // The member list is emptied before the first destroy event, so code run by that event cannot
  // disturb this loop.
  for (const Ref<BaseWeapon>& weapon : std::exchange(weapons, {})) {
    if (weapon) weapon->WeaponDestoryEvent();
    // Tested again because the event may already have destroyed the weapon.
    if (weapon) weapon->object().DestroyNow();
  }
}

// ---- Firing

void EnemyWeaponControler::CustomUpdate() {
  if (UseWeapons.empty()) return;
  BaseWeapon* weapon = UseWeapons[useWeaponIndex].Get();
  if (weapon && !weapon->isEquip) weapon = nullptr;  // traded for another skill
  // The turn stays with this skill until it is ready, so the others wait for it.
  if (weapon && !weapon->UpdateEnemyUseTime()) return;
  // Moves on before firing and wraps round: with three skills, 2 is followed by 0. A missing or
  // traded skill just gives up its turn.
  useWeaponIndex = (useWeaponIndex + 1) % UseWeapons.size();
  if (weapon) weapon->CustomEmitter();
}

void EnemyWeaponControler::EmitterCommandWeapon() {
  if (commandWeapons.empty()) return;
  // Wrapped only when the next one is needed, so a skill that arrived after the last call still
  // gets its turn before the first repeats.
  if (commandIndex >= commandWeapons.size()) commandIndex = 0;
  if (BaseWeapon* weapon = commandWeapons[commandIndex++].Get()) weapon->CustomEmitter();
}

void EnemyWeaponControler::ManualTriggerWeapon(int32_t id, bool deadUse,
                                               std::function<void()> shootComplete) {
  if (BaseWeapon* weapon = Find(id)) {
    ErrorUpload::UtilsLogOnError("EMTW2");
    weapon->CustomEmitter(deadUse, std::move(shootComplete));
    return ErrorUpload::UtilsLogOnError("EMTW3");
  }
  const auto fire = [=](BaseWeapon& weapon) {
    weapon.CustomEmitter(deadUse, shootComplete);
    ErrorUpload::UtilsLogOnError("EMTW5");
  };
  // Loaded as a trigger skill and fired on arrival. It stays in the set, so the next call with
  // this id finds it and fires at once.
  EquipWeaponASync(id, fire, true);
}

void EnemyWeaponControler::ManualEmitterBallistic(Vec2 position, const BallisticPattern& pattern) {
  EnemyBaseWeapon* found = OfType(WeaponType::EnemyBallistic);
  if (auto* weapon = dynamic_cast<EnemyBallisticWeapon*>(found))
    return weapon->ManualEmitter(position, pattern, true);
  if (found) LogError("Type Error");
  LogWarning("触发失败，没有弹幕武器!");
}

void EnemyWeaponControler::ManualEmitter(BaseWeapon& weapon) { weapon.CustomEmitter(); }

BaseWeapon* EnemyWeaponControler::Find(int32_t id) const {
  for (const Ref<BaseWeapon>& weapon : EquipWeapons)
    if (weapon && weapon->ID() == id) return weapon.Get();
  return nullptr;
}

EnemyBaseWeapon* EnemyWeaponControler::OfType(WeaponType type) const {
  for (const Ref<BaseWeapon>& weapon : EquipWeapons)
    if (weapon && weapon->GetWeaponType() == type) return dynamic_cast<EnemyBaseWeapon*>(weapon.Get());
  return nullptr;
}
