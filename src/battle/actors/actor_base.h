#pragma once
// Base of everything that fights: enemies, heroes, the wall, pets, war machines, summons. It holds hit
// points, attributes and buffs, moves by its body, and resolves hits. The sources are split like the sections
// below: actor_base.cpp, actor_damage.cpp, actor_buffs.cpp, actor_movement.cpp, actor_art.cpp. Warnings and
// area hits of enemy skills are in range_detect.h.
#include <functional>

#include "battle/actors/actor_sequence.h"
#include "battle/actors/atkable.h"
#include "battle/actors/attribute_store.h"
#include "battle/buffs/buff.h"
#include "battle/core/actor_entity.h"
#include "battle/core/lasting.h"
#include "battle/units/passive_additions.h"
#include "engine/render/skeleton.h"
#include "framework/enumerations/battle.h"
#include "framework/objects/interval_time.h"
#include "util/table.h"

namespace engine {
class Animator;
}  // namespace engine
class Effect;
class RangeDetect;
struct DRRoleSkin;
struct DRWarMachine;

class ActorBase : public ActorEntity, public IAtkable, public Lasting {
 public:
  using Origin = AttriOriginType::Type;

  static constexpr std::string_view AnimatorDeadParam = "Dead";
  static constexpr std::string_view AnimatorWalkState = "yidong";

  ActorBase();

  // ---- Identity and update cycle

  ActorType actorType = ActorType::Hero;
  std::string PlayerName;
  Row<DRRoleSkin> CurSkin;
  LifeRef<ActorBase> NearestEnemy;
  LifeRef<ActorBase> followActor;  // a pet follows its hero
  bool SkillUsing = false;

  Object& GetTF() override { return object(); }
  ActorType GetType() const override { return actorType; }
  int64_t GetHp() const override { return Hp; }
  engine::Collider* GetCollider2D() override { return actorCollider.Get(); }
  ActorBase* AsActor() override { return this; }
  Enemy* AsEnemy() override { return nullptr; }
  void AddTweener(engine::TweenHandle tween) override { AutoKillTweener(tween); }
  virtual bool IsHero() const { return false; }  // fights on the player's side
  bool IsCommonEnemy() const;                    // a normal or summoned one
  bool IsEliteOrBoss() const;
  bool IsGuildModelBoss() const;
  virtual const DRWarMachine* WarMachineRow() const { return nullptr; }  // null unless it is one

  void OnCreate() override;  // finds its body, collider and art; overrides call the base
  bool IsEnableUpdateEveryFrame() override { return true; }
  void OnUpdateEveryFrame(float elapsed) override;
  virtual void CustomUpdate(float /*elapsed*/) {}
  virtual void Update01S(float elapsed);  // drives the two slower steps
  virtual void Update05S(float elapsed);  // ticks the buffs
  virtual void Update1S(float /*elapsed*/) {}

  // ---- Attributes

  int64_t Hp = 99999;
  int64_t _maxHp = 99999;  // without buffs
  int32_t _atk = 1;        // without buffs
  int64_t ActorLossHp = 0;
  float FaceAtkUp = 0;       // extra share of damage for hits in the direction it faces
  float DoubleRecovery = 1;  // factor on healing
  float _knockBackRate = 0;  // extra share of knock-back of its weapons
  float bulletDmgRate = 1;   // factor on damage from enemy bullets
  float BulletDmgRate_EquipEff = 0;
  float BulletDmgRateReduce_EquipEff = 0;  // taken off the former by every bullet
  float EnemyBulletDmgUp = 0;              // extra share of damage of its own bullets
  AttributeStore AttributeData;

  void SetData(ActorAttribute type, Origin origin, float value);
  void UpdateData(ActorAttribute type, Origin origin, float value);  // adds
  float GetData(ActorAttribute type, Origin origin = Origin::All) const {
    return AttributeData.GetData(type, origin);
  }
  float GetBaseAttribute(ActorAttribute type) const { return GetData(type, Origin::Base); }

