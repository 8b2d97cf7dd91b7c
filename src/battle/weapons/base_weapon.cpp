// Set-up, levels, skins and sounds of a weapon.
#include "battle/weapons/base_weapon.h"

#include "battle/actors/actor_base.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/core/factors.h"
#include "battle/effects/effect.h"
#include "battle/projectiles/base_weapon_entity.h"
#include "battle/scene/battle_cheats.h"
#include "battle/scene/fight_save.h"
#include "battle/units/hero.h"
#include "data/core/global.h"
#include "data/heroes/heroes.h"
#include "framework/art/spine_animation.h"
#include "framework/build_settings.h"
#include "framework/skill_ids.h"
#include "tables/hero_tables.h"
#include "util/contains.h"
#include "util/debugger.h"

namespace {

constexpr std::string_view kAttackAnimation = "atk";
constexpr float kCooldownOver = 999;

// The first of three names that is set.
const std::string& FirstSet(const std::string* of_skin, const std::string& of_default,
                            const std::string& of_row) {
  // Returns one of its arguments by reference, so the strings must outlive the use of the result.
  // `of_skin` is null without a chosen skin; the row's name is the last resort and may be empty.
  if (of_skin && !of_skin->empty()) return *of_skin;
  return of_default.empty() ? of_row : of_default;
}

}  // namespace

// ---- Identity

ActorBase* BaseWeapon::owner() const {
  // Looked up at first use, and again on later calls as long as there is none.
  if (!_owner) _owner = FindOwner();
  return _owner.Get();
}

ActorBase* BaseWeapon::FindOwner() const {
  switch (weaponActor) {
    case WeaponActorType::None:
      return nullptr;
    case WeaponActorType::Tower:
    case WeaponActorType::Item:
      // These belong to the controlled hero, wherever they hang in the object tree; outside a
      // battle they have no owner.
      return Battle::Instance() ? TheBattle().controlHero.Get() : nullptr;
    case WeaponActorType::Hero:
    case WeaponActorType::Pet:
    case WeaponActorType::Enemy:
    case WeaponActorType::Wall:
    case WeaponActorType::Summon:
    case WeaponActorType::WarMachine:
      return object().FindAbove<ActorBase>();
  }
  LogError(std::to_string(int32_t(weaponActor)) + " Error");
  return nullptr;
}

std::string BaseWeapon::OwnerName() const { return owner() ? owner()->PlayerName : ""; }

bool BaseWeapon::HeroOwned() const { return owner() && owner()->IsHero(); }

WeaponAttributeType BaseWeapon::Element() const {
  return DamageType().empty() ? WeaponAttributeType::None : WeaponAttributeType(DamageType().front());
}

bool BaseWeapon::HasDamageType(WeaponAttributeType type) const {
  return Contains(DamageType(), int32_t(type));
}

// ---- Set-up

void BaseWeapon::SetTableData(Row<DRWeapon> table, CooldownCallback callback) {
  if (!table || !owner()) return;
  isEquip = true;
  // ChooseSkin and InitBaseData read it, so it is set before either can run.
  tableData = table;
  _knockBack = table->Knockback;
  // Tested before the callback is moved from; once a main weapon, it stays one.
  mainWeapon = mainWeapon || callback;
  CoolDownCallback = std::move(callback);
  ChooseSkin();
  groupType = WeaponGroupType(table->Type);
  if (table->SkillDirection.size() > 1)
    SkillDirection = {float(table->SkillDirection[0]), float(table->SkillDirection[1])};
  if (owner()->GetType() == ActorType::Hero) owner()->OnDeadEvent.Add(this, &BaseWeapon::OwnerDied);
  GetData();
  if (!HeroOwned()) {
    // After GetData, so that the table's range has the last word.
    _triggerRange = table->AttackRange;
    return;
  }
  using std::to_string;
  Utils::Debugger::Log(
      engine::Format("{0} {1} 武器总伤害:{2} 基础伤害:{3} 伤害系数:{4} 技能加成:{5}",
                     {to_string(ID()), OwnerName(), to_string(damage()), to_string(owner()->Atk()),
                      to_string(weaponDmgParam), to_string(dmgParam)}));
}

void BaseWeapon::ChooseSkin() {
  // Cleared first, so that a skin without an effect does not leave the earlier one in place.
  skinEffectData = nullptr;
  if (tableData->Role > 0) {
    // In guild mode the owner brings its skin along; otherwise it is looked up by role. A role
    // without a row leaves curSkin as it was.
    if (TheBattle().IsGuildMode())
      curSkin = owner()->CurSkin;
    else if (const auto role = Utils::Table::Load<DRRole>(tableData->Role))
      curSkin = Global<Heroes>().GetRoleSkin(role);
  }
  if (!curSkin || curSkin->SkinEffect <= 0) return;
  const auto found = std::ranges::find(effectSkins, curSkin->SkinEffect, &WeaponEffectSkin::SkinID);
  // Points into effectSkins, so it holds while that list is not changed.
  if (found != effectSkins.end()) skinEffectData = &*found;
}

