/*
 * Runs a skill that joins enemies by a damaging line or by hopping projectiles. Shoot picks one of
 * the two by LineType. ConnectLine takes a fixed set of targets once and redraws itself through
 * the living ones each update until its time is up. ConnectBallistic holds one target at a time
 * and asks the weapon for the next, so it ends when the weapon is gone.
 */
#include "battle/enemy_skills/connect_skill.h"

#include "battle/actors/actor_base.h"
#include "battle/projectiles/motion.h"
#include "battle/scene/targets.h"
#include "engine/render/line.h"

REGISTER(ConnnectSkillData);
REGISTER(ConnnectSkillWeapon);
REGISTER(ConnectLine);
REGISTER(ConnectBallistic);

namespace {

// Slack added to the step when testing for arrival, so the projectile need not land exactly on a
// moving target.
constexpr float kHopDistance = 0.2f;

bool Lives(const LifeRef<IAtkable>& target) { return target && target->Alive(); }

}  // namespace

// ---- The skill

void ConnnectSkillWeapon::Shoot(float skillTime) {
  EnemyBaseWeapon::Shoot(skillTime);
  if (!CanEmitter()) return;
  if (data->LineType)
    ShootLineLink();
  else
    Spawn(ShootBallistic());
}

void ConnnectSkillWeapon::ShootLineLink() {
  const Hits others = Neighbours(Amount(), float(data->LinkRange));
  if (others.empty()) return;
  std::vector<LifeRef<IAtkable>> linked(others.begin(), others.end());
  // The owner joins as the last point, so a single neighbour is enough for the two points a line
  // needs.
  linked.emplace_back(static_cast<IAtkable*>(owner()));
  Emit<ConnectLine>(ResName(), Vec2(), [this, linked](ConnectLine& line) { line.InitData(*this, linked); });
}

Task<> ConnnectSkillWeapon::ShootBallistic() {
  const LifeRef<IAtkable> first = GetNewTarget();
  // Without a first target nothing is fired. Otherwise all projectiles of the volley head for that
  // same target and part ways only when they hop.
  for (int32_t left = first ? Amount() : 0; left > 0; --left) {
    Emit<ConnectBallistic>(
        ResName(), [this] { return Position(); },
        [this, first](auto& spark) { spark.InitSkillData(*this, first); });
    co_await OwnTime(data->BallisticShootInterval);
  }
}

IAtkable* ConnnectSkillWeapon::GetNewTarget() const {
  return InBattle<Targets>().GetNewTarget(float(data->LinkRange), Position(), owner());
}

// ---- The line

void ConnectLine::InitData(ConnnectSkillWeapon& weapon, std::vector<LifeRef<IAtkable>> targets) {
  Begin(weapon, false);
  SetActorType(false);
  StayDamage = true;
  StayDamageInterval = weapon.data->LinkDmgInterval;
  ConnectTartes = std::move(targets);
  // Sets the points at once, so the line has its shape before the first update.
  Follow();
}

void ConnectLine::CustomUpdate(float seconds) {
  duration -= seconds;
  if (duration < 0) return Finish();
  Follow();
}

void ConnectLine::Follow() {
  // The dead drop out and the line runs straight between those who remain, in the same order.
  std::erase_if(ConnectTartes, std::not_fn(Lives));
  if (ConnectTartes.size() < 2) return Finish();
  line->points.clear();
  for (const LifeRef<IAtkable>& target : ConnectTartes) line->points.push_back(target->ActorPosCache);
  // The collider takes the drawn points, so damage keeps to the visible line.
  colliderEdge->points = line->points;
}

// ---- The projectile

void ConnectBallistic::InitSkillData(ConnnectSkillWeapon& skill, const LifeRef<IAtkable>& target) {
  Begin(skill);
  SetActorType(false);
  SetPierce(Pierce::Template());
  weapon = skill;
  curTarget = target;
  curTransferCount = 0;
}

void ConnectBallistic::CustomUpdate(float seconds) {
  if (!weapon) return Finish();
  const float step = speed() * seconds;
  // A dead target counts as reached, so it costs a hop. At speed 6 and 0.02 seconds the step is
  // 0.12 and arrival is within 0.32.
  const bool arrived =
      !Lives(curTarget) || (curTarget->ActorPosCache - Position()).Length() <= step + kHopDistance;
  if (arrived && !Hop()) return Finish();
  // The target is not null here: it was either found alive above or just set by Hop.
  object().SetPosition(MoveTowards(Position(), curTarget->ActorPosCache, step));
}

bool ConnectBallistic::Hop() {
  // Counts before comparing: with a transfer count of 2 the calls see 0, 1 and 2, so two hops
  // succeed and the third call ends the projectile.
  if (curTransferCount++ >= weapon->data->BallisticTransferCount) return false;
  // The search is centred on the weapon, not on the projectile, so hops stay around the owner.
  curTarget = weapon->GetNewTarget();
  return bool(curTarget);
}
