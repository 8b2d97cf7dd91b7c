// The update cycle and the attributes of an actor.
#include "battle/actors/actor_base.h"

#include "battle/actors/actor_sequence.h"
#include "battle/actors/range_detect.h"
#include "battle/battle.h"
#include "battle/core/factors.h"
#include "battle/effects/effect.h"
#include "engine/render/animator.h"
#include "engine/render/skeleton.h"

REGISTER(ActorBase);

namespace {

constexpr int32_t kMaxSeckillProb = 300;  // per mille

}  // namespace

ActorBase::ActorBase() { isRealActor = true; }

void ActorBase::OnCreate() {
  rgdb2d = object().Find<engine::Body>();
  actorCollider = object().Find<engine::CircleCollider>();
  if (!actorCollider) LogError("巨大的错误 GetSelfComponent CircleCollider2D = null " + object().name);
  // Comes before InitAnimatorInfo, which chooses the art's object from these two fields. An actor
  // with a sequence does not look for an animator.
  if (!actorSequence) animator = object().FindBelow<engine::Animator>();
  InitAnimatorInfo();
}

// Brings the actor back to the state of a new one, so that nothing of a former life carries over.
// A new field that changes during a life needs its reset here. The attributes are emptied too and
// have to be set again afterwards.
void ActorBase::ResetLife() {
  IsDead = false;
  SkillUsing = false;
  NearestEnemy = {};
  AttributeData.Clear();
  ActorLossHp = 0;
  EnemyBulletDmgUp = 0;
  buff.ClearAllBuff();
  buff.InitBuff();

  ShieldAmount = 0;
  RemoveShieldEffect();
  god = false;
  GodTime = 0;
  SkillGod = false;
  DamageTime = 0;

  ModifySpeed = speedHold = tempChangeSpd = TempModifySpeed = 1;
  tempSpeedEnd_ = 0;
  freezing_ = {};
  neverRetreat = Hold = is_hitback = Freezing = ManualModifyCollider = false;
  _curFaceDir = {};
  // The qualified name calls this class's own version even where a derived class overrides
  // StopMove.
  ActorBase::StopMove();

  tenth_.Reset();
  half_.Reset();
  whole_.Reset();
  // Rebuilt from its own interval, which drops the elapsed time but keeps the setting.
  hurtTime = IntervalTime(hurtTime.Interval);
  // Without this, an actor that ended its life during a flash would come back with the fill
  // colour.
  EndFlash();
  ShowArtRoot(true);
}

bool ActorBase::IsCommonEnemy() const {
  return actorType == ActorType::EnemyNormal || actorType == ActorType::EnemySummon;
}
bool ActorBase::IsEliteOrBoss() const {
  return actorType == ActorType::EnemyElite || actorType == ActorType::EnemyEliteEx ||
         actorType == ActorType::EnemyBoss;
}
bool ActorBase::IsGuildModelBoss() const {
  return actorType == ActorType::EnemyBoss && Battle::Instance() && TheBattle().IsGuildMode();
}

// Adds the component on first use; later calls find the same one.
RangeDetect& ActorBase::SkillRangeDetect() {
  RangeDetect* found = object().Find<RangeDetect>();
  return found ? *found : object().Add<RangeDetect>();
}

// ---- Update cycle

void ActorBase::OnUpdateEveryFrame(float elapsed) {
  // An actor that lies in the pool is not updated.
  if (poolState) return;
  ActorPosCache = object().LocalPosition();
  UpdateMovementTimers(elapsed);
  CustomUpdate(elapsed);
  // Asked again because CustomUpdate may have put the actor into the pool, and then its art must
  // be left alone.
  if (poolState) return;
  AnimationUpdate();
  UpdateFlashingwhiteing();
  // The timers are nested: this one drives half_, which drives whole_. Each stage is handed its
  // timer's period, not the frame's time.
  if (tenth_.Tick(elapsed)) Update01S(tenth_.period);
}

void ActorBase::Update01S(float elapsed) {
  if (half_.Tick(elapsed)) Update05S(half_.period);
}

void ActorBase::Update05S(float elapsed) {
  if (whole_.Tick(elapsed)) Update1S(whole_.period);
  // Buffs advance in steps of half_'s period, so their times are no finer than that.
  buff.Tick(elapsed);
}

// ---- Attributes

void ActorBase::SetData(ActorAttribute type, Origin origin, float value) {
  AttributeData[type].SetValue(origin, value);
}
void ActorBase::UpdateData(ActorAttribute type, Origin origin, float value) {
  AttributeData[type].UpdateValue(origin, value);
}

float ActorBase::WithBuff(ActorAttribute type) const { return GetData(type) + buff.GetBuffData(type); }
int32_t ActorBase::WithBuffTruncated(ActorAttribute type) const {
  // Each part is truncated before the sum: 10.6 and 5.6 give 15, not 16. The sum stops at the
  // limits of the type instead of wrapping round.
  return AddSaturated(Trunc(GetData(type)), Trunc(buff.GetBuffData(type)));
}

int64_t ActorBase::MaxHp() const {
  return AddSaturated(_maxHp, Trunc<int64_t>(buff.GetBuffData(ActorAttribute::MaxHp)));
}
int32_t ActorBase::Atk() const { return AddSaturated(_atk, Trunc(buff.GetBuffData(ActorAttribute::Ap))); }
int32_t ActorBase::CritProb() const { return WithBuffTruncated(ActorAttribute::CritProb); }
int32_t ActorBase::SuperCritProb() const { return WithBuffTruncated(ActorAttribute::SuperCritProb); }
int32_t ActorBase::SeckillProb() const {
  // The limit applies to the sum with buffs: 250 and a buff of 100 give 300.
  return std::min(WithBuffTruncated(ActorAttribute::SeckillProb), kMaxSeckillProb);
}
float ActorBase::CritValuePlus() const { return WithBuff(ActorAttribute::CritValuePlus); }
float ActorBase::ApReduce() const { return WithBuff(ActorAttribute::ApReduce); }
float ActorBase::ApFinalPercent() const { return WithBuff(ActorAttribute::ApFinalPercent); }
float ActorBase::ApFinalPercent_BossElite() const {
  return WithBuff(ActorAttribute::ApFinalAdditionPercent_BossElite);
}

// Measured against _maxHp without buffs, unlike MaxHp, so a buff on health does not shift the
// thresholds.
double ActorBase::GetActorLossHpRate() const { return double(ActorLossHp) / double(_maxHp); }
// Using up the loss is part of the test: at a rate of 0.2 and 1000 health, a loss of 200 answers
// true and sets the count to zero, so the next true needs another 200. Ask only when the answer
// will be acted on.
bool ActorBase::IsAccordTargetLossHpRate(float rate) {
  // Written as a negated comparison so that a rate that is not a number, as from 0 / 0, also ends
  // in false.
  if (!(float(GetActorLossHpRate()) >= rate)) return false;  // in one precision: 200 of 1000 are 0.2f
  ActorLossHp = 0;
  return true;
}
