#pragma once
// Base of the skills of enemies. The enemy's weapon set fires a skill when its cooldown is over and the wall
// or a summon is in range; the skill plays the owner's animation, holds him in place and calls Shoot().
//
//   class EnemyBombWeapon : public EnemySkill<EnemyBombData> { void Shoot(float skillTime) override; ... };
#include "battle/enemy_skills/enemy_weapon_data.h"
#include "battle/weapons/base_weapon.h"

class CircleWarning;
class Enemy;
class Hits;
struct DRGuildBossEffect;

// The lines of a fan around a direction, and the timing of its shots.
struct FanPattern {
  // With a LineInterval the lines start one after another; otherwise all fire together, Interval apart.
  FanPattern(const EnemyFanData& data, Vec2 aim);
  Vec2 Line(int32_t index) const;  // its direction, of unit length

  Vec2 first;      // direction of line 0
  float step = 0;  // degrees to the next line, clockwise
  float lines = 0, shots = 0;
  bool lineByLine = false;  // each line fires its shots by itself; otherwise all lines fire volleys
  std::optional<float> lineWait, shotWait;  // seconds; a wait of 0 still lasts a frame
};

class EnemyBaseWeapon : public BaseWeapon {
 public:
  bool IsSkillRangeEnter = false;  // the result of the last CanLaunch()

  WeaponType GetWeaponType() const override { return WeaponType::Enemy; }
  bool CanLaunch() override;
  float useDurationTime() const override;
  bool IsTimeStop() const override;  // also while its owner is frozen or stunned
  Enemy* enemy() const;              // the owner; may be null
  void SyncDamage();                 // in a guild fight the damage follows the owner's attack
  std::optional<Vec2> Goal() const;  // the summon in reach, else the owner's target

  // What an enemy asks its defensive skills before it takes a hit or a buff.
  virtual bool IsCanMissAttack(const BaseWeapon&) { return false; }
  virtual bool IsCanMissBuff(int32_t /*buffId*/) { return false; }
  virtual bool IsCanImmunoNegativeBuff(int32_t /*buffId*/) { return false; }
  virtual bool IsCanOffsetDmgCount(const BaseWeapon&) { return false; }
  virtual bool IsCanInterceptBallistic() { return false; }
  virtual bool IsCanDiffuseDmg() { return false; }
  virtual void DiffuseDmgRangeEnemy(ActorBase* /*attacker*/, BaseWeapon& /*weapon*/) {}

  void WeaponDestoryEvent() final { Interrupt(); }
  // Fires a pattern, if there is one, through the owner's projectile skill.
  void FireFollowUp(const BallisticPattern& pattern, Vec2 from) const;

  // A circle that fills in `time` seconds and then goes.
  void LoadWarning(float radius, float time, Vec2 position);
  // A full circle that stays until the caller releases it.
  void LoadStaticWarning(float radius, Vec2 position, std::function<void(CircleWarning&)> callback);

 protected:
  // ---- What a kind overrides
  virtual void OnData() {}                     // once, when the asset is in place
  virtual void OnWrongData() {}                // instead, when the row names an asset of another class
  virtual void OnInterrupted() {}              // once, when the owner has died or the skill is destroyed
  virtual bool WantsToCast() { return true; }  // the gate of a launch: a chance, a flag
  virtual bool InReach() const;                // the wall or a summon is near enough for a launch
  // The action. Overrides call this one first: it ends the hold of a skill without duration.
  virtual void Shoot(float skillTime);
  // Gives the guild boss its buffs, whatever his skills are, and fills bossEffects for the kinds to read in
  // OnData().
  void GuildBossEffect();
  std::vector<const DRGuildBossEffect*> bossEffects;

  // ---- What a kind calls
  void ProcessEmitter(const EnemyWeaponData& data);  // animation and hold, then Shoot()
  void ReportUse() const;  // an Emitter() of its own and a defence that served call this
  // The weapon's fixed direction, else the one to its goal. None without either.
  std::optional<Vec2> AimFrom(Vec2 from) const;
  // Calls shot(direction) for every shot of a fan.
  Task<> FireFan(FanPattern fan, std::function<void(Vec2)> shot);
  // Patterns ask this after every wait and end when it is false.
  bool Active() const { return object().ActiveInTree(); }
  static bool Rolls(int32_t percent);
  bool ReachesWall() const;
  Hits Neighbours(int32_t count, float radius) const;  // other living enemies on the ground
  void ReportWrongData(std::string_view dataClass) const;

  // None of the following outlasts the owner, unless the skill is his dying act.
  void After(float seconds, std::function<void()> action);
  void CallAfter(float seconds, std::function<void()> action) = delete;  // would run on in a time stop
  // Shows the row's WeaponRes at the owner and acts at its hit event; without one it acts at once.
  void ActWithEffect(std::function<void()> action);
  void HoldOwner(bool hold);                   // he stands still; ends only a hold that this skill has begun
  void SlowOwner();                            // by the asset's SlowRatio
  void FreeOwner(bool endHold = true);         // ends that
  void Keep(ActorEntity& shown);               // a warning or an effect, until ReleaseKept()
  std::function<void(ActorEntity&)> Keeper();  // Keep() as a callback that may outlive the skill
  void ReleaseKept();

  virtual const EnemyWeaponData* BaseData() const = 0;  // null without an asset of the kind's class
  virtual void SetData(const engine::Prefab& asset) = 0;
  void GetData() final;
  void Emitter() override;
  void CustomUpdate() override;  // counts the cooldown of a trigger weapon
  void UpdateAlways() override;

 private:
  void Interrupt();
  Task<> RunAfter(float seconds, std::function<void()> action);
  Task<> HoldFor(float seconds);
  Task<> FireLine(FanPattern fan, Vec2 direction, std::function<void(Vec2)> shot);

  std::vector<LifeRef<ActorEntity>> kept_;
  bool interrupted_ = false;
  bool holds_ = false;  // its owner
  DESCRIBE_MORE(BaseWeapon)
  LASTS(_curCooldown, isWeaponTriggered)
};

// Adds the data asset: the one that the Weapon row names, else the one in the template.
template <class Data, class Base = EnemyBaseWeapon>
class EnemySkill : public Base {
 public:
  engine::Asset<Data> data;

  EnemySkill() { this->weaponActor = WeaponActorType::Enemy; }

 protected:
  const EnemyWeaponData* BaseData() const override { return data ? &*data : nullptr; }
  void SetData(const engine::Prefab& asset) override { data.root = asset.root; }
  DESCRIBE_MORE(Base, data)
};
