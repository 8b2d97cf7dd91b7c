#pragma once
// Whatever weapons can aim at and hit: actors and breakable drops. What target queries read in their inner
// loops are plain fields, which the implementing class keeps current.
#include "battle/core/battle_types.h"
#include "engine/async/tween.h"
#include "framework/base.h"
#include "framework/enumerations/battle.h"

class ActorBase;
class BaseWeapon;
class Enemy;

class IAtkable {
 public:
  Vec2 ActorPosCache;    // its position as of its last update
  float Radius = 0;      // of its body
  int64_t ExpectHp = 0;  // hit points left once the shots on their way have landed
  int32_t moveLayer = Const::TableDefine::MoveLayer::Floor;
  int32_t ActorId = 0;  // unique within the battle, new in each life
  bool IsDead = false;

  bool Alive() const { return !IsDead; }
  int32_t GetMoveLayer() const { return moveLayer; }
  int32_t GetId() const { return ActorId; }

  // Both return the damage dealt. The weapon may be null.
  virtual int32_t TakeDamage(ActorBase& atker, int32_t dmg, BaseWeapon* weapon, PopTextType type) = 0;
  virtual int32_t TakeDamage(ActorBase& atker, int32_t dmg, const HurtAttriData& data,
                             BaseWeapon* weapon) = 0;
  virtual void AddBuffCustom(ActorBase* /*atker*/, int32_t /*buffID*/) {}
  virtual void AddBuffCustom(int32_t /*buffID*/, BaseWeapon* /*weapon*/) {}
  // Throttles area damage: true at most once per interval.
  virtual bool CheckDamageTime(float /*interval*/) { return true; }
  virtual void AddTweener(engine::TweenHandle /*tween*/) {}  // killed when its life ends

  virtual Object& GetTF() = 0;
  virtual ActorType GetType() const = 0;
  virtual int64_t GetHp() const = 0;
  virtual engine::Collider* GetCollider2D() = 0;
  virtual bool Bulletproof() const { return false; }    // stops projectiles
  virtual bool CannotSearech() const { return false; }  // searches skip it unless it attacks

  // Cheaper than a dynamic_cast.
  virtual ActorBase* AsActor() { return nullptr; }
  virtual Enemy* AsEnemy() { return nullptr; }

 protected:
  ~IAtkable() = default;
};
