/*
 * Shows warnings for area skills and later applies their hits; the two halves are called
 * separately. Each warning passes BeginLoading, which lets one request at a time through, and is
 * set up when its entity arrives. Rectangles and sectors share ShowDirected and are kept in
 * `warning`, so ClearCircle can remove them or end their request. Circles are not kept. The hit
 * methods test a summon or the wall and deal the weapon's damage through Strike.
 */
#include "battle/actors/range_detect.h"

#include "battle/actors/actor_base.h"
#include "battle/effects/warnings.h"
#include "battle/scene/summons.h"
#include "battle/scene/targets.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "battle/weapons/base_weapon.h"
#include "util/contains.h"

REGISTER(RangeDetect);

namespace {

constexpr float kViewMargin = 1;  // a warning further outside the view is not shown
constexpr float kChargeWidth = 1;

Vec2 HeroPosition() { return TheBattle().controlHero->WPosition(); }

void Strike(ActorBase& target, ActorBase& atker, BaseWeapon& weapon) {
  target.TakeDamage(atker, weapon.damage(), &weapon, PopTextType::None);
}

ActorBase* FirstSummonAround(Vec2 center, float range) {
  const auto& summons = InBattle<Summons>().AllSummons;
  // Spares the physics query when there is nothing to find.
  if (summons.empty()) return nullptr;
  // At most 64 colliders are looked at.
  std::array<engine::Collider*, 64> found;
  const size_t count =
      App::State<engine::Physics>().InCircle(center, range, Const::Layer::HeroLayerMask, found);
  for (engine::Collider* collider : std::span(found).first(count)) {
    ActorBase* actor = collider->object().Find<ActorBase>();
    // The layer may hold other actors too, so each one is checked against the list. The first
    // match wins, which need not be the nearest.
    if (actor && Contains(summons, actor, &LifeRef<ActorBase>::Get)) return actor;
  }
  return nullptr;
}

// Hangs a warning on its actor, or puts it on the ground.
void Place(Warning& warning, ActorBase& actor, Vec2 pos, bool follows) {
  if (follows)
    warning.SetParent(actor.object());
  else
    warning.SimpleSetPos(pos, false);
}

}  // namespace

ActorBase& RangeDetect::owner() const { return Get<ActorBase>(); }
void RangeDetect::CpnDestroy() { ClearCircle(); }

// ---- Warnings of skills

bool RangeDetect::CheckDetectVaild() const { return Battle::Instance() && TheBattle().CheckHeroVaild(); }

float RangeDetect::AngleToHero() const { return engine::AngleOf(HeroPosition() - object().Position()); }

void RangeDetect::FollowRectWarinig(float ImpactDistance, WarningTiming timing, Shown callBack) {
  if (!CheckDetectVaild() || ImpactDistance <= 0) return;
  RectWarning(object().Position(), {ImpactDistance, kChargeWidth}, AngleToHero(), timing, true,
              std::move(callBack));
}

void RangeDetect::JumpCircularWarning(float range, Vec2 pos, float warningTime, Shown callBack) {
  if (CheckDetectVaild() && range > 0) CircleWarning(pos, range, warningTime, false, std::move(callBack));
}

void RangeDetect::ShowAreaWarning(const AreaShape& shape, WarningTiming timing, Vec2& PerAtkPosition,
                                  Shown callBack) {
  if (!CheckDetectVaild() || timing.warningTime <= 0) return;
  if (shape.shapeX <= 0 && shape.AreaType != AreaInstantType::Sector) return;
  const Vec2 here = object().Position();
  // Written before the shape is requested, so the skill has its point even if the warning is then
  // refused for lying outside the view. The early returns above leave the caller's value alone.
  PerAtkPosition = shape.target.value_or(HeroPosition());
  const float angle = engine::AngleOf(PerAtkPosition - here);
  switch (shape.AreaType) {
    case AreaInstantType::Circular:
      // A circle around the actor hits where the actor stands, so the aim is replaced.
      if (!shape.targetRound) PerAtkPosition = owner().WPosition();
      // shapeX is a radius and the warning takes a diameter: 3 becomes 6. A circle around the
      // target never follows the actor.
      CircleWarning(PerAtkPosition, shape.shapeX * 2, timing.warningTime,
                    shape.WarningFollow && !shape.targetRound, callBack);
      break;
    case AreaInstantType::Rect:
      RectWarning(here, {shape.shapeX, shape.shapeY}, angle, timing, shape.WarningFollow, callBack);
      break;
    case AreaInstantType::Sector:
      SectorWarning(here, shape.shapeX * 2, shape.shapeY, angle, timing, shape.WarningFollow, callBack);
      break;
  }
}

// ---- The shapes

bool RangeDetect::BeginLoading(Vec2 pos, float reach) {
  // The reach counts towards the view. A point 5 outside with a reach of 4 leaves 1, which still
  // loads; at 5.5 it does not.
  if (isLoading || InBattle<Targets>().ViewPortDistance(pos) - reach > kViewMargin) return false;
  isLoading = LifeOf(*this);
  return true;
}

void RangeDetect::ClearCircle() {
  BattleEntityPool::Release(warning.Get());
  request_.EndLife();
  // Only a rectangle or sector hangs on request_. A circle on its way will still arrive, so its
  // mark has to stay.
  if (std::exchange(directedLoading_, false)) isLoading = {};
}

void RangeDetect::CircleWarning(Vec2 pos, float diameter, float time, bool follows, Shown callBack) {
  if (!BeginLoading(pos, diameter)) return;
  ::CircleWarning::LoadWarning(LifeOf(*this), [=, this](::CircleWarning* circle) {
    // Cleared before the null check, or a failed load would block all later warnings in this life.
    isLoading = {};
    if (!circle) return;
    Place(*circle, owner(), pos, follows);
    circle->object().SetLocalScale(diameter);
    circle->StartWarningAnim(time, {}, true);
    if (callBack) callBack(*circle);
  });
}

