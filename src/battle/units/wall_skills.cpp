// What the wall gains from its levels, its skin, the run's equipment skills and the ruins' capsules.
#include "battle/choices/choose_skill_mgr.h"
#include "battle/core/factors.h"
#include "battle/modes/ruins_run.h"
#include "battle/units/equip_weapons_controler.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "battle/weapons/wall/wall_base_weapon.h"
#include "data/walls/walls.h"
#include "framework/enumerations/battle.h"
#include "framework/skill_ids.h"
#include "tables/skill_tables.h"
#include "tables/wall_tables.h"

namespace {

namespace Skill = Const::SkillType;
using Const::TableDefine::Skill::ValueCondition;
using enum WallSkillTriggerType;

constexpr float kRuinsFireBonus = 0.2f;

// Skills without a weapon change the wall's own numbers.
struct StatSkill {
  WallSkillTriggerType trigger;
  int32_t type;
  void (*apply)(Wall&, const DRSkillValue&);
};
// A skill must match both trigger and type. The numbers add up over several skills, except for
// EnemyDmgAddBuffID, where the last skill replaces the one before. The lambdas capture nothing,
// which lets them be stored as plain function pointers.
constexpr StatSkill kStatSkills[] = {
    {Attacked, Skill::WallAtkEnemy,
     [](Wall& wall, const DRSkillValue& value) {
       wall.EnemyunderAttackPro += value.Param1;
       wall.EnemyDmgParam += value.Param2;
     }},
    {Attacked, Skill::WallBulletBack,
     [](Wall& wall, const DRSkillValue& value) { wall.BulletBackPro += value.Param1; }},
    {Attacked, Skill::EnemyDmgDuration,
     [](Wall& wall, const DRSkillValue& value) { wall.EnemyDmgAddBuffID = Trunc(value.Param5); }},
    {Attacked, Skill::WallEnemyRepel,
     [](Wall& wall, const DRSkillValue& value) {
       wall.EnemyRepelPro += value.Param1;
       wall.EnemyRepelDistance += value.Param2;
     }},
    {Hurt, Skill::WallDmgZero,
     [](Wall& wall, const DRSkillValue& value) { wall.DmgZeroProbability += value.Param1; }},
    {Hurt, Skill::WallDmgDown,
     [](Wall& wall, const DRSkillValue& value) { wall.DmgDownAmount += Trunc(value.Param1); }},
};

bool IsKnownTrigger(int32_t trigger) {
  // A negative number turns into a huge size_t, so one comparison rejects both ends. The check has
  // to precede the cast to the enum, because the trigger later indexes WallWeapons.
  if (size_t(trigger) < kWallSkillTriggerTypes) return true;
  LogError("WallSkillTriggerType not exist,type:" + std::to_string(trigger));
  return false;
}

}  // namespace

// Takes each unlocked skill at its current level, and skips it if the skill, the value for that
// level or the trigger is not found. Skills without a weapon change numbers, the others equip one.
// The bonuses of the run come last, on top of the reductions summed up here.
void Wall::InitWallSkill() {
  for (const auto& [id, levels] : Global<Walls>().wallModel->UseWallUnLockSkills) {
    const auto skill = Utils::Table::Load<DRWallSkill>(id);
    if (!skill) continue;
    const auto value =
        Utils::Table::Load<DRSkillValue>(skill->SkillUpgrade.Get(Utils::Game::GetWallSkillLevel(id)));
    if (!value || !IsKnownTrigger(skill->TriggerType)) continue;
    const auto trigger = WallSkillTriggerType(skill->TriggerType);
    // A value whose condition is not Wall is withheld as null; the weapon is then equipped without
    // a call to OnWallSkill.
    if (skill->WeaponId < 1)
      NotEquipWeapon(trigger, *value);
    else
      EquipWeapon(*skill, ValueCondition(value->Condition) == ValueCondition::Wall ? value.Get() : nullptr,
                  trigger);
  }
  AddEquipToWallSkill();
}

void Wall::NotEquipWeapon(WallSkillTriggerType trigger, const DRSkillValue& value) {
  for (const StatSkill& skill : kStatSkills)
    if (skill.trigger == trigger && skill.type == value.Type) skill.apply(*this, value);
}

