#pragma once
// The head of a machine snake, or a segment of its body. A head runs straight on and turns only outside the
// field; the segments follow its recorded path and burst when their time is up. Nodes belong to their
// weapon's reserve.
#include "battle/projectiles/damage_collision.h"
#include "battle/projectiles/tethers.h"

class MachineSnakeWeapon;

class MachineSnakeNode : public DamageCollision {
 public:
  // Set in the template. It points up, and one of its four shapes shows.
  Ref<Object> head_obj, head_only_obj, body_obj, body_tail_obj;
  Ref<Object> move_effect_obj;  // shows while a head is awake
  Ref<Object> laser_node;       // where beams start
  std::string head_hit_effect;
  int32_t pathInterval = 10;  // physics steps between two nodes
  float explode_range = 2;
  float stop_time = 1;  // seconds in which a head brakes

  Vec2 Dir;
  std::vector<LifeRef<MachineSnakeNode>> child_nodes;  // of a head: itself, then its body from front to tail

  // Makes it the last segment of a head's snake, or a new head if that is itself.
  void Init(MachineSnakeWeapon& owned_by, MachineSnakeNode& leader, Vec2 direction);

  // These are for heads.
  void Sleep(bool value);
  void ApplySleep();  // to all its nodes
  void UpdateNodePos();
  bool Beams(const IAtkable* victim) const { return beams_.Holds(victim); }

 private:
  bool isHead() const { return head.Get() == this; }
  void ReadNumbers(size_t place);  // the farther back in the snake, the less it hurts
  void FixedStep(float seconds) override;
  void BodyStep();
  void HeadStep(float seconds);
  float HeadSpeed() const;
  void Steer();
  void Face(Vec2 direction);
  void UpdateBeams(float seconds);
  void UpdateSnakeNodeRender();
  void Explode();
  void AfterHit(IAtkable& victim, int32_t dmg) override;
  void OnEnd() override;

  Ref<MachineSnakeWeapon> weapon;
  LifeRef<MachineSnakeNode> head;
  float timer = 0;  // seconds since Init()
  // Of a segment
  float tail_duration = 0, next_spawn_bullet_time = 0;
  // Of a head
  std::vector<Vec2> pathList;  // oldest first
  bool isSleep = false;
  bool need_destroy = false;  // it is leaving for good
  float next_stop_time = 0, head_laser_timer = 0;
  Tethers beams_;
  DESCRIBE_MORE(DamageCollision, head_obj, head_only_obj, body_obj, body_tail_obj, move_effect_obj,
                laser_node, head_hit_effect, pathInterval, explode_range, stop_time)
};
