/*
 * Moves a snake, lets its segments shoot and burst, and makes it grow when it kills. Heads and
 * segments share one class, and a node is a head when its head reference points to itself. In each
 * physics step a head records its path, places its segments along it and then moves on, while a
 * segment only watches its own timers. Membership lies in the head's child_nodes, with the head in
 * front, and everything from damage to looks depends on the place there. Kills go to the weapon,
 * which may add a segment or divide the snake.
 */
#include "battle/weapons/machinery/machine_snake_node.h"

#include "battle/actors/atkable.h"
#include "battle/core/factors.h"
#include "battle/effects/effect.h"
#include "battle/projectiles/motion.h"
#include "battle/scene/targets.h"
#include "battle/weapons/machinery/machine_snake_effects.h"
#include "battle/weapons/machinery/machine_snake_weapon.h"

REGISTER(MachineSnakeNode);

namespace {

constexpr float kSearchRadius = 12, kBeamRadius = 5;
// Among so many snakes, one of at most this length leaves the field.
constexpr size_t kCrowdOfSnakes = 3, kShortSnake = 2;

}  // namespace

// Nodes are used again, and a division calls this on nodes still in play, so it resets timers,
// path, beams and list. The segments of a divided snake therefore start their lifetime anew.
void MachineSnakeNode::Init(MachineSnakeWeapon& owned_by, MachineSnakeNode& leader, Vec2 direction) {
  weapon = owned_by;
  head = leader;
  Begin(owned_by);
  SetPierce(Pierce::All());
  onlyAlive = true;
  GetCollider2D()->SetEnabled(true);
  isSleep = false;
  need_destroy = false;
  timer = 0;
  head_laser_timer = 0;
  next_spawn_bullet_time = owned_by.TailBulletInterval;
  tail_duration = owned_by.tail_duration;
  if (owned_by.MachineSnakeTailExt) tail_duration *= 1 + owned_by.MachineSnakeTailExtTimeFactor;
  pathList.clear();
  beams_.Clear();
  child_nodes.clear();

  if (isHead()) owned_by.head_list.push_back(this);
  // Read before the node joins the list, so the size is its place: 0 for a head, 1 for the first
  // segment.
  ReadNumbers(leader.child_nodes.size());
  leader.child_nodes.push_back(this);
  Face(direction);
  PlaySpineAnim("idle", true);
  UpdateSnakeNodeRender();
}

void MachineSnakeNode::ReadNumbers(size_t place) {
  UpdateBaseData(*weapon);
  if (place == 0) return;
  // At a factor of 0.9 the second segment keeps 0.81 of the damage. A bonus of 0.5 makes that
  // 1.215, and the product is rounded up.
  const float fading = std::pow(weapon->MachineSnakeTailDmgFactor, float(place));
  damage = MulCeil((1 + weapon->MachineSnakeTailDmgParam) * fading, damage);
}

// A body does not outlive its head.
void MachineSnakeNode::OnEnd() {
  const LifeRef<MachineSnakeNode> self = this;
  if (!isHead()) {
    if (head) std::erase(head->child_nodes, self);
    return;
  }
  if (weapon) std::erase(weapon->head_list, self);
  // The list is emptied first because each segment that finishes erases itself from its head's
  // list, which would upset a loop over it. The head is in the list too and must be skipped.
  for (const auto& node : std::exchange(child_nodes, {}))
    if (node && node != self) node->Finish();
}

void MachineSnakeNode::FixedStep(float seconds) {
  timer += seconds;
  UpdateSnakeNodeRender();
  if (isHead())
    HeadStep(seconds);
  else
    BodyStep();
}

// ---- Segments

void MachineSnakeNode::BodyStep() {
  const bool fires =
      weapon->MachineSnakeTailBulletDmgFactor > 0 && (!head->isSleep || weapon->MachineSnakeTailExt);
  if (timer > next_spawn_bullet_time) {
    // The next shot is moved on even if the segment may not fire. Otherwise the missed shots of a
    // sleep would all come out in a row on waking.
    next_spawn_bullet_time += weapon->TailBulletInterval;
    if (fires) weapon->SpawnTailBullet(Position());
  }
  if (timer <= tail_duration) return;
  MachineSnakeNode& leader = *head;
  Explode();
  if (leader.isSleep) weapon->SpawnTailEnergyWave(Position());
  Finish();
  // The finished segment has left the list, so those behind it move up a place without waiting for
  // the head's next step.
  leader.UpdateNodePos();
}

void MachineSnakeNode::Explode() {
  PlayerExplosionEffect(Position(), explode_range);
  if (weapon->MachineSnakeTailExplodeDmgFactor > 0)
    OverlapCircleDamage(Position(), explode_range, weapon->Part(weapon->MachineSnakeTailExplodeDmgFactor));
}

// ---- The head

void MachineSnakeNode::HeadStep(float seconds) {
  UpdateBeams(seconds);
  const float pace = HeadSpeed();
  // A head at rest records nothing. Equal points would pile up in the path and draw the segments
  // together under it.
  if (pace > 0) {
    pathList.push_back(Position());
    // Four nodes at an interval of 10 need no more than 40 points; beyond that the oldest one
    // makes way for each new one.
    if (pathList.size() > child_nodes.size() * size_t(pathInterval)) pathList.erase(pathList.begin());
    UpdateNodePos();
  }
  object().SetPosition(Position() + Dir * (pace * seconds));
  const bool outside = !InBattle<Targets>().PointInView(Position()) || Position().y < TheBattle().enemy_min_y;
  if (outside && !need_destroy) Steer();
}

