#include "battle/weapons/earth/slimer_effect.h"

#include "battle/effects/effect.h"
#include "battle/projectiles/motion.h"
#include "battle/scene/targets.h"
#include "battle/weapons/earth/slimer_weapon.h"
#include "engine/async/tween.h"
#include "engine/render/animated.h"
#include "framework/art/art_parts.h"
#include "util/random.h"

REGISTER(SlimerEffect);
REGISTER(SlimerThrow);

namespace {

Vec2 RandomThrow() {
  constexpr int32_t kSideways = 6, kLeastUp = 10, kMostUp = 15;
  return {float(Utils::RandomInt(-kSideways, kSideways)), float(Utils::RandomInt(kLeastUp, kMostUp))};
}

}  // namespace

// ---- The slime

void SlimerEffect::InitData(SlimerWeapon& sent_by, Vec2 direction) {
  weapon = sent_by;
  Begin(sent_by);
  Spawn(Hop(direction * sent_by.JumpDis(), sent_by.JumpCount()));
}

Task<> SlimerEffect::Hop(Vec2 hop, int32_t hops) {
  for (int32_t i = 0; i < hops; ++i) {
    const float seconds = weapon->JumpTime();
    Animate(JumpAnim, false, JumpAnimTime / seconds);
    const Vec2 from = object().LocalPosition();
    if (ArtRoot) ArtRoot->SetLocalScale({hop.x < 0 ? -1.0f : 1.0f, 1});
    const std::vector<Vec2> arc{from + hop / 2 + kUp * jumpHeight, from + hop};
    const engine::TweenHandle flight =
        engine::TweenPath(object(), arc, seconds, {.ease = engine::Ease::Linear});
    co_await flight.Wait();
    Animate(IdleAnim, true, 1);
    PlayerExplosionEffect(Position(), range);
    CastDamage();
    co_await Wait(waitTime);
  }
  Burst();
  DestoryThis();
}

void SlimerEffect::Animate(const std::string& name, bool loop, float speed) {
  if (engine::Animated* figure = SpineAnim()) figure->speed = speed;
  PlaySpineAnim(name, loop);
}

void SlimerEffect::Burst() {
  for (int32_t i = 0; i < weapon->ThrowAmount; ++i) {
    weapon->Emit<SlimerThrow>(
        weapon->ResOtherName(), Position(),
        [thrower = weapon, velocity = RandomThrow()](auto& drop) { drop.InitData(*thrower, velocity); });
  }
  PlayEffect(DestroyEffect, {.at = Position()});
}

// ---- The drop

void SlimerThrow::InitData(SlimerWeapon& thrown_by, Vec2 velocity) {
  Begin(thrown_by);
  SetPierce(Pierce::Count(thrown_by.Passthrough()));
  pop = thrown_by.ThrowCrit ? PopTextType::CritDmg : PopTextType::None;
  _localDirection = velocity;
  object().PointRight(velocity);
  if (rotaionCtrl) rotaionCtrl->speed = velocity.x > 0 ? -rotspd : rotspd;
}

void SlimerThrow::CustomUpdate(float seconds) {
  duration -= seconds;
  if (duration < 0) return DestoryThis();
  _localDirection.y -= G * seconds;
  object().SetPosition(Position() + _localDirection * (seconds * speed()));
}
