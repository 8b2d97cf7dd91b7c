// The three ways in which a pet keeps near its hero, and its flight to the target of a skill.
#include "battle/allies/pet.h"
#include "battle/projectiles/motion.h"
#include "battle/scene/targets.h"

namespace {

// These distances and factors are in world units and plain multiples, so they hold whatever the
// frame rate; the speeds they work with are scaled by elapsed in Follow and Chase.
constexpr float kWanderStopDistance = 0.15f;
constexpr float kHurryFactor = 2;
constexpr float kReachDistance = 1.5f;  // from the target of its skill

}  // namespace

void Pet::Move(float elapsed) {
  switch (ai) {
    case PetAI::Normal:
      if (TimeToThink()) HeadFor(RandomPlaceAround(HeroPosition()));
      return WalkToGoal(kWanderStopDistance);
    case PetAI::Follow:
      return SkillUsing ? Chase(elapsed) : Follow(elapsed);
    case PetAI::FollowPath:
      return Trail();
  }
}

void Pet::Follow(float elapsed) {
  const Vec2 goal = HeroPosition() + Vec2{IsFuncPet() ? -offsetOrigin.x : offsetOrigin.x, offsetOrigin.y};
  // Until placed_ is set the pet has no position worth moving from, so the first step starts at
  // the goal and puts it there at once. Chase shares the flag.
  const Vec2 from = std::exchange(placed_, true) ? WPosition() : goal;
  Horizontal = goal.x - from.x;
  Vertical = goal.y - from.y;
  const bool far = (from - HeroPosition()).LengthSquared() > FollowFar * FollowFar;
  SetPosition(MoveTowards(from, goal, FollowSped * elapsed * (far ? kHurryFactor : 1)));
}

void Pet::Chase(float elapsed) {
  // The step that picks a target does not move; with none found, the search repeats in the next
  // step.
  if (!atkTarget) {
    atkTarget = InBattle<Targets>().GetPriorityTarget();
    return;
  }
  const Vec2 goal = atkTarget->ActorPosCache;
  const Vec2 from = std::exchange(placed_, true) ? WPosition() : goal;
  Horizontal = goal.x - from.x;
  SetPosition(MoveTowards(from, goal, FollowTargetSped * elapsed));
  // The event is emptied before it is called, so it fires once and its callback may already set
  // the next one.
  if (reachTargetEvent && (goal - WPosition()).Length() <= kReachDistance)
    std::exchange(reachTargetEvent, {})(&atkTarget->GetTF());
}

void Pet::SetAttackTarget(std::function<void(Object*)> reached) {
  SkillUsing = true;
  IAtkable* target = InBattle<Targets>().GetPriorityTarget();
  // SkillUsing stays set here, so under PetAI::Follow the pet goes on searching through Chase
  // until AttackOver.
  if (!target) return reached(nullptr);
  atkTarget = target;
  reachTargetEvent = std::move(reached);
}

void Pet::AttackOver() {
  SkillUsing = false;
  atkTarget = nullptr;
  reachTargetEvent = {};
}

void Pet::Trail() {
  const auto near = [this](Vec2 a, Vec2 b) { return (a - b).Length() < FollowPathRecordGap; };
  while (!PosList.empty() && near(WPosition(), PosList.front())) {
    PosList.pop_front();
    removePathTime = Now().game;
  }
  // A hero who stands still adds no points. After this line the list is not empty, which front()
  // below relies on.
  if (PosList.empty() || !near(HeroPosition(), PosList.back())) PosList.push_back(HeroPosition());
  const auto points = int32_t(PosList.size());
  if (points <= StopCount) return StopMove();
  // Reaching a point restarts this clock. If none is reached for PathStuckTime, the trail is
  // dropped and the pet is set down beside its hero; 0 stops the clock until another point is
  // reached.
  if (removePathTime > 0 && Now().game > removePathTime + PathStuckTime) {
    removePathTime = 0;
    PosList.clear();
    return ResetPetPos();
  }
  const float speed = Speed() * (points > StartRunCount ? RunSpeedRate : 1);
  const Vec2 wanted = (PosList.front() - WPosition()).Normalized() * speed;
  const Vec2 velocity = rgdb2d->velocity;
  // Eases towards the wanted velocity: from 2 towards 4 with a share of 0.25 gives 2.5.
  ActorMove(velocity + (wanted - velocity) * std::clamp(SpeedLerpRant, 0.0f, 1.0f));
}

void Pet::ResetPetPos() { SetPosition(HeroPosition() + (WPosition() - HeroPosition()).Normalized()); }
