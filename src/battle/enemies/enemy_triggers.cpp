/*
 * Keeps one enemy's list of triggers and launches the matching weapon when a condition is met. Add
 * fills the list from the row's text; after that, other code reports events through Fire and
 * FireMatching, while Update tests distance walked, hit points, distance to the wall and coming
 * into view. All of these end in Launch, which does nothing while the enemy has no weapon
 * controller. The flag emerges_ is set by Add and stays set until the Emerge triggers have fired
 * once.
 */
#include "battle/enemies/enemy_triggers.h"

#include "battle/enemies/enemy.h"
#include "battle/enemy_skills/enemy_weapon_controler.h"
#include "tables/enemy_tables.h"

namespace {

using Kind = EnemyTriggerSkillType;

// Time the head must have been in view, in total, before the Emerge triggers fire.
constexpr float kEmergeDelay = 0.5f;

}  // namespace

void EnemyTriggers::Clear() {
  triggers_.clear();
  lastHead_.reset();
  EmergeInterval = 0;
  emerges_ = false;
}

void EnemyTriggers::Add(const IntList& weapons, std::string_view conditions) {
  if (weapons.empty() || conditions.empty()) return;
  // A lone weapon takes the whole text as its one entry. With weapons 11 and 12, "2:5;6" gives 11
  // a Move trigger of value 5 and 12 an Emerge trigger without a value.
  const auto entries = weapons.size() == 1 ? std::vector{conditions} : engine::Split(conditions, ';');
  // Entries and weapons pair up by position; whatever the longer list has left over is ignored.
  for (size_t i = 0; i < std::min(entries.size(), weapons.size()); ++i) {
    const auto fields = engine::Split(entries[i], ':');
    Trigger trigger{.kind = Kind(engine::ParseOr0(fields[0])), .weapon = weapons[i], .value = {}};
    if (fields.size() > 1) trigger.value = engine::ParseOr0<float>(fields[1]);
    if (trigger.kind < Kind::None || trigger.kind > Kind::GetTargetBuff) {
      LogWarning("触发技能类型err，type:" + std::string(fields[0]));
      continue;
    }
    emerges_ |= trigger.kind == Kind::Emerge;
    triggers_.push_back(trigger);
  }
}

// The test is for a value being present, not for its being nonzero, so a value of 0 can be
// replaced too.
void EnemyTriggers::SetValue(int32_t weapon, float value) {
  for (Trigger& trigger : triggers_)
    if (trigger.weapon == weapon && trigger.value) trigger.value = value;
}

// ---- Firing

void EnemyTriggers::Launch(Kind kind, int32_t weapon) {
  const bool atOnce = kind == Kind::Emerge || kind == Kind::Dead;  // without the attack animation
  if (EnemyWeaponControler* weapons = enemy_.Weapon()) weapons->ManualTriggerWeapon(weapon, atOnce);
}

void EnemyTriggers::Fire(Kind kind) {
  for (const Trigger& trigger : triggers_)
    if (trigger.kind == kind) Launch(kind, trigger.weapon);
}

// The fraction is cut off before comparing: a value of 3.7 matches key 3.
void EnemyTriggers::FireMatching(Kind kind, int32_t key) {
  for (const Trigger& trigger : triggers_)
    if (trigger.kind == kind && trigger.value && int32_t(*trigger.value) == key) Launch(kind, trigger.weapon);
}

// What it gained when it came into view has gone with the old game. Who is still out of sight gets the
// tower's fury anew, so its old entry, which the row does not know, goes.
void EnemyTriggers::Restored() {
  if (!emerges_) return Fire(Kind::Emerge);
  std::erase_if(triggers_, [](const Trigger& trigger) { return trigger.kind == Kind::None; });
}

// ---- Every frame

void EnemyTriggers::Update() {
  if (triggers_.empty() || !enemy_.Weapon() || enemy_.Weapon()->IsLoading()) return;
  const Vec2 head = enemy_.HeadPos();
  // On the first update there is no earlier head position, so the step is 0 and the place of
  // spawning does not count as walking.
  const float step = (head - lastHead_.value_or(head)).Length();
  lastHead_ = head;
  for (Trigger& trigger : triggers_)
    if (IsDue(trigger, step)) Launch(trigger.kind, trigger.weapon);
  if (emerges_) UpdateEmerge();
}

// Marks the trigger as fired when it returns true.
bool EnemyTriggers::IsDue(Trigger& trigger, float step) const {
  // Only Hp and WallDistance set fired, so they launch once, while Move can come round again.
  if (!trigger.value || trigger.fired) return false;
  if (trigger.kind == Kind::Move) {
    trigger.walked += step;
    if (trigger.walked < *trigger.value) return false;
    // The excess is dropped: with a value of 5, walking 4.8 and then 0.4 fires at 5.2 and starts
    // again from 0, not 0.2.
    trigger.walked = 0;
    return true;
  }
  // The value itself does not fire an Hp trigger, only a share below it; a WallDistance trigger
  // fires at its exact value as well.
  if (trigger.kind == Kind::Hp) trigger.fired = *trigger.value > enemy_.HpPercentage;
  if (trigger.kind == Kind::WallDistance) trigger.fired = *trigger.value >= enemy_.DistanceToWall();
  return trigger.fired;
}

void EnemyTriggers::UpdateEmerge() {
  const EnemyWeaponControler* weapons = enemy_.Weapon();
  const size_t skillCount = enemy_.tableData->Skill.size() + enemy_.tableData->TriggerSkill.size();
  // Weapons may still be on their way: a row with two skills and one trigger skill waits for three
  // equipped. Leaving the view stops the timer but does not reset it.
  if (!weapons || weapons->EquipWeapons.size() < skillCount || !enemy_.HeadInView()) return;
  for (const Trigger& trigger : triggers_)
    if (trigger.kind == Kind::Emerge && !weapons->Find(trigger.weapon)) return;
  if (Now().step > 0) EmergeInterval += engine::Clock::kPhysicsStep;  // a pause does not count
  if (EmergeInterval < kEmergeDelay) return;
  // Cleared before firing, so Emerging() is already false when the weapons launch.
  emerges_ = false;
  Fire(Kind::Emerge);
}