  int64_t MaxHp() const;
  virtual int32_t Atk() const;
  virtual int32_t CritProb() const;  // per mille, like the next two
  virtual int32_t SuperCritProb() const;
  virtual int32_t SeckillProb() const;
  virtual float CritValuePlus() const;
  virtual float ApReduce() const;
  virtual float ApReducePercent() const { return 0; }
  virtual float ApFinalPercent() const;
  virtual float ApFinalPercent_BossElite() const;
  virtual float BuffResist() const { return 1; }  // divides damage over time
  virtual float KnockBackRate() const { return _knockBackRate; }
  virtual float BulletDmgRate() const { return bulletDmgRate; }
  virtual float RoleCoefficient() const { return 1; }  // a hero's factor on hits that are not critical
  virtual bool GodKill() const { return false; }       // its hits kill common enemies at once
  virtual int32_t ActorKnifeType() const { return 1; }
  virtual float GetBuffData(ActorAttribute /*type*/) const { return 0; }
  virtual Object* AtkTarget() const { return nullptr; }

  double GetActorLossHpRate() const;
  // True once for every such share of the maximum that it has lost.
  bool IsAccordTargetLossHpRate(float rate);

  // What heroes, pets and war machines answer their weapons.
  virtual void PassiveLvUp(const IntList& /*weapons*/, PassiveType, float /*addition*/) {}
  virtual void UnLockEquipEff(int32_t /*equipEffId*/) {}
  virtual int32_t GetUnlockPassiveMaxLevel(int32_t /*weaponID*/) const { return 0; }
  virtual float GetAddtionData(PassiveType, int32_t /*weaponID*/, float /*modify*/) const { return 0; }
  virtual float GetAdditionRatioAdd(float, PassiveType, int32_t /*weaponID*/, float /*modify*/) const {
    return 0;
  }
  virtual float GetAdditionRatio(float value, PassiveType, int32_t /*weaponID*/, float /*modify*/) const {
    return value;
  }
  virtual const std::vector<bool>* GetWeaponSpecialEff(int32_t /*weaponID*/) const { return nullptr; }
  virtual void SetAttackTarget(std::function<void(Object*)> /*callBack*/) {}
  virtual void AttackOver() {}

  // ---- Damage, shield and death

  int32_t ShieldAmount = 0;  // whole hits that the shield still absorbs
  bool god = false;          // invincible; the kinds' TakeDamage honours it, not UnifyTakeDamage
  double GodTime = 0;        // game time at which that ends
  bool SkillGod = false;
  Event<> OnDeadEvent;  // raised by the hero only

  int32_t TakeDamage(ActorBase& atker, int32_t dmg, BaseWeapon* weapon, PopTextType type) override;
  int32_t TakeDamage(ActorBase& atker, int32_t dmg, const HurtAttriData& data, BaseWeapon* weapon) override;
  bool CheckDamageTime(float interval) override;
  // The pipeline of every hit: shield, bonuses, formula, number, buff, shake, knock-back.
  int32_t UnifyTakeDamage(ActorBase& atker, BaseWeapon* weapon, int32_t dmg, const HurtAttriData& data,
                          PopTextType type);
  struct Hit {
    int32_t damage;
    PopTextType type;
  };
  Hit CaleDamage(ActorBase& atker, int32_t dmg, PopTextType setType, const HurtAttriData& data);
  virtual void Hurt(int32_t dmg);  // without the formula
  void BombActor(int32_t dmg);     // without formula, shield and number
  void ChangeHpDataAndHeadBar(int32_t damage, PopTextType textType, BaseWeapon* atkWeapon);
  virtual void RecoveryHp(int32_t addHp);
  virtual int32_t BuffDamage(BuffData& data);
  virtual void BuffTreatment(BuffData& data);
  virtual void HpClear(BaseWeapon* weapon);  // the hit points have run out
  virtual void OnDead(KillType killtype, BaseWeapon* weapon);

  void SetTimeGod(float seconds);
  void SetShildValue(int32_t value, std::string_view EffectReName = "");  // adds charges
  bool CheckShild();                                                      // true: a charge absorbed the hit

