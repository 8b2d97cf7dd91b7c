#pragma once
// Base of the weapons whose hero lets fire grow around him during his opening animation, throws it piece by
// piece, and closes the cast when the last piece has left.
#include "battle/weapons/casting_weapon.h"
#include "battle/weapons/conjured.h"

template <class Ball>
class FireVolleyWeapon : public CastWeapon<VolleyData> {
 public:
  // Set in the template.
  Vec2 rotate_pos;                      // the centre around which they grow, from the weapon
  float rotate_dis = 1.5f;              // their distance from it
  float rotate_land_anim_delay = 0.5f;  // least seconds from the launch to the closing animation

 protected:
  virtual void SpawnBullet(float grow_seconds) = 0;  // fills fireBalls

  Task<> Cast() override {
    co_await Play("atk1");
    PlayLoop("atk2");
    SpawnBullet(AnimationLength("atk1"));
    co_await Charge(AttackAnimAhead);
    Launch();
    co_await Frames(rotate_land_anim_delay);
    co_await Until([this] { return !Firing(); });
    fireBalls.Clear();
    co_await Close("atk3");
  }

  Conjured<Ball> fireBalls;
  DESCRIBE_MORE(CastWeapon<VolleyData>, rotate_pos, rotate_dis, rotate_land_anim_delay)
};
