#pragma once
// Contact projectiles that move in the frame update and end by time or by distance. Enemy projectiles and
// drone bullets derive from Ballistic; BallisticByTf, which also flies spirals and waves, is unused.
#include "battle/projectiles/ballistic_type.h"
#include "battle/projectiles/damage_collision.h"
#include "framework/enumerations/battle.h"

// What the two have in common: their direction and when they end.
class BallisticBase : public DamageCollision {
 public:
  float destroyDistance = 15;
  bool destoryByDistance = false;  // otherwise it lives for its duration

  void SetDestoryByDis(float distance);  // after the set-up
  virtual void ClearSelf() = 0;          // ends it with an effect

  // ---- Unused: nothing in the game calls these
  void SetPassthough(int32_t count, float distance);  // after the set-up, like ChangeInfo
  void ChangeInfo(float distance) { destroyDistance = distance; }
  void NotModifySize() { modifySize = false; }  // before the set-up

 protected:
  void BeginFlight(BaseWeapon& weapon, Vec2 direction, bool fixAngle);
  void JoinSide(bool heroSide);
  bool UsedUp(float seconds);  // counts a step off its life
  virtual void ProcessUpdateCustom(float /*seconds*/) {}

  Vec2 _localDirection;
  DESCRIBE_MORE(DamageCollision, destroyDistance, destoryByDistance)
};

// Flies straight. An enemy's shot turns to a summon within range. To keep crowds of them cheap, each takes a
// full step only in every second or third frame and glides in between.
class Ballistic : public BallisticBase {
 public:
  std::string HitEffectRes;

  virtual void InitData(BaseWeapon& skill, Vec2 direction, bool fixAngle);
  void ClearSelf() override;
  static int32_t BallisticTotalCount();  // those in flight that were fired at enemies

 protected:
  bool CheckDestory(float seconds);  // true if this step ended it
  void CustomUpdate(float seconds) override;
  void FrameStep(float seconds) override;
  float SpeedScale() const override;
  void OnEnd() override;
  void OnCreate() override;

  LifeRef<ActorBase> summonItem;  // the decoy it flies at
  bool at_summon_ = false;
  float reach_ = 0;  // it ends this far above the wall

 private:
  bool OutOfReach() const;

  int64_t RandCnt = 0;  // the phase of its rhythm
  float ElapseSecondsTotal = 0;
  Vec2 velocity_;
  bool counted_ = false;
  DESCRIBE_MORE(BallisticBase, HitEffectRes)
};

// Unused: no weapon fires it.
class BallisticByTf : public BallisticBase {
 public:
  void InitBallisticData(BaseWeapon& skill, Vec2 direction, bool fixAngle);
  // These three come after the set-up.
  void SetActorType(Const::TableDefine::ActorType ownerType);
  void SetMotionWaveType(float speed, float waveSpeed, float sidewaysSpeed);
  void SetMotionCurveType(float radiusPerRadian, bool turnsClockwise);  // a spiral around its position
  void ClearSelf() override;

 protected:
  void CustomUpdate(float seconds) override;

 private:
  BallisticType ballisticType = BallisticType::Normal;
  bool fixDir = false, clockwise = false;
  float waveVal = 0, waveSpd = 0, waveRange = 0;
  float rad = 0, rotRadiusSpd = 0;
  Vec2 startPos;
  DESCRIBE_MORE(BallisticBase)
};
