/*
 * Loads and removes the fence and chooses its place. FencePos doubles as the mark that a fence is
 * wanted: it is set before loading starts, and curFence follows when loading is done. Remove
 * clears both, which is how a load still under way learns that it came too late.
 */
#include "battle/scene/boss_fence.h"

#include "battle/scene/fence.h"
#include "battle/units/hero.h"
#include "framework/loading/actor_loaders.h"
#include "util/random.h"

namespace {
constexpr float kAheadOfHero = 3;
}  // namespace

Vec2 BossFence::GetBossEventPos() {
  const Battle& battle = TheBattle();
  const Vec2 born = battle.bornPosition();
  if (battle.mapType == MapType::Rect || !battle.controlHero) return born;
  const Vec2 hero = battle.controlHero->object().Position();
  // With the hero at (2, 10) and born.x at 0, a vertical map gives (0, 13) and the remaining types
  // give (2, 13).
  return {battle.mapType == MapType::Vertical ? born.x : hero.x, hero.y + kAheadOfHero};
}

Task<> BossFence::BattleWalls(std::string templateName) {
  Remove();
  FencePos = GetBossEventPos();
  const Ref<ActorEntity> fence = co_await Utils::Actor::LoadFence(templateName);
  if (!Stands()) co_return Utils::Actor::RemoveScenesEntity(fence);  // its boss has fallen meanwhile
  Utils::Actor::RemoveScenesEntity(std::exchange(curFence, fence));  // an earlier one may have come late
  if (fence)
    fence->object().SetPosition(FencePos);
  else
    FencePos = {};  // nobody waits for it
}

void BossFence::Remove() {
  Utils::Actor::RemoveScenesEntity(std::exchange(curFence, nullptr));
  FencePos = {};
}

// The caller must make sure that there is a hero.
Vec2 BossFence::GetCommnadMovePos(float range) const {
  const Vec2 hero = TheBattle().controlHero->object().Position();
  const auto* fence = dynamic_cast<const Fence*>(curFence.Get());
  if (!fence) return hero;
  std::vector<Vec2> near = fence->MovePoints();
  std::erase_if(near, [&](Vec2 point) { return (point - hero).LengthSquared() > range * range; });
  return near.empty() ? hero : Utils::RandomList(near);
}
