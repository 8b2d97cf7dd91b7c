#pragma once
// An entity that hurts what its collider touches. A contact is filtered by side, move layer and a cap for
// each frame; after the hit the entity ends, counts a pass-through or flies on.
#include "battle/projectiles/base_weapon_entity.h"

// How many hits use a projectile up.
struct Pierce {
  enum Kind { kAll, kCount, kWeapon, kTemplate } kind = kWeapon;
  int32_t count = 0;

  static constexpr Pierce All() { return {kAll}; }                        // none does
  static constexpr Pierce Once() { return {kCount, 0}; }                  // the first, even on a doomed enemy
  static constexpr Pierce Count(int32_t hits) { return {kCount, hits}; }  // Once() below 1
  static constexpr Pierce Through(int32_t enemies) { return Count(enemies < 1 ? 0 : enemies + 1); }
  static constexpr Pierce Weapon() { return {kWeapon}; }      // Through(the weapon's Passthrough)
  static constexpr Pierce Template() { return {kTemplate}; }  // as the template has it
};

class DamageCollision : public BaseWeaponEntity {
 public:
  bool HitDestory = false;     // its first hit ends it
  bool usePassthough = false;  // it ends when `passthrough` is used up
  int32_t passthrough = 0;     // hits left
  bool StayDamage = false;     // it hurts while a contact lasts instead of when it begins
  float StayDamageInterval = 0.25f;
  bool CaleCollision = true;  // contacts count
  bool FrameAttckCountLimit = true;
  int32_t FrameAttackMax = 1;  // new contacts that count in one frame

  void Ignore(IAtkable* victim);  // it never hits this one; null is allowed
  void SubTriggerEvent(engine::Collider& other) override { ProcessTriggerEnter(other); }
  void SubTriggerStayEvent(engine::Collider& other) override { OnTriggerStay(other); }
  void OnInitPool() override;

 protected:
  void SetPierce(Pierce pierce);                                       // after Begin()
  bool FirstHit() const { return passthrough == origin_passthrough; }  // none has been counted yet
  // A contact that has passed the filters. It runs before the hit is counted.
  virtual void HitEvent(IAtkable& victim) { DamageEvent(victim); }
  virtual void ProcessActor(IAtkable& /*victim*/) {}     // after a trigger's HitEvent
  virtual void ProcessTriggerAll(engine::Collider&) {}   // every trigger contact, before any filter
  virtual void CustomTriggerEnter(engine::Collider&) {}  // every one with the tag of the side it hits
  virtual void ProcessTriggerEnter(engine::Collider& other);
  void ProcessPassthrough(IAtkable& victim);
  // Unused. True for a victim that stands where an earlier one of this life stood.
  bool IsCoincideEnemysDmg(const IAtkable& victim);
  // For entities that move less often than they are drawn: shows it so far ahead of its true position.
  // Glide({}) puts it back.
  void Glide(Vec2 lead);
  void OnCreate() override;

 private:
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerStay(engine::Collider& other) override;
  void OnCollisionEnter(engine::Collider& other) override;
  bool OnOtherSide(const engine::Collider& other) const;
  bool Ignores(const IAtkable& victim) const;
  bool Reaches(IAtkable& victim) const;
  bool WithinFrameCap();
  bool EnemyInterceptBallistic(IAtkable& victim);
  void AfterContact(IAtkable& victim, bool ends_on_hit);

  int32_t origin_passthrough = 0, template_passthrough_ = 0;
  int32_t FrameAttackCount = 0;
  int64_t AttackFrame = 0;
  Vec2 lead_;
  std::vector<LifeRef<IAtkable>> IgnoreTargets;
  std::vector<Vec2> CoincideEnemys;
  DESCRIBE_MORE(BaseWeaponEntity, HitDestory, usePassthough, passthrough, StayDamage, StayDamageInterval,
                CaleCollision, FrameAttckCountLimit, FrameAttackMax)
};

// The plain contact entity. On the hero's side it stops enemy projectiles that are not strong.
class DefDamageCollision : public DamageCollision {
  DESCRIBE_MORE(DamageCollision)
};
