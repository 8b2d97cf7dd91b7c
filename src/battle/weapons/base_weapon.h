#pragma once
// Base of every weapon and active skill in a battle. A weapon is a component on an object of its own below
// its owner. It holds a row of the Weapon table, the numbers of its level and the modifiers that cards add,
// counts its cooldown and launches when an enemy is in range.
//
// New kinds derive from HeroWeapon<Data> or EnemySkill<Data>; docs/battle.md shows how. The sources are
// base_weapon.cpp (set-up), base_weapon_cycle.cpp (firing, targets) and base_weapon_numbers.cpp (formulas).
#include <array>
#include <optional>

#include "battle/core/battle_entity_pool.h"
#include "battle/core/lasting.h"
#include "battle/weapons/direction_instruct.h"
#include "battle/weapons/weapon_data.h"
#include "framework/objects/component_base.h"
#include "framework/sound/logic_sound.h"
#include "tables/weapon_tables.h"
#include "util/table.h"

class ActorBase;
class BaseWeaponEntity;
class IAtkable;
struct DRRoleSkin;
namespace engine {
class Line;
}

class BaseWeapon : public GameComponent, public Lasting {
 public:
  // ---- Set in the template
  WeaponActorType weaponActor = WeaponActorType::Hero;
  float AttackAnimAhead = 0;  // seconds from the start of an attack to the launch
  BaseWeaponAttrForUIData AttrInUIShow;
  WeaponEffectSkin defaultSkin;
  std::vector<WeaponEffectSkin> effectSkins;
  Ref<DirectionInstruct> direction;  // the aiming indicator, if it has one
  bool IgnoreInterceptBallistic = false;

  // ---- Identity and state
  Row<DRWeapon> tableData;
  Row<DRRoleSkin> curSkin;
  WeaponGroupType groupType = WeaponGroupType::None;
  CooldownCallback CoolDownCallback;
  bool isEquip = false;
  bool mainWeapon = false;         // reports its cooldown to the hero's bar
  bool isTriggerWeapon = false;    // fired on demand, through CustomEmitter
  bool isWeaponTriggered = false;  // at least once
  bool DeadCanUse = false;         // fired by its owner's death
  bool tmpWeapon = false;
  bool stopEmitter = false;  // freezes the firing cycle
  bool Disable = false;      // developer switch
  Vec2 SkillDirection;       // it always fires this way; zero: at its target

  // ---- The numbers of the level. Read them through the functions further down, which add the modifiers.
  float weaponDmgParam = 0;  // factor on the owner's attack
  float UseTime = 0;
  float _cooldown = 2, _duration = 1, _range = 1, _speed = 1, _triggerRange = 1, _distance = 15;
  int32_t _amount = 1, _passthrough = 0;
  float _knockBack = 0;
  int32_t _buffID = 0;  // every hit of the weapon adds this buff
  float _explodeRange = 0, _explodeDmgParam = 0, _explodeDmgFactor = 1;

  // ---- What cards, gems and special effects change
  float dmgParam = 0;  // added to a damage factor of 1
  float damageModify = 1, speedModify = 1;
  float Effect_rangeModify = 1, Effect_rangeAbsolute = 0;
  float RangeRateModify = 1, DurationRateModify = 1;  // weights of the owner's passive additions
  float cooldownModify = 0;                           // seconds off the cooldown
  float cooldownModifyRate = 0;                       // percent off the cooldown
  float tempCooldownRate = 0;                         // share off the cooldown, until the next launch
  float Effect_TriggerRange = 0, TriggerRangeRate = 0;
  int32_t EffectAmount = 0, EffectpassthroughAmout = 0;
  float EffectDestoryDistance = 0;
  float effectExistTime = 0, effectExistTimeRate = 0;
  float eff_explosionRangeAbs = 0, eff_explodeRange = 0;
  float EffectLifeRecovery = 0;    // share of the owner's hit points that LifeRecovery() heals
  float effectAtkNormalDmgUp = 0;  // bonus against ordinary enemies
  float beatBackPower = 1;
  float eff_CritHpRate = 0, eff_SuperCritHpRate = 0;  // below this share of hit points every hit is critical
  float GM_SizeRate = 1;
  bool realTimeDmg = true;      // damage() follows the owner's attack
  bool PassiveAddition = true;  // the owner's attributes apply
  std::array<bool, 5> SpecialEffects{};

