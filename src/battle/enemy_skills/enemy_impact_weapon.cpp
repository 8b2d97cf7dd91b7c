/*
 * A launch goes through a warning, if it has a time, and then one or more charges. Emitter resets
 * the state, Warn schedules StartImpact, and StartImpact fixes direction and length. From then on
 * CustomUpdate moves the owner or waits after a block. ImpactOver is the common end: it releases
 * the kept effects and the hold on the owner, so each way out of a started charge has to lead
 * there.
 */
#include "battle/enemy_skills/enemy_impact_weapon.h"

#include "battle/actors/range_detect.h"
#include "battle/battle.h"
#include "battle/effects/effect.h"
#include "battle/enemies/enemy_bounds.h"
#include "battle/enemy_skills/enemy_trap.h"
#include "battle/projectiles/motion.h"
#include "battle/units/hero.h"
#include "framework/constants.h"
#include "util/geometry.h"
#include "util/random.h"

REGISTER(EnemyImpactData);
REGISTER(EnemyImpactWeapon);

namespace {

constexpr float kLookAhead = 0.5f;  // for fences

}  // namespace

void EnemyImpactWeapon::Emitter() {
  if (!data || !owner()) return;
  SyncDamage();
  ReportUse();
  CurImpactCount = 0;
  lockedPoint.reset();
  curState = ImpactState::Ready;
  PlayAnimation(data->AnimName, data->ForcePlayAnim);
  if (data->warningTime > 0)
    Warn();
  else
    StartImpact();
}

void EnemyImpactWeapon::Warn() {
  ReleaseKept();
  SlowOwner();
  Wear(data->HoldEffect);
  const WarningTiming timing{data->warningTime, data->unLockTargetTime};
  owner()->SkillRangeDetect().FollowRectWarinig(data->ImpactDistance, timing, Keeper());
  // The hero's place is remembered at this moment, before the charge starts, so he can still step
  // out of its way.
  if (timing.LockTime() > 0) {
    After(timing.LockTime(), [this] {
      if (const Hero* hero = TheBattle().controlHero.Get()) lockedPoint = hero->WPosition();
    });
  }
  After(data->warningTime, [this] { StartImpact(); });
}

void EnemyImpactWeapon::Wear(std::string_view effect) {
  PlayEffect(effect, {.parent = owner(), .autoReturn = false, .owner = *this},
             [this](Effect& worn) { Keep(worn); });
}

void EnemyImpactWeapon::StartImpact() {
  // Drops what the warning or the previous charge kept, before the new effect is put on.
  ReleaseKept();
  owner()->speedHold = 1;
  if (!CanEmitter() || !TheBattle().CheckHeroVaild()) return ImpactOver();
  PlayAnimation(data->AnimNameEx, data->ForcePlayAnim);
  Wear(data->ImpactEffect);
  impactDis = data->ImpactDistance;
  ballisticTime = {data->BallisticDataIntarvalTime};
  effectTime = {data->EffectIntarvalTime};
  impactWaitTime = {data->ImpactCountInterval};

  // The locked point is cleared only by a new launch, so later charges aim at it again from where
  // the enemy now stands. Without one, each charge aims at the hero's place at its start.
  impactDir = (lockedPoint.value_or(TheBattle().controlHero->WPosition()) - Position()).Normalized();
  // A range of 0 to 0 means no turning, and then no random number is drawn.
  if (const Vec2 turn = data->TargetRandomAngle; turn != Vec2())
    impactDir = Utils::Math::VecRotateRoundDir(impactDir, Utils::Fight().Range(turn.x, turn.y));
  curState = ImpactState::Impact;
  HoldOwner(true);
  ++CurImpactCount;
}

void EnemyImpactWeapon::CustomUpdate() {
  EnemyBaseWeapon::CustomUpdate();
  if (curState == ImpactState::Impact) return Charge(Now().step);
  if (curState != ImpactState::Wait) return;
  // Checked before the waiting time: with an ImpactCount of 3 the third blocked charge ends the
  // launch at the next update.
  if (CurImpactCount >= data->ImpactCount) return ImpactOver();
  if (impactWaitTime.Tick(Now().step)) StartImpact();
}

void EnemyImpactWeapon::Charge(float seconds) {
  // Looks ahead before moving, so the enemy takes no step in the update in which it is blocked. It
  // stays held while it waits, since only ImpactOver lets it go.
  if (Bounce(Position(), impactDir, kLookAhead, Const::Layer::EnemyBlockLayerMask)) {
    FireFollowUp(data->HitFenceSkillData, Position());
    curState = ImpactState::Wait;
    return;
  }
  if (ballisticTime.period > 0 && ballisticTime.Tick(seconds)) FireFollowUp(data->triggerData, Position());
  if (effectTime.period > 0 && effectTime.Tick(seconds))
    EnemyTrap::Lay(SkillSource::Of(*this), data->EffectRes, Position());

  // The wall stops the enemy, but the charge still runs out.
  const float step = data->ImpactSpeed * seconds;
  owner()->SetPosition(InsideEnemyBounds(owner()->WPosition() + impactDir * step, owner()->size));
  // The last step is not shortened. A speed of 8 and updates of 0.25 seconds take off 2 each, so a
  // distance of 5 ends with the third, 1 beyond its length.
  impactDis -= step;
  if (impactDis <= 0) ImpactOver();
}

void EnemyImpactWeapon::ImpactOver() {
  ReleaseKept();
  ResetAnimation();
  curState = ImpactState::Ready;
  HoldOwner(false);
}
