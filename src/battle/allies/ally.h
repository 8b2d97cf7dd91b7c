#pragma once
// Base of pets and war machines: actors on the player's side that carry a weapon, never hit critically, and
// may explode when they die.
#include "battle/actors/actor_base.h"
#include "battle/weapons/weapon_types.h"

class Slider2D;
class SpineAnimation;

ENUM(PetAI, Normal, Follow, FollowPath);  // wanders · keeps beside the hero · trails his path

class Ally : public ActorBase {
 public:
  // ---- Set in the template
  PetAI ai = PetAI::Normal;
  Ref<SpineAnimation> PetAnimtion;
  Ref<Slider2D> ActionBar;    // its weapon's cooldown; optional
  float speedModify = 1;      // factor on the speed of wandering
  Vec2 MoveRange{3, 1};       // the ring in which it wanders: outer and inner radius
  Vec2 ThinkTimeRange{1, 3};  // seconds between two choices of a goal

  // ---- Set by pet effects
  float deadExplosion = 0;  // share of its attack
  float deadExplosionRange = 0;
  std::string deadExplosionRes;
  void InheritHeroAtk(float share);
  void InheritHeroHp(float share);

  bool IsHero() const override { return true; }
  int32_t Atk() const override { return _atk; }
  float KnockBackRate() const override { return 0; }
  int32_t CritProb() const override { return 0; }
  int32_t SuperCritProb() const override { return 0; }
  int32_t SeckillProb() const override { return 0; }
  float CritValuePlus() const override { return 0; }
  float ApFinalPercent() const override { return 0; }
  float ApFinalPercent_BossElite() const override { return 0; }

  int32_t TakeDamage(ActorBase& atker, int32_t dmg, BaseWeapon* weapon, PopTextType type) override;
  int32_t TakeDamage(ActorBase& atker, int32_t dmg, const HurtAttriData& data, BaseWeapon* weapon) override;
  void Hurt(int32_t dmg) override;
  void OnDead(KillType killtype, BaseWeapon* weapon) override;
  DESCRIBE_MORE(ActorBase, ai, PetAnimtion, ActionBar, speedModify, MoveRange, ThinkTimeRange)

 protected:
  CooldownCallback ActionBarCallback();
  void SetMaxHpKeepingShare(int64_t maximum);

  // Wandering: whenever TimeToThink() is true the kind picks a goal, and in every frame it walks.
  bool TimeToThink();
  void HeadFor(Vec2 goal);
  Vec2 RandomPlaceAround(Vec2 centre) const;
  void WalkToGoal(float stopDistance);

 private:
  bool RefusesHits() const;
  void AfterHit();
  void PlayHurtEffect();
  void DeadExplosionEvent();

  IntervalTime HurtEffectTime{0.45f};
  double ThinkTime = 0;  // game time of the next choice
  Vec2 TargetPos, direction;
};