  // ---- Statistics
  uint64_t TotalDamage = 0;
  float TotalCD = 0;  // the cooldowns of all its launches
  bool addHpTag = false;
  bool doubleExp = false;  // its kills drop twice the experience

  // ---- Set-up and levels (counted from 0)
  // Binds the row and loads level 0. A weapon that is given a callback becomes the main weapon.
  void SetTableData(Row<DRWeapon> table, CooldownCallback callback = {});
  void SetLevel(int32_t level);
  void SetPassiveLevel(int32_t level);        // one level at a time, upwards only
  virtual void InitData(int32_t /*slot*/) {}  // a passive weapon learns its place among the others
  virtual bool Levelup();                     // false at the top level
  virtual int32_t MaxLevel() const { return 5; }
  bool LevMax() const { return _level >= MaxLevel() - 1; }
  // False when the data has one number for this level and all above it: another level would change nothing.
  bool GainsByLevel() const { return _level + 1 < data_levels_; }
  int32_t Level() const { return _level; }
  void SetTriggerWeapon() { isTriggerWeapon = true; }
  void UnEquip();
  void UpdateGMData(int32_t index);     // applies the developer's overrides for a weapon slot
  virtual void WeaponDestoryEvent() {}  // its weapon set is about to destroy it
  virtual void WeaponKillTarget(ActorBase& /*victim*/) {}
  // False: a card of this type would change nothing now, so it is not offered.
  virtual bool CardHelps(int32_t /*type*/) const { return true; }

  // ---- Identity
  // Only enemies' skills are told apart by it.
  virtual WeaponType GetWeaponType() const { return WeaponType::Invalid; }
  int32_t ID() const { return tableData ? tableData->Id : 0; }
  ActorBase* owner() const;  // null while there is none
  virtual ActorBase* UseActor() const { return owner(); }
  std::string OwnerName() const;
  Vec2 Position() const { return object().Position(); }
  bool BulletWeapon() const { return GetWeaponType() == WeaponType::EnemyBallistic; }
  const IntList& DamageType() const { return tableData->WeaponAttribute; }
  WeaponAttributeType Element() const;  // the first damage type
  bool HasDamageType(WeaponAttributeType type) const;
  int32_t AttackType() const { return tableData->AttackType; }  // the move layer it can hit
  // Projectile templates: the skin's, else the default skin's, else the row's.
  const std::string& ResName() const;
  const std::string& ResOtherName() const;

  // ---- Numbers with all modifiers
  int32_t damage() const;
  int32_t origin_damage() const;  // without cards and passive additions
  int32_t ExplodeDmg() const;
  // The damage of a side effect, rounded up.
  int32_t Part(float factor, float bonus = 0) const;      // factor × origin_damage() × (1 + bonus)
  int32_t OfAttack(float factor, float bonus = 0) const;  // factor × the owner's attack × (1 + bonus)
  int32_t Share(float factor) const;                      // factor × damage()
  float ExplodeRange() const { return eff_explosionRangeAbs + _explodeRange * (eff_explodeRange + 1); }
  float range() const;
  float speed() const;
  float duration() const;
  float cooldown() const;
  float RealCoolDown() const { return cooldown() + UseTime; }
  float triggerRange() const { return Effect_TriggerRange + _triggerRange * (TriggerRangeRate + 1); }
  float Distance() const { return _distance + EffectDestoryDistance; }
  int32_t Passthrough() const { return _passthrough + EffectpassthroughAmout; }
  virtual int32_t Amount() const { return _amount + EffectAmount; }
  float KnockBack() const;
  float DeadKnockback() const { return tableData ? tableData->DeadKnockback : 0; }
  // The numbers of a projectile that is made for a given asset.
  virtual int32_t GetCustomDamage(const BaseWeaponScriptableData&) const { return damage(); }
  virtual float GetCustomRange(const BaseWeaponScriptableData&) const { return range(); }
  virtual float GetCustomSpeed(const BaseWeaponScriptableData&) const { return speed(); }
  virtual float useDurationTime() const { return 0; }
  float GetGemSkillEffectValue(int32_t skillType) const;  // summed over the run's gems; 0 without one