  // Hooks of the pipeline.
  virtual void HurtAnimation() {}
  virtual void DeadAnimation() {}
  virtual void UpdateHeadBar() {}
  virtual void BulletHurtEvent() {}
  virtual void ShildDestory() {}  // a charge was used
  virtual void RecordGuildBossDmg(int64_t /*dmg*/) {}
  virtual void HappenHit(ActorBase& /*target*/) {}   // on the attacker
  virtual void HappenCrit(ActorBase& /*target*/) {}  // on the attacker
  // On the attacker: percent more damage for every `perHP` percent of hit points that the enemy has.
  virtual float HitDmgUpByHpValue(float& perHP) const { return perHP = 0; }
  // On the attacker: percent of a hit that an unhurt enemy takes in addition, if the count is above 0.
  virtual float AdditionalDamage(int32_t& additional) const { return float(additional = 0); }

  // ---- Buffs

  Buff buff{*this};

  BuffData* AddBuff(int32_t buffId, ActorBase* atker, BaseWeapon* atker_weapon);  // null when refused
  void AddBuff(const IntList& buffIds, ActorBase* atker);
  void AddBuffCustom(ActorBase* atker, int32_t buffID) override;
  void AddBuffCustom(int32_t buffID, BaseWeapon* weapon) override;
  void DeleteBuff(BuffData* data) { buff.DeleteBuffData(data); }
  void DeleteBuff(int32_t id) { buff.DeleteBuffData(id); }

  virtual bool CheckBuffAdd(int32_t /*buffID*/) { return true; }
  virtual void GetInspireBuff(const DRBuff& /*row*/) {}
  virtual void GetInvincibleState() {}                 // an invincibility buff has begun
  virtual void ChangeRigidbodyMass(float /*mass*/) {}  // -1 restores it
  // The hero lines up the effects of its resist buffs below itself.
  virtual void AddWeaponEntity(ActorEntity& /*entity*/) {}
  virtual void RemoveWeaponEntity(ActorEntity& /*entity*/) {}

  // ---- Movement

  Ref<engine::Body> rgdb2d;
  float MaxSpeed = 15;
  float _speed = 1;
  float ModifySpeed = 1;  // this and the next three are factors of Speed()
  float speedHold = 1;
  float tempChangeSpd = 1;
  float TempModifySpeed = 1;
  float Weight = 0;        // 0 to 1: the share of knock-back and drag that it resists
  float RepelTime = 0.2f;  // seconds that a knock-back lasts
  bool neverRetreat = false;
  bool Hold = false;        // ActorMove does not move it
  bool is_hitback = false;  // being knocked back or dragged
  bool Freezing = false;
  bool ManualModifyCollider = false;  // the collider was last switched by hand
  float Horizontal = 0;               // last move input
  float Vertical = 0;
  double lastMoveTime = 0;

  virtual float Speed() const;
  float ExternalitySpeed() const { return freezing_.factor * TempModifySpeed; }
  Vec2 HeadPos() const { return WPosition() + HeadTextOffset; }
  Vec2 CurFaceDir();  // the last direction in which it moved

  void ActorMove(Vec2 velocity);
  virtual void StopMove();
  void MovePosition(Vec2 pos);  // through the physics engine
  void SetPosition(Vec2 pos);   // at once
  void SetHold(bool hold);
  void UnifyRepel(Vec2 pos, float KnockBack, float BeatBackPower);
  void ActorRepel(float dis, Vec2 atkPos, bool ignoreWeight);  // away from a point
  void ActorRepel(Vec2 dirDis, float time);                    // by an offset
  void ActorDrag(Vec2 pos, float speed, float mTime);          // towards a point
  void UpdateFreezingCannon(float elapsed);
  void ResetFreezingCannonSpd() { freezing_ = {}; }
  void EnableCollider(bool enable, bool manual = false);
  bool GetColliderEnable() const { return actorCollider && actorCollider->Enabled(); }

  virtual void Moving(Vec2 /*velocity*/) {}
  virtual void MovingUpdate() {}  // after a move that was not zero