float MachineSnakeNode::HeadSpeed() const {
  if (!isSleep) return speed();
  // The speed falls evenly to zero: with a stop_time of 1, a quarter of a second before the end
  // the head still runs at a quarter of its speed.
  return timer < next_stop_time ? (next_stop_time - timer) / stop_time * speed() : 0;
}

void MachineSnakeNode::Steer() {
  // The head counts in child_nodes, so this means a head with at most one segment. Once
  // need_destroy is set it is not steered again and starts no more beams.
  if (child_nodes.size() <= kShortSnake && weapon->head_list.size() >= kCrowdOfSnakes) {
    beams_.Clear();
    need_destroy = true;
    return;
  }
  const IAtkable* target =
      InBattle<Targets>().GetNearRandomTarget(Position(), kSearchRadius, weapon->AttackType());
  if (target) return Face(Toward(Position(), target));
  const Vec2 bounced = BounceInside(InBattle<Targets>().Field(), Position(), Dir);
  if (bounced != Dir) Face(bounced);
}

void MachineSnakeNode::Face(Vec2 direction) {
  // Two equal path points give no direction, and the node then keeps the one it had.
  if (direction == Vec2()) return;
  Dir = direction;
  object().PointUp(direction);
}

// Segments that the path does not reach yet stay where they are.
void MachineSnakeNode::UpdateNodePos() {
  // Node i lies i intervals behind the newest point. At an interval of 10 the first segment needs
  // 11 points and takes index 1; the strict comparison ensures that the point before it exists for
  // the direction.
  for (size_t i = 1; i < child_nodes.size() && pathList.size() > i * size_t(pathInterval); ++i) {
    const size_t sample = pathList.size() - i * size_t(pathInterval);
    child_nodes[i]->object().SetPosition(pathList[sample]);
    child_nodes[i]->Face((pathList[sample] - pathList[sample - 1]).Normalized());
  }
}

void MachineSnakeNode::Sleep(bool value) {
  isSleep = value;
  next_stop_time = timer + stop_time;
  if (value)
    beams_.Clear();
  else  // a head may last for the whole fight, in which cards raise its weapon
    for (size_t i = 0; i < child_nodes.size(); ++i) child_nodes[i]->ReadNumbers(i);
  ApplySleep();
}

// With its collider off, a sleeping node meets whoever stands on it anew when it wakes.
void MachineSnakeNode::ApplySleep() {
  for (const auto& node : child_nodes) {
    node->PlaySpineAnim(isSleep ? "idle2" : "idle", true);
    node->GetCollider2D()->SetEnabled(!isSleep || weapon->MachineSnakeWhenCDHeadTailStillDmg);
  }
}

// It looks for new victims only in the first part of each period; running beams go on.
void MachineSnakeNode::UpdateBeams(float seconds) {
  if (isSleep || need_destroy || weapon->HeadLightningDmgFactor <= 0) return;
  head_laser_timer += seconds;
  // With a duration of 2 and a cooldown of 3, the head seeks victims for 2 seconds and starts over
  // after 5.
  if (head_laser_timer > weapon->HeadLightningDuration + weapon->HeadLightningCD) head_laser_timer = 0;
  if (head_laser_timer >= weapon->HeadLightningDuration) return;
  const auto nearest = [this] {
    return InBattle<Targets>().GetNearestEnemy(Position(), Const::TableDefine::MoveLayer::FloorAndInAir,
                                               kBeamRadius);
  };
  beams_.Refill(weapon->HeadLightningTargetCount, nearest, [this](IAtkable& victim) {
    weapon->Emit<MachineSnakeHeadLightning>(weapon->HeadLightningRes, Position(),
                                            [source = weapon, from = head, to = LifeRef<IAtkable>(victim)](
                                                auto& beam) { beam.InitData(*source, to, from); });
  });
}

// ---- Looks and hits

void MachineSnakeNode::UpdateSnakeNodeRender() {
  // Relies on the list never being empty while its head lives. A lone head is also the last node
  // and shows the head_only_obj shape.
  const bool last = head->child_nodes.back().Get() == this;
  head_only_obj->SetActive(isHead() && last);
  head_obj->SetActive(isHead() && !last);
  body_tail_obj->SetActive(!isHead() && last);
  body_obj->SetActive(!isHead() && !last);
  if (move_effect_obj) move_effect_obj->SetActive(isHead() && !isSleep);
}

void MachineSnakeNode::AfterHit(IAtkable& victim, int32_t) {
  if (isHead()) PlayEffect(head_hit_effect, {.at = victim.ActorPosCache});
  if (victim.IsDead) {
    // The wave comes first: SpawnNode() may divide the snake and give this node another head. A
    // sleeping snake still sends waves but does not grow.
    weapon->SpawnEnergyWave(head->Position());
    if (!head->isSleep) weapon->SpawnNode(*head);
  }
  weapon->CountHit();
}
