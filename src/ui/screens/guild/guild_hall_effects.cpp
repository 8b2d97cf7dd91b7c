/*
 * Moves the flower effects and the chest. StepToward is the chase shared by the flying flower and
 * the returning chest. The chest lies still, bounces away and comes back, with isPick and GoHero
 * telling these phases apart, and its arrival sends the claim. The reach and pop effects follow
 * their target instead and destroy themselves when their time is up.
 */
#include "ui/screens/guild/guild_hall_effects.h"

#include "battle/units/hero.h"
#include "data/guild/guild_square.h"
#include "ui/screens/guild/scene_guild.h"

REGISTER(FlowerFlyEffect);
REGISTER(FlowerReachEffect);
REGISTER(FlowerPopEffect);
REGISTER(GuildSceneBox);

namespace {

constexpr float kFlowerReach = 1;
constexpr float kPopHeight = 2, kPopSeconds = 0.5f;
constexpr float kPickDistance = 1, kBounceDistance = 2, kChestReach = 0.5f;

float Distance(const Object& a, const Object& b) { return (a.Position() - b.Position()).Length(); }

// Moves one step toward the target, never past it. Returns the distance that is left.
float StepToward(Object& mover, const Object& target, float step) {
  const Vec2 way = target.Position() - mover.Position();
  mover.SetPosition(mover.Position() + way.Normalized() * std::min(step, way.Length()));
  return Distance(mover, target);
}

}  // namespace

// The target is tested before each step, so a null one ends the flight early.
Task<> FlowerFlyEffect::FlyTo(Ref<Object> target) {
  while (target && StepToward(object(), *target, speed * Now().step) >= kFlowerReach) co_await NextStep();
}

void FlowerReachEffect::CpnStart() {
  CallAfter(destoryTime, [this] { object().Destroy(); });
}

void FlowerReachEffect::LateUpdate() {
  if (target) object().SetPosition(target->Position());
}

void FlowerPopEffect::CpnStart() {
  // The rise is given to effetRoot because LateUpdate keeps setting the position of the object
  // itself and would overwrite it there.
  engine::TweenMove(*effetRoot, {0, kPopHeight}, kPopSeconds).Done([this] { object().Destroy(); });
}

void FlowerPopEffect::LateUpdate() {
  if (target) object().SetPosition(target->Position());
}

void GuildSceneBox::SetPosition(Vec2 position) {
  Show();
  object().SetPosition(position);
}

void GuildSceneBox::Update() {
  const auto hall = SceneGuild::Instance();
  if (!hall || !hall->controlHero) return;
  const Object& hero = hall->controlHero->object();
  if (GoHero) return GoHerAnimtion(hero);
  if (!isPick && Distance(object(), hero) < kPickDistance) Pick(hero);
}

void GuildSceneBox::Pick(const Object& hero) {
  // Set before the bounce starts: until GoHero is set as well, Update then does nothing, and a
  // hero still close by cannot start a second bounce.
  isPick = true;
  const Vec2 away = (object().Position() - hero.Position()).Normalized();
  engine::TweenMoveWorld(object(), object().Position() + away * kBounceDistance, moveOutTime).Done([this] {
    GoHero = true;
  });
}

void GuildSceneBox::GoHerAnimtion(const Object& hero) {
  if (StepToward(object(), hero, moveBackSpd) < kChestReach) PickEvent();
}

void GuildSceneBox::PickEvent() {
  // Cleared so that no later Update gets back here and claims again.
  GoHero = false;
  Spawn(Global<GuildSquare>().RpcGuildRecvChest());
  Hide();
}
