#pragma once
// A companion that keeps near the controlled hero and works for him with one weapon. Enemies and traps can
// knock it out; it then lies there until its rescue clock has run, faster while the hero is near. No level
// brings a pet yet: Pet::Create() does. The sources are pet.cpp and pet_movement.cpp.
#include <deque>

#include "battle/allies/ally.h"
#include "battle/allies/pet_effect_data.h"

class Hero;
class PetModel;
class PetWeaponControler;
struct DRPet;
struct SaveFightData;

ENUM(PetMoveType, Walk, Fly);

class Pet : public Ally {
 public:
  // ---- Set in the template
  Ref<PetWeaponControler> weaponControl;
  Ref<Slider2D> HpBar, RescueBar;  // both optional
  PetMoveType moveType = PetMoveType::Walk;
  std::string ResurrectionAreaRes = "PetResurrectionArea";
  std::string ResurrectionSpdUpEffRes = "Pet_ResurrectionEft";
  // Following.
  Vec2 offsetOrigin{0.6f, 0.3f};  // from the hero; mirrored for a function pet
  float FollowSped = 1;
  float FollowTargetSped = 1;  // towards the target of its skill
  float FollowFar = 3;         // beyond this distance it hurries
  // Trailing.
  float FollowPathRecordGap = 0.5f;
  int32_t StopCount = 2;      // it stands while no more points of the path are left
  int32_t StartRunCount = 5;  // and runs with more than these
  float RunSpeedRate = 1.5f;
  float SpeedLerpRant = 0.6f;  // share of the wanted change of velocity that a frame makes
  float PathStuckTime = 8;     // seconds without progress after which it jumps to the hero

  // ---- Set by its effects
  float atkAddHp = 0;                // share of its hit points that each of its hits heals
  float reduceResurrectionTime = 0;  // share
  float autoResurrectionTime = 0;    // added to the rate of the rescue while the hero is near
  float resurrectionAddHeroHp = 0;   // share of its hit points that its revival gives the hero
  float HeroPickGoldValUp = 0;       // extra share of all gold

  Row<DRPet> PetTable;
  bool TryPet = false;

  // Loads the pet of a model and makes it the battle's. Null without a pet, a template or a hero.
  static Task<Ref<Pet>> Create(PetModel model);
  void SetOnwer(Hero& hero, const PetModel& model);
  void SetOnwer(Hero& hero, int32_t petID, float seconds);  // on trial; it leaves after the time, if above 0
  void SetSaveData(const SaveFightData& data);
  void KillSelf() { Hurt(INT32_MAX); }
  float RescueTime() const;

  void AddEffect(int32_t id);
  PetEffectData* GetSingleDataByCondition(PetEffectConfition condition);  // may be null
  void UpdatePassiveData(PassiveType type, float value);
  void UnLockWeaponSpecialEff(const std::vector<bool>& gear);  // of its own weapon; never turns one off
  void SetInitWeaponLevel(int32_t weaponID, int32_t level);    // the highest counts

  // In the mode Follow it flies to the most important enemy and calls back there, or at once with null.
  void SetAttackTarget(std::function<void(Object*)> reached) override;
  void AttackOver() override;

  float Speed() const override;
  float ApReducePercent() const override;
  float GetAddtionData(PassiveType type, int32_t weaponID = 0, float modify = 1) const override;
  float GetAdditionRatioAdd(float value, PassiveType type, int32_t weaponID = 0,
                            float modify = 1) const override;
  float GetAdditionRatio(float value, PassiveType type, int32_t weaponID = 0,
                         float modify = 1) const override;
  const std::vector<bool>* GetWeaponSpecialEff(int32_t weaponID) const override;
  void HappenHit(ActorBase& target) override;
  void UpdateHeadBar() override;
  void OnDead(KillType killtype, BaseWeapon* weapon) override;
  void CustomUpdate(float elapsed) override;
  void Update1S(float elapsed) override;
  void AnimationUpdate() override;
  DESCRIBE_MORE(Ally, weaponControl, HpBar, RescueBar, moveType, ResurrectionAreaRes, ResurrectionSpdUpEffRes,
                offsetOrigin, FollowSped, FollowTargetSped, FollowFar, FollowPathRecordGap, StopCount,
                StartRunCount, RunSpeedRate, SpeedLerpRant, PathStuckTime)

 private:
  enum class PetAction { Idle, Move, Dead };

  void OnCollisionStay(engine::Collider& other) override;
  void OnTriggerStay(engine::Collider& other) override { OnCollisionStay(other); }
  Task<> DeleyDestory(float seconds);
  void HeroLvUp();
  void PlayPetAnimtaion(PetAction action);
  bool IsFuncPet() const;

  void UpdateRescue(float elapsed);
  void ShowRescueBar(bool show);
  void ShowRescueCircle(const std::string& res, LifeRef<Effect> Pet::* slot);
  void ShowSpeedUp(bool show);
  void Resurrection();

  void Move(float elapsed);
  void Follow(float elapsed);
  void Chase(float elapsed);
  void Trail();
  void ResetPetPos();
  Vec2 HeroPosition() const { return followActor->WPosition(); }

  std::vector<PetEffectData> petEffects;  // those that wait for a condition
  PassiveAdditions PassiveAdditionDatas;
  std::vector<bool> weaponSpecialEffs_;
  IntMap weaponInitLevelDatas;
  std::optional<PetAction> CurPetAction;

  float curRescueTime = 0;
  Ref<Object> DeadObjTag;  // the battle screen points an arrow at it
  LifeRef<Effect> RescureAreaEffect, RescureSpdUpEffect;
  bool isCreateSpdUpEffct = false;

  bool placed_ = false;  // it has taken its place beside the hero
  LifeRef<IAtkable> atkTarget;
  std::function<void(Object*)> reachTargetEvent;
  std::deque<Vec2> PosList;   // the hero's path, oldest point first
  double removePathTime = 0;  // game time at which it last reached a point
};