// Needs tableData and the current _level, which picks the entry of each list, so the values are
// out of date after a level change until it runs again.
void BaseWeapon::InitBaseData(const BaseWeaponScriptableData* data) {
  if (!data) return LogError("武器数据为空");
  if (!owner()) return LogError("武器Owner为空");
  isWeaponPlayAtkAni = data->IsPlayAtkAni;
  data_levels_ = int32_t(data->DmgParams.values.size());
  weaponDmgParam = data->DmgParams[_level];
  UseTime = data->UseTime[_level];
  _cooldown = data->CoolDown[_level];
  _duration = data->Duration[_level];
  _range = data->Range[_level];
  _speed = data->Speed[_level];
  _triggerRange = tableData->AttackRange;

  if (data_levels_ < 2) AttrInUIShow.Get(BaseWeaponUIAttrType::Damage, weaponDmgParam);
  AttrInUIShow.Get(BaseWeaponUIAttrType::CD, _cooldown);
  AttrInUIShow.Get(BaseWeaponUIAttrType::AttackRange, _triggerRange);
  AttrInUIShow.Get(BaseWeaponUIAttrType::PassTimes, _passthrough);
  _damage = origin_damage();
  // Sets the flag and tests its old value in one step. The early returns come before it, so a
  // failed call does not use up the one run.
  if (!std::exchange(isInitEffect, true)) InitOnce(*data);
}

// What must not be repeated at a later level, because it adds to a number or would interrupt an attack.
void BaseWeapon::InitOnce(const BaseWeaponScriptableData& data) {
  AttrInUIShow.Get(BaseWeaponUIAttrType::RangeDamage, _explodeDmgFactor);
  AttrInUIShow.Get(BaseWeaponUIAttrType::DamageDistance, _explodeRange);
  // Added, not assigned: three runs with a value of 0.1 would give 0.3.
  if (HeroOwned()) dmgParam += GetGemSkillEffectValue(Const::SkillType::AllHeroDmgUp);
  if (HeroOwned()) SetCoolDown(GetGemSkillEffectValue(Const::SkillType::GearAllHeroCDDown));

  SpecialEffects = {data.SpecialEffect1, data.SpecialEffect2, data.SpecialEffect3, data.SpecialEffect4,
                    data.SpecialEffect5};
  // After the weapon's own flags are in place, because the refresh turns further flags on and runs
  // the hooks of those that are set.
  RefreshSpecialEffects();

  if (weaponActor == WeaponActorType::Enemy) AttackAnimAhead = data.DmgDealyTime;
  if (weaponActor == WeaponActorType::Hero) {
    const SpineAnimation* figure = owner()->object().FindBelow<SpineAnimation>();
    atk_anim_duration = figure ? figure->Length(kAttackAnimation) : 0;
    // A hero's weapon starts with its cooldown over and its attack animation due at once; no
    // launch or cooldown reset is due yet.
    _curCooldown = kCooldownOver;
    next_atk_anim_time = clock_;
    next_launch_time = kNever;
    reset_cooldown_time = kNever;
  }
  if (HeroOwned() && TheBattle().ContinueFight) LoadSaveWeaponData();
}

void BaseWeapon::LoadSaveWeaponData() {
  const SaveFightData& fight = InBattle<FightSave>().Saved();
  // The search goes on after a match, so the last of several entries with this id counts.
  for (const SaveWeaponData& saved : fight.FightWeapons) {
    if (saved.id != ID()) continue;
    TotalDamage = saved.TotalDmg;
    TotalCD = saved.TotalCD;
  }
  if (!fight.IsIn4_2SkillPage) RuinsAddAllHeroDmgUp();
}

void BaseWeapon::UpdateGMData(int32_t index) {
  const auto& slots = InBattle<BattleCheats>().GM_WeaponSlot;
  // Without a GM build or any slots, Disable and GM_SizeRate keep their values.
  if (!App::State<BuildSettings>().GM || slots.empty()) return;
  const auto slot = slots.Get(index);
  Disable = slot.disable;
  GM_SizeRate = slot.sizeRate;
}

void BaseWeapon::UnEquip() {
  isEquip = false;
  object().SetActive(false);
  // Emptied before ProcessUnEquip, so that no cooldown is reported through it from there on.
  CoolDownCallback = {};
  ProcessUnEquip();
}

// ---- Levels

bool BaseWeapon::AcceptsLevel() const {
  if (_level < MaxLevel()) return true;
  LogWarning("等级已满!逻辑错误");
  return false;
}

void BaseWeapon::SetLevel(int32_t level) {
  if (!AcceptsLevel()) return;
  _level = level;
  GetData();
}

