/*
 * Grows a trigger circle with a tween and hurts the enemies whose colliders it meets on the way.
 * InitBomb sets position, damage and first radius before the tween starts, and the end of the
 * tween clears the effect.
 */
#include "battle/effects/bomb_effect.h"

#include "battle/battle.h"
#include "battle/core/factors.h"
#include "battle/enemies/enemy.h"
#include "battle/scene/scene_camera.h"
#include "battle/units/hero.h"

REGISTER(BombEffect);

namespace {

constexpr float kFirstRadius = 0.01f;
constexpr float kShakeSeconds = 0.3f;
constexpr float kShakeFrequency = 5;

}  // namespace

void BombEffect::InitBomb(Vec2 pos) {
  SimpleSetPos(pos, false);
  Battle& battle = TheBattle();
  if (shakeAmplitude > 0) battle.LogicCamera()->CameraShake(shakeAmplitude, kShakeSeconds, kShakeFrequency);
  // Fixed here for the whole blast, even if the hero's attack changes while it grows.
  damage = battle.controlHero ? MulCeil(damageParam, battle.controlHero->Atk()) : 0;
  SetRadius(kFirstRadius);
  // One physics step longer, so that the full circle still touches what it reaches.
  const float seconds = DestoryTime + engine::Clock::kPhysicsStep;
  auto growth = engine::Tween(*this, kFirstRadius, MaxRadius, seconds, [this](float r) { SetRadius(r); });
  growth.Done([this] { Clear(); });
}

void BombEffect::SetRadius(float radius) {
  circleCollider->radius = radius;
  if (!wave) return;
  wave->SetLocalScale(radius * 2);
  // The fourth power delays the fading: at half the radius alpha is still about 0.94, at the full
  // radius it is 0.
  wave->alpha = 1 - std::pow(radius / MaxRadius, 4.0f);
}

void BombEffect::SubTriggerEnter2D(engine::Collider& collision) {
  Enemy* enemy = collision.object().Find<Enemy>();
  Hero* hero = TheBattle().controlHero.Get();
  if (enemy && hero) enemy->TakeDamage(*hero, damage, nullptr, PopTextType::None);
}