template <class Kind, class Shape>
void RangeDetect::ShowDirected(std::string_view name, Vec2 pos, float angle, WarningTiming timing,
                               bool follows, Shape shape) {
  directedLoading_ = true;
  const auto arrived = [=, this](Kind& shown) {
    // Releases the warning shown before and resets the loading marks, so the next request can
    // pass.
    ClearCircle();
    Hero* hero = TheBattle().controlHero.Get();
    // The actor may have died during the load, and a following warning needs a hero to turn to.
    if (owner().IsDead || (follows && !hero)) return shown.Clear();
    Place(shown, owner(), pos, follows);
    // Only a following warning gets a target to turn to. With a warningTime of 2 and an
    // unLockTargetTime of 0.5 the lock time is 1.5.
    shown.SetTarget(follows ? &hero->object() : nullptr, timing.LockTime());
    shown.object().SetLocalAngle(angle);
    shown.StartWarningAnim(timing.warningTime);
    warning = &shown;
    shape(shown);
  };
  BattleEntityPool::Get<Kind>(name, EntityType::Effect, LifeOf(request_), arrived, [this] { ClearCircle(); });
}

void RangeDetect::RectWarning(Vec2 pos, Vec2 lengthAndWidth, float angle, WarningTiming timing, bool follows,
                              Shown callBack) {
  // The old warning goes first, even when the new one is then refused.
  BattleEntityPool::Release(warning.Get());
  if (!BeginLoading(pos, std::max(lengthAndWidth.x, lengthAndWidth.y))) return;
  const auto shape = [=](::RectWarning& rect) {
    rect.object().SetLocalScale(lengthAndWidth);
    if (callBack) callBack(rect);
  };
  ShowDirected<::RectWarning>(Const::ResName::WarningRect, pos, angle, timing, follows, shape);
}

void RangeDetect::SectorWarning(Vec2 pos, float diameter, float SectorAngle, float angle,
                                WarningTiming timing, bool follows, Shown callBack) {
  BattleEntityPool::Release(warning.Get());
  if (!BeginLoading(pos, diameter)) return;
  const auto shape = [=](::SectorWarning& sector) {
    sector.SetWarningInfo(diameter, SectorAngle);
    if (callBack) callBack(sector);
  };
  ShowDirected<::SectorWarning>(Const::ResName::WarningSector, pos, angle, timing, follows, shape);
}

void RangeDetect::ToDrawCircleSolid(Vec2 center, float radius) {
  // The disc is created once and then only moved and resized.
  if (!circle_) {
    circle_ = Object::New("circle", &object());
    auto& disc = circle_->Add<SectorShape>();
    disc.color = disc.rim = {255, 0, 0, 255};
  }
  circle_->SetPosition(center);
  circle_->SetLocalScale(radius * 2);
}

// ---- Hits

void RangeDetect::CircleRangeHurt(BaseWeapon& weapon, Vec2 centerPos) {
  if (!weapon.tableData) return;
  const float range = weapon.tableData->AttackRange;
  const Battle& battle = TheBattle();
  // Summons are searched around the weapon, but the wall is measured from centerPos. Only the
  // height counts there: 3 above the wall is hit at a range of 4, and a point below it gives a
  // negative distance and is hit too.
  if (ActorBase* summon = FirstSummonAround(weapon.Position(), range))
    Strike(*summon, owner(), weapon);
  else if (battle.CheckWallVaild() && centerPos.y - battle.wall->WallPos().y <= range)
    Strike(*battle.wall, owner(), weapon);
}

void RangeDetect::SectorHurt(BaseWeapon& weapon, const AreaShape& shape, Vec2 endPos) {
  if (!TheBattle().CheckWallVaild()) return;
  Wall& wall = *TheBattle().wall;
  // The wall counts as a single point here, the position of its object.
  if (SectorAttack(object().Position(), endPos, wall.object().Position(), shape.shapeX, shape.shapeY))
    Strike(wall, owner(), weapon);
}

void RangeDetect::RectHurt(BaseWeapon& weapon, const AreaShape& shape, Vec2 endPos) {
  if (!TheBattle().CheckWallVaild()) return;
  Wall& wall = *TheBattle().wall;
  if (RectAttack(object().Position(), endPos, wall.object().Position(), shape.shapeX, shape.shapeY))
    Strike(wall, owner(), weapon);
}

bool RangeDetect::RectAttack(Vec2 start, Vec2 end, Vec2 target, float forwardDistance, float width) {
  // `end` gives only the direction; its distance does not matter. From (0, 0) towards (0, -5), a
  // target at (1, -3) is 3 ahead and 1 aside, so a length of 4 and a width of 3 hit it.
  const Vec2 axis = (end - start).Normalized();
  const float ahead = Dot(axis, target - start);
  const float aside = std::abs(Cross(axis, target - start));
  return ahead > 0 && ahead <= forwardDistance && aside < width / 2;
}

bool RangeDetect::SectorAttack(Vec2 start, Vec2 end, Vec2 target, float radius, float angle) {
  const Vec2 offset = target - start;
  // Rounding can push the cosine just past 1, for which acos gives NaN and the test would miss a
  // target straight ahead.
  const float cosine = std::clamp(Dot(offset.Normalized(), (end - start).Normalized()), -1.0f, 1.0f);
  // The opening is split evenly to both sides. With an angle of 90 and a radius of 4, aiming along
  // x, a target at offset (3, 1) is about 18 degrees off and 3.2 away, so it is hit.
  return std::acos(cosine) / engine::kRadians < angle / 2 && offset.Length() < radius;
}
