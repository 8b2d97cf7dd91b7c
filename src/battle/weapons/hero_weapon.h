#pragma once
// Base of the weapons on the player's side. It loads the numbers of each level, hands every chosen card to
// the kind exactly once, and runs volleys. A kind overrides OnPick() and Fire(), and little else:
//
//   class FireBirdWeapon : public HeroWeapon<VolleyData> { ... };
//
// Kinds that play the hero's own animations derive from CastWeapon<Data> instead (casting_weapon.h).
#include "battle/weapons/aim.h"
#include "battle/weapons/base_weapon.h"
#include "battle/weapons/hit_buffs.h"
#include "engine/assets/template.h"
#include "framework/skill_ids.h"

class SpineAnimation;
struct DRSkillValue;

// A card that was chosen, or a bonus that the run was given.
struct Pick {
  const DRSkillValue& row;
  bool byHand = false;  // the last one that the player took himself, perhaps in the fight before

  int32_t id() const;
  float operator[](int index) const;                              // Param1 to Param5
  int32_t n(int index) const { return int32_t((*this)[index]); }  // truncated
};

class HeroWeaponBase : public BaseWeapon {
 public:
  using Shown = BaseWeaponAttrForUIData;
  using Attr = BaseWeaponUIAttrType;

  float interval = 0.1f;   // seconds between two shots of a volley
  float _dmgInterval = 0;  // seconds between two hits of a beam or an area
  HitBuffs hitBuffs;       // its projectiles apply them
  Aim aim{*this};

  WeaponType GetWeaponType() const override { return WeaponType::HandSword; }
  bool Firing() const { return firing_ > 0; }  // a Fire() has not finished yet
  // The owner's figure; null if it has none.
  SpineAnimation* Figure() const;
  float AnimationLength(std::string_view name) const;  // half a second for one that the figure lacks

 protected:
  // ---- What a kind overrides
  // At every level: numbers from the kind's own asset. Those of VolleyData are read without it.
  virtual void OnLevel() {}
  // At every level, afterwards: panel numbers that replace the kind's base numbers.
  virtual void OnShown(const Shown&) {}
  // Once: gems, subscriptions, reserves. Whatever adds to a field, or sets one that cards raise, goes here.
  virtual void OnEquip() {}
  // Every skill of the run, whichever weapon it is meant for, and whether it comes before or after this one.
  virtual void OnPick(int32_t /*type*/, const Pick&) {}
  virtual Task<> Fire() { co_return; }  // one launch
  // The field that takes the ExplodeFactor of VolleyData.
  virtual float& ExplodeField() { return _explodeDmgFactor; }

  // ---- What a kind calls
  // Calls shot(i) while i < Amount() and waits `interval` after each. Both are read anew every time.
  Task<> Volley(std::function<void(int32_t)> shot);
  // Waits on the weapon's own frames, which stand still in a time stop and while the owner is dead.
  Task<> Frames(float seconds);
  Task<> Until(std::function<bool()> condition);
  // Calls `action` for the rest of the battle, on the same frames. `wait` is read anew every time.
  void Repeat(std::function<float()> wait, bool now, std::function<void()> action);
  // The attribute that a card of this weapon's own hundred raises; Undef for those of other weapons.
  Attr GrowsUp(int32_t type, const Pick& pick) const;
  float Gem(int32_t type) const { return GetGemSkillEffectValue(type); }

  // co_await NextFrame(): goes on in the next frame in which the weapon runs.
  struct FrameAwaiter {
    engine::Link& waiting;
    bool await_ready() const { return false; }
    template <class P>
    void await_suspend(std::coroutine_handle<P> handle) {
      if (handle.promise().Suspend()) handle.promise().turn.Join(waiting);
    }
    void await_resume() {}
  };
  FrameAwaiter NextFrame() { return {frame_waiters_}; }

  virtual const BaseWeaponScriptableData* BaseData() const = 0;  // null if the template has none
  void GetData() final;
  void Emitter() override { Spawn(RunFire()); }
  void RunFrame() final;

 private:
  void ReportSilentNumbers() const;
  void HearEarlierCards();
  void OnChooseSkill(int32_t skill_id, int32_t skill_type);
  Task<> RunFire();
  Task<> RunRepeat(std::function<float()> wait, bool now, std::function<void()> action);

  Ref<SpineAnimation> figure_;
  bool equipped_ = false;
  int32_t firing_ = 0;
  engine::Link frame_waiters_;
  DESCRIBE_MORE(BaseWeapon)
};

// Adds the data asset. `Base` lets a family put a class of its own between HeroWeaponBase and its kinds.
template <class Data, class Base = HeroWeaponBase>
class HeroWeapon : public Base {
 public:
  engine::Asset<Data> data;

 protected:
  const BaseWeaponScriptableData* BaseData() const override { return data ? &*data : nullptr; }
  DESCRIBE_MORE(Base, data)
};