  void RecordDamage(int32_t add) { TotalDamage += uint64_t(std::max(add, 0)); }
  void InheritNormalDamage(uint64_t normalDmg) { TotalDamage += normalDmg; }
  void RefreshSpecialEffects();  // takes over what the owner's equipment has unlocked
  bool UnLockSpecialEffect(size_t index);
  void GrantSpecialEffect(int32_t number);  // from 1
  void RuinsAddAllHeroDmgUp();              // takes over what the ruins' capsules add, once

  // ---- Cooldown and firing
  float GetCurCooldown() const { return _curCooldown; }
  void SetCurCooldown(float elapsed);
  void SetCoolDown(float value) { cooldownModifyRate -= 100 * value; }  // -0.1: a tenth shorter
  // A weapon at rest is ready after so many seconds. One that is attacking finishes first.
  void ReadyIn(float seconds);
  void StartCooldown();  // ready in half a second
  virtual bool IsAttacking() const;
  virtual bool CanLaunch();  // an enemy is in range
  bool CanEmitter() const;   // it is active and its owner is there to fire it
  virtual bool IsTimeStop() const;
  void Launch();                                  // sound, statistics, Emitter()
  static std::vector<BaseWeapon*> HeroWeapons();  // each hero's own
  int32_t Launches() const { return launches_; }
  // Fires on demand. A trigger weapon refuses until its cooldown has passed.
  void CustomEmitter(bool deadUse = false, std::function<void()> shootComplete = {});
  // The enemy weapon set's turn: counts the cooldown and returns true when the skill is due.
  bool UpdateEnemyUseTime();

  // ---- Targets. A damage above 0 is reserved on the target, so that other weapons pass over the doomed.
  IAtkable* NearestEnemy(int32_t reserve) const;                // to the wall; may be null
  IAtkable* RandomEnemy(int32_t reserve) const;                 // may be null
  static Vec2 GetRandomPos();                                   // a place in view
  static float GetEmitterAngle(float totalAngle, float count);  // between two lines of a fan
  Vec2 Dir() const;                                             // of the aiming indicator
  bool FixedDir() const { return SkillDirection != Vec2(); }
  uint32_t TargetMask() const;  // the physics layer of the other side
  void RenderRangeLine(bool show);

  // ---- What it puts on the field
  // Takes an entity from the pool. When it arrives it is placed, shown and handed to `init(T&)`. If its hero
  // has fallen by then, or there is no such template, `refused()` is called instead: whatever waits for the
  // entity must go on without it. `at` is a point, or a function that is asked on arrival.
  template <class T, class Place, class Init, class Refused>
  void Emit(std::string_view res, Place at, Init init, EntityType type, Refused refused);
  template <class T, class Place, class Init>
  void Emit(std::string_view res, Place at, Init init, EntityType type = EntityType::Weapon) {
    Emit<T>(res, std::move(at), std::move(init), type, [] {});
  }
  size_t EntitiesOut() const;  // that it has set up and that are still on the field
  void PlayEffectHere(std::string_view res) const;
  void PlayHitSound() const;
  void PlayEmitSound() const;
  void PlayContinueSound();
  void StopContinueSound();
  void PlayAnimation(const std::string& name, bool force) const;  // the owner's
  void ResetAnimation() const;

  // ---- Unused: nothing in the game calls these
  float origen_cooldown() const { return _cooldown; }                          // of the level alone
  float HeroAnimCoolDown() const { return RealCoolDown() + AttackAnimAhead; }  // until the next shot leaves
  const StringList* OtherResDatas() const;                                     // may be null
  // By a row of the Target table. 0 stands for the weapon's own row and its own damage.
  std::vector<IAtkable*> GetSearchTargetEnemys(int32_t targetID, int32_t dmg) const;
  Vec2 GetSearchTargetEnemyPos(int32_t targetID, int32_t dmg) const;

