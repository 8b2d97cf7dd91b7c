/*
 * Lays out the fence's pieces when it is shown, displays the warning and swaps it for the pieces
 * three seconds later. Contact with the hero costs him a share of his hit points at intervals, and
 * projectiles with the Stuck tag are told when they enter and leave.
 */
#include "battle/scene/fence.h"

#include "battle/battle.h"
#include "battle/core/factors.h"
#include "battle/projectiles/base_weapon_entity.h"
#include "battle/units/hero.h"
#include "framework/constants.h"
#include "util/geometry.h"
#include "util/scene_objects.h"

REGISTER(EnemyMovePoint);
REGISTER(Fence);

namespace {

constexpr float kWarningSeconds = 3;  // before it rises

void SetStuck(engine::Collider& other, bool stuck) {
  if (other.tag() != "Stuck" || other.object().layer != Const::Layer::WeaponLayer) return;
  if (auto* entity = other.object().Find<BaseWeaponEntity>()) entity->WeaponStuck(stuck);
}

}  // namespace

std::vector<Vec2> EnemyMovePoint::Points() const {
  std::vector<Vec2> points;
  for (const auto& child : object().children()) points.push_back(child->Position());
  return points;
}

std::vector<Vec2> Fence::MovePoints() const {
  const auto* movePoint = object().FindBelow<EnemyMovePoint>();
  return movePoint ? movePoint->Points() : std::vector<Vec2>();
}

void Fence::OnShow(const std::any& userData) {
  ActorEntity::OnShow(userData);
  if (perfab) CreateCircular();
  Raise(false);
  CallAfter(kWarningSeconds, [this] { Raise(true); });
}

void Fence::Raise(bool raised) {
  Utils::SetObjActive(root, raised);
  Utils::SetObjActive(WarningObj, !raised);
}

void Fence::CreateCircular() {
  // Old pieces go first, or showing the fence again would lay a second circle over the first.
  root->DestroyChildren();
  for (int32_t i = 0; i < count; ++i)
    perfab.New(root.Get()).SetLocalPosition(Utils::EvenGetCirclePos(i, count, radius));
}

void Fence::OnTriggerEnter(engine::Collider& other) { SetStuck(other, true); }
void Fence::OnTriggerExit(engine::Collider& other) { SetStuck(other, false); }

void Fence::OnCollisionStay(engine::Collider& other) {
  if (other.object().layer != Const::Layer::HeroLayer || !Battle::Instance() || !TheBattle().CheckHeroVaild())
    return;
  // Contact is reported again and again while it lasts. The first touch hurts at once, since
  // hurtTime is still empty. After a hit at 5.0 seconds and with an interval of 0.1, the next one
  // comes after 5.1.
  if (hurtTime && Now().game <= *hurtTime + DmgInterval) return;
  hurtTime = Now().game;
  Hero& hero = *TheBattle().controlHero;
  // With Dmg at 5 and a maximum of 230 this is 11.5, cut to 11.
  hero.Hurt(Trunc(double(Dmg) * double(hero.MaxHp()) / 100));
}
