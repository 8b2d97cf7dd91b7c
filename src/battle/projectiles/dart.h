#pragma once
// A projectile that flies straight and hurts what it touches, until its life or its pass-throughs are used
// up. A kind that adds nothing needs no class: its weapon launches a plain Dart and sets `damage`.
#include <limits>

#include "battle/projectiles/damage_collision.h"

struct Flight {
  static constexpr float kForever = std::numeric_limits<float>::infinity();

  Pierce hits = Pierce::Weapon();
  bool onePerFrame = true;    // of several enemies that it meets in one frame only the first is hit
  bool sized = true;          // scaled to the weapon's range
  bool jitter = false;        // starts a little to one side, so that a volley does not look like one shot
  std::optional<float> life;  // seconds; without one the weapon's duration
};

class Dart : public DamageCollision {
 public:
  Vec2 Dir;

  void Launch(BaseWeapon& weapon, Vec2 direction, const Flight& flight = {});
  void TurnTo(Vec2 direction);
  void OnInitPool() override;

 protected:
  // After Launch(), for one that takes the place of another.
  void AppearAtOnce();
  virtual Vec2 Movement(float seconds) { return Dir * (speed() * seconds); }  // of one step
  virtual void Flying(float /*seconds*/) {}  // after the move, if it has life left: bounce, drop, turn back
  void FixedStep(float seconds) override;
  void FrameStep(float seconds) override;

 private:
  // Fades in, so that a volley does not hide the heroes. One that has waited beside its hero is seen already.
  void Appear(float seconds);

  Vec2 last_movement_;
  int64_t arrived_ = 0;   // the frame in which it came from the pool
  float shown_for_ = 0;   // seconds
  float full_alpha_ = 1;  // lower where the player wants fainter effects
  DESCRIBE_MORE(DamageCollision)
};
