/*
 * Runs the held laser as a small state machine. Attack waits for the tick, draws the line through
 * the weapon's targets, deals the damage and has the weapon choose its targets again. If the main
 * target's position has changed, FindTarget and then Rotate bring the line there before Attack
 * goes on. The targets live in the weapon, while the laser keeps the drawn points, which also
 * serve for the crossing test, the explosion and the heading of the missiles.
 */
#include "battle/weapons/laser/magic_laser.h"

#include "battle/actors/atkable.h"
#include "battle/core/factors.h"
#include "battle/weapons/laser/magic_laser_weapon.h"
#include "util/contains.h"

REGISTER(MagicLaserEffect);

void MagicLaserEffect::OnCreate() {
  BaseWeaponEntity::OnCreate();
  for (engine::Line* line : object().AllBelow<engine::Line>()) lineRenderChildren.push_back(line);
}

void MagicLaserEffect::InitData(MagicLaserWeapon& held_by) {
  weapon = held_by;
  Begin(held_by, false);
  is_exploade = held_by.is_exploade;
  currState = LaserState::Attack;
  timer = 0;
  // The first tick comes a full interval after the set-up, not at once.
  next_attack_time = held_by._dmgInterval;
  last_main_target_pos = held_by.curr_main_target_pos;
  curr_step = 0;
  kill_amount = 0;
  points_.clear();
  ShowPoints();
}

Vec2 MagicLaserEffect::Heading() const {
  return points_.size() < 2 ? Vec2() : (points_[1] - points_[0]).Normalized();
}

void MagicLaserEffect::CustomUpdate(float seconds) {
  if (timer > duration) return DestoryThis();
  timer += seconds;
  switch (currState) {
    case LaserState::Attack:
      return Attack();
    case LaserState::FindTarget:
      return FindTarget();
    case LaserState::Rotate:
      return Rotate(seconds);
  }
}

// ---- A tick

// Ticks that a swing has held up are made up for, one a frame.
void MagicLaserEffect::Attack() {
  if (timer <= next_attack_time) return;
  next_attack_time += weapon->_dmgInterval;
  // Noted before the damage, so that DrawTo can tell later whether the main target is still the
  // same one.
  last_main_target = weapon->aroundActors.First();
  // Drawing comes first because RaycastLine and the explosion read the points it sets.
  RenderLaser();
  RaycastLine();
  HitTargets();
  HitMainTarget();
  weapon->ReGetTargets();
  if (last_main_target_pos != weapon->curr_main_target_pos) currState = LaserState::FindTarget;
}

// An enemy that several segments cross is hurt by the first.
void MagicLaserEffect::RaycastLine() {
  Hits casted;
  for (size_t end = 1; end < points_.size(); ++end) {
    for (IAtkable* victim : Hits::Along(points_[end - 1], points_[end], layerMask())) {
      // The weapon's own targets are left to HitTargets, or they would be hurt twice in a tick.
      if (weapon->aroundActors.Holds(victim) || Contains(casted, victim)) continue;
      casted.Add(victim);
      // The first segment, from the hero to the main target, does full damage, and the bends
      // behind it do the reflected damage.
      DamageEvent(*victim, end == 1 ? weapon->damage() : weapon->reflect_laser_dmg());
    }
  }
}

void MagicLaserEffect::HitTargets() {
  const auto& targets = weapon->aroundActors.victims();
  for (size_t i = 0; i < targets.size(); ++i) {
    IAtkable* target = targets[i].Get();
    if (!target || target->IsDead) continue;
    DamageEvent(*target, i == 0 ? weapon->damage() : weapon->reflect_laser_dmg());
    Afflict(*target, weapon->MagicLaserEnemyDmgDownBuffId, weapon.Get(),
            weapon->MagicLaserEnemyDmgDownChance);
    // Only kills in this loop count towards the bonus, not those by the crossing line, the focus
    // or the explosion.
    if (target->IsDead) ++kill_amount;
  }
}

