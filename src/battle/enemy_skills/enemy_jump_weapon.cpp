/*
 * A jump runs through phases that CustomUpdate drives by the time spent in each: rising, hidden,
 * following the hero with a warning circle, falling, and ground again. Enter starts each phase and
 * sets its clock to zero. The ground point is kept apart from the height, and SetHeight puts the
 * two together into the owner's position. Emitter takes the collider away and holds the owner, and
 * FallEvent undoes both, so a jump that isn't interrupted must end there.
 */
#include "battle/enemy_skills/enemy_jump_weapon.h"

#include "battle/actors/range_detect.h"
#include "battle/battle.h"
#include "battle/enemies/enemy.h"
#include "battle/enemies/enemy_bounds.h"
#include "battle/enemy_skills/enemy_trap.h"
#include "battle/projectiles/motion.h"
#include "battle/units/hero.h"

REGISTER(EnemyJumpData);
REGISTER(EnemyJumpWeapon);

namespace {

constexpr float kLongestExtraHiding = 3;  // seconds beyond the warning

}  // namespace

// A frozen one does not hang in the air.
bool EnemyJumpWeapon::IsTimeStop() const {
  return phase_ == Phase::Ground ? EnemyBaseWeapon::IsTimeStop() : BaseWeapon::IsTimeStop();
}

void EnemyJumpWeapon::Emitter() {
  // A launch during a jump is ignored; it would take a point in the air for the ground.
  if (!data || !CanEmitter() || phase_ != Phase::Ground) return;
  ReportUse();
  SyncDamage();
  HoldOwner(true);
  owner()->EnableCollider(false);
  PlayAnimation(data->AnimName, data->ForcePlayAnim);
  spot_ = owner()->WPosition();
  Enter(Phase::Rising);
}

void EnemyJumpWeapon::Enter(Phase phase) {
  phase_ = phase;
  elapsed_ = 0;
  owner()->ShowArtRoot(phase != Phase::Hidden && phase != Phase::Following);
}

// The share runs from 0 on the ground to 1 at the top: with a JumpHeight of 4, a share of 0.5 puts
// the enemy 2 above its ground point.
void EnemyJumpWeapon::SetHeight(float share) {
  enemy()->Height = share * data->JumpHeight;
  owner()->SetPosition(spot_ + Vec2{0, enemy()->Height});
}

void EnemyJumpWeapon::CustomUpdate() {
  EnemyBaseWeapon::CustomUpdate();
  if (phase_ == Phase::Ground) return;
  elapsed_ += Now().step;
  // A JumpTime of 0 gives 1 at once, without a division by zero.
  const float flown = elapsed_ < data->JumpTime ? elapsed_ / data->JumpTime : 1;
  switch (phase_) {
    case Phase::Ground:
      break;
    case Phase::Rising:
      // Fast at first and slow near the top: after half the time it is at 0.75 of the height. The
      // fall mirrors this and is also at 0.75 after half its time.
      SetHeight(engine::Eased(engine::Ease::OutQuad, flown));
      if (flown >= 1) Vanish();
      break;
    case Phase::Hidden:
      // The way out if no circle comes. With a warning of 1 second it waits 4, then lands at the
      // hero's place without the falling phase.
      if (elapsed_ < data->warningTime + kLongestExtraHiding) break;
      if (const Hero* hero = TheBattle().controlHero.Get())
        spot_ = InsideEnemyBounds(hero->WPosition(), owner()->size);
      FallEvent();
      break;
    case Phase::Following:
      Follow(Now().step);
      break;
    case Phase::Falling:
      SetHeight(1 - engine::Eased(engine::Ease::InQuad, flown));
      if (flown >= 1) FallEvent();
      break;
  }
}

void EnemyJumpWeapon::Vanish() {
  Enter(Phase::Hidden);
  // The circle may come after the skill is gone or the phase is over. It then goes back to the
  // pool, or it would stay on the ground with nobody to move it.
  const auto shown = [self = Ref<EnemyJumpWeapon>(this)](ActorEntity& circle) {
    if (!self || self->phase_ != Phase::Hidden) return BattleEntityPool::Release(circle);
    self->curWarning = circle;
    self->Keep(circle);
    self->Enter(Phase::Following);
  };
  owner()->SkillRangeDetect().JumpCircularWarning(range(), spot_, data->warningTime, shown);
}

// The circle stops at the wall, where the enemy would be stopped too.
void EnemyJumpWeapon::Follow(float seconds) {
  if (const Hero* hero = TheBattle().controlHero.Get())
    spot_ = InsideEnemyBounds(MoveTowards(spot_, hero->WPosition(), speed() * seconds), owner()->size);
  if (curWarning) curWarning->object().SetPosition(spot_);
  // The clock began when the circle appeared, so the hero gets the full warning however long the
  // circle took to come.
  if (elapsed_ < data->warningTime) return;
  BattleEntityPool::Release(curWarning.Get());
  Enter(Phase::Falling);
  // Puts the enemy above the final point before the first step of the fall; the point no longer
  // moves from here on.
  SetHeight(1);
}

void EnemyJumpWeapon::FallEvent() {
  Enter(Phase::Ground);
  // Has to come before the hurt, the follow-up and the trap, so that they happen at the landing
  // point and not up in the air.
  SetHeight(0);
  owner()->EnableCollider(true);
  HoldOwner(false);
  PlayAnimation(data->AnimNameEx, data->ForcePlayAnim);
  owner()->SkillRangeDetect().CircleRangeHurt(*this, Position());
  FireFollowUp(data->triggerData, Position());
  EnemyTrap::Lay(SkillSource::Of(*this), data->EffectRes, Position());
}

// A boss that dies in the air plays its death on the ground.
void EnemyJumpWeapon::OnInterrupted() {
  BattleEntityPool::Release(curWarning.Get());
  if (phase_ == Phase::Ground) return;
  Enter(Phase::Ground);
  SetHeight(0);
}
