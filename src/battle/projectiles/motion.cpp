/*
 * Steering helpers that projectiles call step by step. The free functions work out a direction,
 * point or velocity from their arguments alone, except Stretch and Tow, which act on an object or
 * actor. Homing::Fly bends its heading with TurnTowards, and CrowdWalk::Step walks with
 * MoveTowards. Homing and CrowdWalk remember flown time, leg and goal between steps, so one
 * instance serves one flight or walk at a time.
 */
#include "battle/projectiles/motion.h"

#include "battle/actors/actor_base.h"
#include "battle/scene/targets.h"
#include "util/geometry.h"

std::optional<Vec2> Bounce(Vec2 from, Vec2 direction, float length, uint32_t layer_mask) {
  const engine::RayHit hit = App::State<engine::Physics>().Ray(from, direction, length, layer_mask);
  if (!hit.collider) return std::nullopt;
  // Mirrors the direction at the surface: (1, -1) on a floor with normal (0, 1) has the dot
  // product -1 and becomes (1, 1).
  return direction - hit.normal * (2 * engine::Dot(direction, hit.normal));
}

Vec2 BounceInside(const Rect& area, Vec2 position, Vec2 direction) {
  // The sign is forced, not flipped. At 12 with a most of 10, a component of 3 becomes -3, and -3
  // stays -3 while the object is still outside; a flip would send it out again.
  const auto inwards = [](float component, float at, float least, float most) {
    if (at < least) return std::abs(component);
    return at > most ? -std::abs(component) : component;
  };
  return {inwards(direction.x, position.x, area.Min().x, area.Max().x),
          inwards(direction.y, position.y, area.Min().y, area.Max().y)};
}

Vec2 TurnTowards(Vec2 direction, Vec2 target, float share) {
  if (direction.Normalized() == Vec2()) return target;
  return Utils::Math::VecRotateRoundDir(direction, Utils::Math::VectorAngle(direction, target) * share);
}

Vec2 MoveTowards(Vec2 from, Vec2 to, float distance) {
  const Vec2 offset = to - from;
  // Within reach it returns `to` itself, not a computed sum, so CrowdWalk::Step can detect the
  // arrival with ==.
  return offset.Length() <= distance ? to : from + offset.Normalized() * distance;
}

Vec2 OnSpiral(Vec2 centre, float radians, float radius_per_radian, bool clockwise) {
  const Vec2 spoke{std::cos(radians), clockwise ? std::sin(radians) : -std::sin(radians)};
  return centre + spoke * (radians * radius_per_radian);
}

Vec2 WaveVelocity(Vec2 direction, float speed, float phase, float sideways_speed) {
  const Vec2 side = Vec2{-direction.y, direction.x}.Normalized();
  return direction * speed + side * (std::sin(phase) * sideways_speed);
}

void Stretch(Object& line, Vec2 from, Vec2 to) {
  const float inherited = line.parent() ? line.parent()->Scale().y : 1;
  line.SetPosition(from);
  line.PointUp(to - from);
  // The parent's scale multiplies the local one, so it is divided out: 6 units under a parent
  // scaled by 2 need 3. A parent scale of 0 or less gives length 0 instead of a division by zero.
  line.SetLocalScale({line.LocalScale().x, inherited > 0 ? (to - from).Length() / inherited : 0});
}

void Tow(IAtkable* victim, Vec2 centre, float speed, float seconds) {
  ActorBase* actor = victim ? victim->AsActor() : nullptr;
  if (actor && actor->Alive()) actor->ActorDrag(centre, speed, seconds);
}

bool Homing::Fly(Object& missile, float speed, float reach, float seconds) {
  constexpr float kLooseTurn = 0.1f, kTightTurn = 0.5f;  // share of the remaining angle at each step
  const Vec2 to_target = Target - missile.Position();
  // Counting this step's way as arrival keeps a fast missile from jumping over the point and
  // circling back.
  if (to_target.Length() <= std::max(reach, speed * seconds)) return true;
  dirtime += seconds;
  const Vec2 wanted = to_target.Normalized();
  const Vec2 heading = engine::Direction(missile.Angle());
  // With 90 degrees left, the loose turn takes 9 of them in this step and the tight one 45.
  const Vec2 turned = TurnTowards(heading, wanted, dirtime < forcedirtime ? kLooseTurn : kTightTurn);
  missile.SetPosition(missile.Position() + turned * (speed * seconds));
  // The extra turn follows the sine of the angle, so it vanishes when the point is straight ahead.
  // It comes after the move and first affects the next step's heading.
  missile.SetAngle(engine::AngleOf(turned) + engine::Cross(heading, wanted) * rotSpeed * seconds);
  return false;
}

void CrowdWalk::Restart(Vec2 from, int32_t move_layer) {
  leg_ = 0;
  move_layer_ = move_layer;
  Choose(from);
}

void CrowdWalk::Choose(Vec2 from) {
  struct Leg {
    int32_t enemies;
    bool nearest;
  };
  static constexpr Leg kLegs[] = {{2, true}, {3, true}, {10, false}, {5, true}, {1, true}};
  // The leg advances even if no enemy is found, so the next try asks for the next group. After the
  // fifth leg it wraps to the first.
  const Leg leg = kLegs[leg_++ % std::size(kLegs)];
  Targets& targets = InBattle<Targets>();
  const TargetList& crowd = leg.nearest ? targets.GetNearestEnemys(from, leg.enemies, move_layer_)
                                        : targets.GetFarthestEnemys(from, leg.enemies, move_layer_);
  goal_ = crowd.empty() ? std::nullopt : std::optional(Targets::GetEnemysCenterPos(crowd));
}

void CrowdWalk::Step(Object& walker, float distance, bool may_choose) {
  if (!goal_ && may_choose) Choose(walker.Position());
  if (!goal_) return;
  const Vec2 next = MoveTowards(walker.Position(), *goal_, distance);
  walker.SetPosition(next);
  if (next == *goal_) goal_.reset();
}

float Sweep::AngleAt(float time) const {
  if (seconds <= 0) return from;
  // Progress counts in ways and is held at the last one. With 1 second and 2 ways, time 1.5 folds
  // to 0.5, halfway back; time 5 is held at 2, which folds to 0, the start angle.
  const float progress = std::fmod(std::clamp(time / seconds, 0.0f, float(ways)), 2.0f);
  return engine::Lerp(from, to, progress <= 1 ? progress : 2 - progress);
}