// Skills that name the same weapon share one object.
void Wall::EquipWeapon(const DRWallSkill& skill, const DRSkillValue* value, WallSkillTriggerType trigger) {
  // The callback keeps a reference to the skill and a pointer to the value, so both rows must stay
  // alive until the weapon arrives. Only then does it join its trigger's list; hits before that do
  // not reach it.
  weaponControl->EquipWeaponASync(skill.WeaponId, [this, &skill, value, trigger](BaseWeapon* arrived) {
    auto* weapon = dynamic_cast<WallBaseWeapon*>(arrived);
    // Also covers a null pointer, for which dynamic_cast gives null.
    if (!weapon) return;
    if (value) weapon->OnWallSkill(skill, *value);
    WallWeapons[size_t(trigger)].push_back(weapon);
  });
}

void Wall::AddEquipToWallSkill() {
  const auto& run = ChooseSkillMgr::Instance();
  // The absolute value makes the sign of the bonus irrelevant. Each bonus is truncated by itself,
  // so 2.6 and 1.6 take off 3, not 4.
  DmgDownAmount += Trunc(std::abs(run.Bonus(Skill::WallHurtDown)));
  DmgDownAmount += Trunc(std::abs(run.Bonus(Skill::PetChipSet_WallHurtDown)));
  // These two are assigned, not added, so a second call would not double them, unlike the
  // reductions above.
  EscapeInjuryCount = run.Bonus(Skill::WallNoHurtCount);
  DmgZeroDuration = run.Bonus(Skill::WallHpDown25DmgZero);
}

// Uses the first entry of the skin's upgrades, whatever the wall's level, and always files the
// weapon under Attacked. Here the value is handed over without a look at its condition.
void Wall::AddWallSkinSkill() {
  const auto skill = dRWall ? Utils::Table::Load<DRWallSkill>(dRWall->SkillId) : Row<DRWallSkill>();
  if (!skill || skill->WeaponId < 1 || skill->SkillUpgrade.empty()) return;
  if (const auto value = Utils::Table::Load<DRSkillValue>(skill->SkillUpgrade.First().second))
    EquipWeapon(*skill, value.Get(), Attacked);
}

void Wall::ManualTriggerWeapon(WallSkillTriggerType trigger, int32_t weaponID) {
  // An out-of-range trigger makes `at` throw. Every entry with this id fires, and an id that is
  // not equipped does nothing.
  for (const Ref<WallBaseWeapon>& weapon : WallWeapons.at(size_t(trigger)))
    if (weapon->ID() == weaponID) weapon->CustomEmitter(true);
}

// ---- The ruins

void Wall::InitRuinsSkills() {
  const auto& run = ChooseSkillMgr::Instance();
  IsCanChooseRuinsBuff = run.HasBonus(Skill::Ruins_120010);
  IsCanRoaringBuff = run.HasBonus(Skill::Ruins_120011);
  // Starts with the first buff; from then on Update1S switches between the two by flipping
  // IsRuinsFirstBuff.
  if (IsCanChooseRuinsBuff) SetRuinsBuff(true);
}

void Wall::SetRuinsBuff(bool first) {
  const auto& ruins = InBattle<RuinsRun>();
  IsRuinsFirstBuff = first;
  AddBuffCustom(this, first ? ruins.RuinsWallHpBuff1 : ruins.RuinsWallHpBuff2);
  // The fire bonus belongs to the first buff alone, so switching to the second must clear it.
  curFireDmgParam = first ? kRuinsFireBonus : 0;
}

// Compares the losses since the last roar with a share of the maximum: a parameter of 0.1 and a
// maximum of 2000 need 200.
void Wall::CheckRoaringBuff() {
  if (!IsCanRoaringBuff) return;
  const auto& ruins = InBattle<RuinsRun>();
  if (float(lostSinceRoar_) < ruins.TriggerRoaringFlameBuffParam * float(_maxHp)) return;
  // Starts from zero again instead of subtracting the threshold, so a single loss of 450 at a
  // threshold of 200 gives one buff, not two.
  lostSinceRoar_ = 0;
  for (const Ref<Hero>& hero : TheBattle().heroes) {
    // Only the first weapon decides whether a hero counts as one of fire; a hero without a weapon
    // is passed over.
    const BaseWeapon* weapon = hero->FirstWeapon();
    if (weapon && weapon->HasDamageType(WeaponAttributeType::Fire))
      hero->AddBuffCustom(this, ruins.RoaringFlameBuffId);
  }
}