// The focus, and the explosion, which also comes when this tick has killed the target.
void MagicLaserEffect::HitMainTarget() {
  const int32_t focus = MulCeil(weapon->main_target_dmg_eff, damage);
  if (IAtkable* main = weapon->aroundActors.First(); main && focus > 0) {
    // With 5 steps and a greatest bonus of 0.5, the third tick has curr_step 2 and adds 2 / 5 *
    // 0.5 = 0.2. The step is not reset when the main target changes, only by InitData.
    const float growth = curr_step / weapon->step_dmg_max_step * weapon->main_target_step_dmg_max_eff;
    DamageEvent(*main, MulCeil(1 + growth, focus));
    if (weapon->main_target_step_dmg_max_eff != 0 && curr_step < weapon->step_dmg_max_step) ++curr_step;
  }
  // The point was stored when the line was drawn, so the place is known even if the target is
  // gone.
  if (is_exploade && points_.size() > 1) Blast(points_[1], weapon->ExplodeRange(), weapon->ExplodeDmg());
}

int32_t MagicLaserEffect::Raise(IAtkable&, int32_t dmg) {
  // With a bonus of 0.1 for each kill, three kills multiply the damage by 1.3.
  return MulCeil(1 + weapon->MagicLaserDmgUpWhenKill_Skin_Param * float(kill_amount), dmg);
}

// ---- Moving on

// Without a target the line rests where the last one stood.
void MagicLaserEffect::FindTarget() {
  HideHitEffect();
  if (last_main_target_pos == Vec2()) last_main_target_pos = weapon->curr_main_target_pos;  // its first one
  DrawTo(last_main_target_pos);
  // Stays in this state and searches again each frame until there is a main target. No tick runs
  // meanwhile, but the laser's lifetime does.
  if (!weapon->IsMainTargetAlive()) return weapon->ReGetTargets();
  currState = LaserState::Rotate;
  rotate_timer = 0;
  // The swing starts where the line rested. The new position is stored at once, so that the next
  // tick compares against it and notices a further move.
  rotate_from_pos = std::exchange(last_main_target_pos, weapon->curr_main_target_pos);
}

void MagicLaserEffect::Rotate(float seconds) {
  constexpr float kNearlyThere = 0.8f;
  rotate_timer += seconds;
  const float swing = weapon->new_target_time;
  // A swing of 0.5 seconds is at 0.2 after 0.1 seconds, and its mark shows once 0.4 seconds have
  // passed. Without a swing time the progress is 1 at once.
  const float progress = swing > 0 ? std::min(rotate_timer / swing, 1.0f) : 1;
  const Vec2 tip = engine::Lerp(rotate_from_pos, weapon->curr_main_target_pos, progress);
  DrawTo(tip);
  if (progress > kNearlyThere) ShowHitEffect(0, tip);
  if (progress >= 1) currState = LaserState::Attack;
}

// ---- Drawing

void MagicLaserEffect::RenderLaser() {
  HideHitEffect();
  points_.assign({weapon->Position()});
  const auto& targets = weapon->aroundActors.victims();
  for (size_t i = 0; i < targets.size(); ++i) {
    // Lost targets behind the main one are left out. The main one keeps its place at its last
    // known position, so that points_[1] still stands for it.
    if (!targets[i] && i > 0) continue;
    points_.push_back(targets[i] ? targets[i]->ActorPosCache : weapon->curr_main_target_pos);
    ShowHitEffect(i, points_.back());
  }
  ShowPoints();
}

// While it only follows the same enemy, the bends behind it stay. They would flicker at every step he takes.
void MagicLaserEffect::DrawTo(Vec2 main) {
  const bool follows = last_main_target && last_main_target.Get() == weapon->aroundActors.First();
  // Drops the bends of an earlier target, or makes room for the two points written next.
  if (!follows || points_.size() < 2) points_.resize(2);
  points_[0] = weapon->Position();
  points_[1] = main;
  ShowPoints();
}

void MagicLaserEffect::ShowPoints() {
  for (const Ref<engine::Line>& line : lineRenderChildren) line->points = points_;
}

void MagicLaserEffect::ShowHitEffect(size_t index, Vec2 at) {
  // Marks are made when first needed and then reused, hidden until they are placed.
  while (hit_effct_list.size() <= index) {
    hit_effct_list.push_back(hit_effct.New(&object()));
    hit_effct_list.back()->SetActive(false);
  }
  Object& mark = *hit_effct_list[index];
  mark.SetPosition(at);
  mark.SetLocalScale(index == 0 ? first_target_hit_effct_sacle : other_hit_effct_sacle);
  mark.SetActive(true);
}

void MagicLaserEffect::HideHitEffect() {
  for (const Ref<Object>& mark : hit_effct_list) mark->SetActive(false);
}
