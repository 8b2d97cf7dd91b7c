/*
 * Warns of an area attack and then carries it out. Emitter starts the animation, holds or slows
 * the owner, shows the warning and schedules ManyTimesDmg for its end. Each strike goes through
 * ProcessEffectDmg, which either hurts at once or fetches an effect whose hit event calls Hurt.
 * The aim is shared through PerAtkPosition and lockedPoint, which must be cleared at the start of
 * each use.
 */
#include "battle/enemy_skills/enemy_area_instant_weapon.h"

#include "battle/battle.h"
#include "battle/effects/effect.h"
#include "battle/units/wall.h"

REGISTER(EnemyAreaInstantData);
REGISTER(EnemyAreaInstantWeapon);

namespace {

constexpr float kSlideSeconds = 0.5f;

}  // namespace

void EnemyAreaInstantWeapon::Emitter() {
  if (!data || !owner()) return;
  ReportUse();
  // A point locked during the last use would otherwise be returned by GetAtkPosition in place of
  // the wall's present position.
  lockedPoint.reset();
  PerAtkPosition = {};
  PlayAnimation(data->AnimName, data->ForcePlayAnim);
  if (data->Hold && (data->warningTime > 0 || data->skillTime > 0)) HoldOwner(true);
  if (data->Hold && data->skillTime > 0) After(data->skillTime, [this] { HoldOwner(false); });
  // Without a warning it strikes within this call, and the owner is not slowed.
  if (data->warningTime <= 0) return ManyTimesDmg();

  SlowOwner();
  const WarningTiming timing{data->warningTime, data->unLockTargetTime};
  AreaShape shape = data->Shape();
  shape.target = Goal();
  owner()->SkillRangeDetect().ShowAreaWarning(shape, timing, PerAtkPosition, Keeper());
  // From the lock time on the aim stays at the point taken here, even if the wall's position
  // changes before the strike.
  if (timing.LockTime() > 0) After(timing.LockTime(), [this] { lockedPoint = GetAtkPosition(); });
  After(data->warningTime, [this] { ManyTimesDmg(); });
}

void EnemyAreaInstantWeapon::ManyTimesDmg() {
  // A HurtCount of 0 or less still gives one strike.
  for (int32_t strike = 0; strike < std::max(data->HurtCount, 1); ++strike) ProcessEffectDmg();
}

void EnemyAreaInstantWeapon::ProcessEffectDmg() {
  if (!CanEmitter()) return;
  ResetAnimation();
  RangeDetect& detector = owner()->SkillRangeDetect();
  detector.ClearCircle();
  // With no effect to wait for, there is no hit event either, so the owner is freed and the damage
  // done right here.
  if (tableData->WeaponRes.empty()) {
    FreeOwner();
    return detector.CircleRangeHurt(*this, owner()->WPosition());
  }
  const auto arrived = [this](Effect& effect) { ShowStrike(effect); };
  BattleEntityPool::Get<Effect>(tableData->WeaponRes, EntityType::Effect, *this, arrived,
                                [this] { FreeOwner(); });
}

void EnemyAreaInstantWeapon::ShowStrike(Effect& effect) {
  FreeOwner(data->skillTime <= 0);
  const Vec2 from = owner()->WPosition();
  const Vec2 point = StrikePoint();
  const Vec2 direction = (point - from).Normalized();
  // A circle's effect is placed on the strike point; the other shapes start at the enemy and are
  // turned towards the point.
  if (data->AreaType == AreaInstantType::Circular) {
    effect.SetEffect({}, point, true, true);
  } else {
    const bool slides = data->AreaType == AreaInstantType::Rect && data->RectShapeEffectMove;
    effect.SetEffect(from, point, false, !slides);
    effect.object().SetAngle(engine::AngleOf(direction));
    if (slides)
      engine::TweenMoveWorld(effect.object(), from + direction * data->shapeX, kSlideSeconds).Done([&effect] {
        effect.Clear();
      });
  }
  // The hit comes later, when the weapon may be gone, hence the checked reference. The point is
  // captured so that a sector strikes where its effect was aimed.
  effect.SetHitEvent([self = Ref<EnemyAreaInstantWeapon>(this), point] {
    if (self) self->Hurt(point);
  });
}

void EnemyAreaInstantWeapon::Hurt(Vec2 point) {
  RangeDetect& detector = owner()->SkillRangeDetect();
  if (data->AreaType == AreaInstantType::Sector)
    detector.SectorHurt(*this, data->Shape(), point);
  else
    detector.CircleRangeHurt(*this, owner()->WPosition());
}

Vec2 EnemyAreaInstantWeapon::StrikePoint() const {
  if (!data->targetRound) return owner()->WPosition();
  // The warned position wins when the warning stays put and one was set; a zero vector stands for
  // none, and then the locked point or the wall is used.
  return !data->WarningFollow && PerAtkPosition != Vec2() ? PerAtkPosition : GetAtkPosition();
}

Vec2 EnemyAreaInstantWeapon::GetAtkPosition() const {
  return lockedPoint ? *lockedPoint : TheBattle().wall->WPosition();
}