 protected:
  // Loads the numbers of the current level: at set-up and after every change of level.
  virtual void GetData() = 0;
  void InitBaseData(const BaseWeaponScriptableData* data);
  virtual void ProcessUnEquip() { StopContinueSound(); }
  // They run again at every refresh, so they set values and never add.
  virtual void SpecialEffect1() {}
  virtual void SpecialEffect2() {}
  virtual void SpecialEffect3() {}
  virtual void SpecialEffect4() {}
  virtual void SpecialEffect5() {}

  // One frame, in this order.
  virtual void UpdateAlways() {}
  virtual bool MainWeapon() const { return true; }  // false: none of the following runs
  virtual void Loop() {}                            // while the owner lives and the battle runs
  virtual void UpdateWeapon();                      // the firing cycle; it stands still in a time stop
  virtual void CustomUpdate() {}
  virtual void RunFrame();  // calls the last two

  virtual void PlayAttackAnim() {}  // an attack of the base cycle begins
  virtual void Emitter() {}         // the launch itself
  // Waits for so many seconds in which the weapon may act: a time stop holds it up. Even 0 takes a frame.
  Task<> OwnTime(float seconds);
  void UpdateCurCooldown(CurCooldownType type, float seconds = 0);  // 0: this frame's
  void ReportCooldown(float full) const;
  void AttackFinished();   // for cycles of their own: applies a ReadyIn() that came during the attack
  bool HeroOwned() const;  // by a hero or one of his allies
  bool OwnerStunned() const;
  virtual void OwnerDied();  // its hero has fallen, and what it has on the field ends with him

  void CpnDisable() override { StopContinueSound(); }

  int32_t _level = 0;
  mutable int32_t _damage = 100;
  float _curCooldown = 0;  // seconds counted so far
  bool isWeaponPlayAtkAni = true;

 private:
  friend class BaseWeaponEntity;
  static constexpr double kNever = std::numeric_limits<double>::max();

  void Update() override;
  ActorBase* FindOwner() const;
  void ChooseSkin();
  void InitOnce(const BaseWeaponScriptableData& data);
  void LoadSaveWeaponData();
  bool AcceptsLevel() const;
  void CheckRuinsBuff();
  bool OwnerFell() const;  // its hero is dead, and his death is not what fired it
  Task<> PlaySkillAction(std::function<void()> shootComplete);

  mutable Ref<ActorBase> _owner;
  const WeaponEffectSkin* skinEffectData = nullptr;
  bool isInitEffect = false, IsAddRuinsHeroDmgUp = false;
  // The base cycle has a clock of its own, which runs on in a time stop but not while its hero is stunned.
  double clock_ = 0;
  double next_atk_anim_time = 0, next_launch_time = 0, reset_cooldown_time = 0;
  float atk_anim_duration = 0;
  std::optional<float> ready_in_;
  int32_t launches_ = 0;
  int32_t data_levels_ = 1;
  SoundHandle ContinueSound;
  Ref<engine::Line> attack_range_line;
  engine::Link entities_;  // list of its live entities
  DESCRIBE(weaponActor, AttackAnimAhead, AttrInUIShow, defaultSkin, effectSkins, direction,
           IgnoreInterceptBallistic, realTimeDmg, beatBackPower, _buffID)
  LASTS(TotalDamage, TotalCD)
};

template <class T, class Place, class Init, class Refused>
void BaseWeapon::Emit(std::string_view res, Place at, Init init, EntityType type, Refused refused) {
  const auto arrived = [this, at, init, refused](T& entity) {
    if (OwnerFell()) {
      BattleEntityPool::Release(entity);
      return refused();
    }
    if constexpr (std::is_invocable_v<Place>)
      entity.object().SetPosition(at());
    else
      entity.object().SetPosition(at);
    entity.SetVisible(true);
    init(entity);
  };
  BattleEntityPool::Get<T>(res, type, *this, arrived, refused);
}