void BaseWeapon::SetPassiveLevel(int32_t level) {
  if (!AcceptsLevel()) return;
  // Goes through the levels in between, where SetLevel jumps: from 1 to 4, GetData runs for 2, 3
  // and 4. A level not above the present one changes nothing.
  while (_level < level) {
    ++_level;
    GetData();
  }
}

bool BaseWeapon::Levelup() {
  // Being full is an ordinary answer here and is not logged.
  if (LevMax()) return false;
  ++_level;
  GetData();
  return true;
}

// ---- Special effects

void BaseWeapon::RefreshSpecialEffects() {
  const std::vector<bool>* unlocked = owner() ? owner()->GetWeaponSpecialEff(ID()) : nullptr;
  // A list shorter than SpecialEffects counts as none, which keeps the index below in range.
  const bool complete = unlocked && unlocked->size() >= SpecialEffects.size();
  for (size_t i = 0; i < SpecialEffects.size(); ++i) {
    if (complete && (*unlocked)[i]) SpecialEffects[i] = true;
    // Runs the hook of an effect that is on, and does so again at the next refresh, so the hooks
    // must bear repetition.
    UnLockSpecialEffect(i);
  }
}

void BaseWeapon::GrantSpecialEffect(int32_t number) {
  // `number` counts from 1; at() throws for 0, which wraps to a huge index, and for one past the
  // end.
  SpecialEffects.at(size_t(number - 1)) = true;
  RefreshSpecialEffects();
}

bool BaseWeapon::UnLockSpecialEffect(size_t index) {
  static constexpr std::array kHooks = {&BaseWeapon::SpecialEffect1, &BaseWeapon::SpecialEffect2,
                                        &BaseWeapon::SpecialEffect3, &BaseWeapon::SpecialEffect4,
                                        &BaseWeapon::SpecialEffect5};
  if (index >= kHooks.size()) {
    LogError(std::to_string(index) + " 索引错误");
    return false;
  }
  if (SpecialEffects[index]) (this->*kHooks[index])();
  return SpecialEffects[index];
}

// ---- What it puts on the field

const std::string& BaseWeapon::ResName() const {
  return FirstSet(skinEffectData ? &skinEffectData->mainRes : nullptr, defaultSkin.mainRes,
                  tableData->WeaponRes);
}

const std::string& BaseWeapon::ResOtherName() const {
  return FirstSet(skinEffectData ? &skinEffectData->otherRes : nullptr, defaultSkin.otherRes,
                  tableData->WeaponResOther);
}

const StringList* BaseWeapon::OtherResDatas() const {
  // The same order as in ResOtherName, so the list comes from the skin that gave the name; null
  // means that the name is the table's.
  for (const WeaponEffectSkin* skin : {skinEffectData, &defaultSkin})
    if (skin && !skin->otherRes.empty()) return &skin->EffectRes;
  return nullptr;
}

void BaseWeapon::PlayEffectHere(std::string_view res) const { PlayEffect(res, {.at = Position()}); }

size_t BaseWeapon::EntitiesOut() const {
  // The list is a ring with entities_ as its fixed end, so an empty one points back to itself.
  // Counting walks it all.
  size_t count = 0;
  for (const engine::Link* node = entities_.next; node != &entities_; node = node->next) ++count;
  return count;
}

bool BaseWeapon::OwnerFell() const { return HeroOwned() && owner()->IsDead && !DeadCanUse; }

void BaseWeapon::OwnerDied() {
  // Takes the front until none is left instead of iterating, so nothing that Finish does to the
  // list can upset the loop. The node leaves first, which moves the loop on by itself.
  while (!entities_.Alone()) {
    auto* node = static_cast<BaseWeaponEntity::Node*>(entities_.next);
    node->Leave();
    node->entity->Finish();
  }
}

// ---- Sounds and animations

void BaseWeapon::PlayHitSound() const {
  if (tableData && tableData->HitSound > 0) Utils::Sound::PlaySound(tableData->HitSound);
}

void BaseWeapon::PlayEmitSound() const {
  if (tableData && tableData->BeginSoundTimes) Utils::Sound::PlaySound(tableData->SkillBeginSound);
}

void BaseWeapon::PlayContinueSound() {
  // The handle shows that the sound is already on, so repeated calls start no second one until
  // StopContinueSound clears it.
  if (!ContinueSound && tableData->SkillContinueSound > 0)
    ContinueSound = Utils::Sound::PlaySound(tableData->SkillContinueSound, true);
}

void BaseWeapon::StopContinueSound() {
  if (ContinueSound) Utils::Sound::StopSound(ContinueSound);
  ContinueSound = {};
}

void BaseWeapon::PlayAnimation(const std::string& name, bool force) const {
  if (!name.empty() && owner()) owner()->PlayUseAnimation(name, force);
}

void BaseWeapon::ResetAnimation() const { PlayAnimation("yidong", false); }
