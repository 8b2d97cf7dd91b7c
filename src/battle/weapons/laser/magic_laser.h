#pragma once
// The laser of one shot: a bent line from the hero through his weapon's targets. At every tick it hurts them
// and whoever it crosses; when the main target has moved or changed, it jumps or swings there first. It
// stands at the origin and draws in world coordinates. Its missiles are plain Darts.
#include "battle/projectiles/base_weapon_entity.h"
#include "engine/assets/template.h"
#include "engine/render/line.h"

class MagicLaserWeapon;

class MagicLaserEffect : public BaseWeaponEntity {
 public:
  engine::Prefab hit_effct;  // the mark on each target
  float first_target_hit_effct_sacle = 0.7f, other_hit_effct_sacle = 0.5f;

  void InitData(MagicLaserWeapon& held_by);
  Vec2 Heading() const;  // of its first segment; zero while it has none

 protected:
  void OnCreate() override;
  void CustomUpdate(float seconds) override;
  void OnEnd() override { HideHitEffect(); }

 private:
  enum class LaserState { Attack, FindTarget, Rotate };

  void Attack();
  void RaycastLine();
  void HitTargets();
  void HitMainTarget();
  int32_t Raise(IAtkable& victim, int32_t dmg) override;
  void FindTarget();
  void Rotate(float seconds);

  void RenderLaser();
  void DrawTo(Vec2 main);
  void ShowPoints();
  void ShowHitEffect(size_t index, Vec2 at);
  void HideHitEffect();

  Ref<MagicLaserWeapon> weapon;
  LaserState currState = LaserState::Attack;
  float timer = 0, next_attack_time = 0;  // seconds since the set-up
  float rotate_timer = 0;
  Vec2 rotate_from_pos, last_main_target_pos;
  LifeRef<IAtkable> last_main_target;
  float curr_step = 0;  // of the growing focus
  int32_t kill_amount = 0;
  bool is_exploade = false;

  std::vector<Vec2> points_;
  std::vector<Ref<engine::Line>> lineRenderChildren;  // all follow the same points
  std::vector<Ref<Object>> hit_effct_list;
  DESCRIBE_MORE(BaseWeaponEntity, hit_effct, first_target_hit_effct_sacle, other_hit_effct_sacle)
};