  // ---- Art: an animator, a sprite sequence or a skeleton

  Ref<engine::Animator> animator;  // found below when there is no sequence
  Ref<ActorSequence> actorSequence;
  Ref<engine::Skeleton> SpineAnim;
  Ref<Object> ArtScaleRoot;
  Ref<Object> AnimatorTransfrom;  // mirrored to face left or right
  float size = 1;                 // scale of the art
  bool faceRight = true;          // how the art is drawn
  bool faceDown = true;
  bool OrientationRight = true;
  float mountEffectSize = 1;  // scale of shield and buff effects
  Vec2 effectOffset;          // where buff effects sit
  Vec2 HeadTextOffset;
  Color fillcolor{255, 0, 0, 178};  // of the hit flash; the alpha is its strength
  Vec2 right, left, Up, Down;       // scales of the art for each facing

  virtual void AnimationUpdate();
  virtual void PlayHeroAttackAnim(std::function<void()> /*onComplate*/) {}
  void PlayUseAnimation(std::string_view name, bool force);                           // on the animator
  void PlaySeqAnimation(std::string_view name, std::function<void()> callBack = {});  // calls back at its end
  void ShowArtRoot(bool show);
  engine::SpriteRenderer* ArtSprite() const;  // may be null
  void HurtChangeFillColor();                 // starts the hit flash

  RangeDetect& SkillRangeDetect();  // added on first use

  // ---- Unused: nothing in the game calls these
  bool IsFreezing() const { return buff.IsFreezeBuff(); }
  void ExternalForce(bool force);  // somebody else moves it: held, without collider
  // The factor holds inside an area, and for minTime seconds after it has left the last one.
  void EnterFreezingArea(bool enter, float minTime, float spdUp);
  void TempChangeSpd(float spd, float time);
  bool HasParameters(std::string_view name) const;

  DESCRIBE_MORE(ActorEntity, actorSequence, SpineAnim, ArtScaleRoot, size, faceRight, faceDown,
                mountEffectSize, effectOffset, HeadTextOffset, fillcolor, MaxSpeed, RepelTime)
  LASTS(Hp, ActorLossHp, ShieldAmount)
  void Restored() override;

 protected:
  // For kinds that come from the pool: everything above that changes in a fight goes back to its default.
  void ResetLife();
  void Die(BaseWeapon* weapon);      // tells the weapon and the animator, then drops shield and buffs
  virtual void SetFill(Color fill);  // mixes a colour over its art
  void EndFlash();
  float WithBuff(ActorAttribute type) const;  // the store's total plus the buffs'
  void InitAnimatorInfo();                    // again after the art has been replaced

 private:
  struct FreezingSlow {
    float factor = 1;
    float secondsLeft = 0;
    int32_t areas = 0;
  };
  int32_t WithBuffTruncated(ActorAttribute type) const;
  int32_t WeaponBonuses(ActorBase& atker, BaseWeapon* weapon, int32_t dmg);
  int32_t TargetStateBonuses(ActorBase& atker, int32_t dmg);
  void AfterHit(ActorBase& atker, BaseWeapon& weapon, const HurtAttriData& data);
  void CheckRuinsModeBuff(ActorBase& atker, BaseWeapon* weapon);
  void RemoveShieldEffect();
  void Push(Vec2 velocity, float seconds);
  void UpdateMovementTimers(float elapsed);
  void UpdateFlashingwhiteing();

  Ticker tenth_{0.1f};
  Ticker half_{0.5f};
  Ticker whole_{1};
  FreezingSlow freezing_;
  Vec2 _curFaceDir;
  double hitbackEnd_ = 0;    // game time, like the next three
  double tempSpeedEnd_ = 0;  // 0: no reset is pending
  double DamageTime = 0;
  double LastFlashTime = 0;
  bool changeHurtMat = false;  // the hit flash shows
  IntervalTime hurtTime{0.25f};
  LifeRef<Effect> ShildEffect;
  bool createShildEffect = false;  // it is shown or on its way
};
