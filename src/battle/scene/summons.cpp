#include "battle/scene/summons.h"

#include "battle/actors/actor_base.h"
#include "battle/scene/targets.h"
#include "util/collections.h"
#include "util/random.h"

namespace {

constexpr float kLeft = -3;
constexpr float kRight = 3.1f;
constexpr float kBottom = 2;
constexpr float kTop = 13.5f;
constexpr float kReachBeyondRange = 3.5f;
constexpr float kMinDistance = 2;  // between two summons
constexpr int kTries = 7;
constexpr Vec2 kLastResort{1, 1};

}  // namespace

void Summons::AddSummonItem(ActorBase* summon) { AllSummons.push_back(summon); }

void Summons::RemoveSummonItem(ActorBase* summon) {
  if (!summon) return;
  std::erase_if(AllSummons, [&](const LifeRef<ActorBase>& other) { return !other || other.Get() == summon; });
  Vacate(summon->object().Position());
}

void Summons::Vacate(Vec2 spot) { Utils::Collections::ListRemove(taken_, spot); }

Vec2 Summons::GetRandomPosition(float attackRange) {
  return {Utils::Fight().Range(kLeft, kRight), Utils::Fight().Range(kBottom, attackRange)};
}

bool Summons::IsPositionValid(Vec2 position) const {
  return std::ranges::none_of(taken_, [&](Vec2 taken) { return (taken - position).Length() < kMinDistance; });
}

Vec2 Summons::GetSummonRandomPos(float attackRange) {
  for (int i = 0; i < kTries; ++i) {
    const Vec2 spot = GetRandomPosition(std::min(attackRange + kReachBeyondRange, kTop));
    if (IsPositionValid(spot)) return taken_.emplace_back(spot);
  }
  IAtkable* enemy = InBattle<Targets>().GetRandomEnemy(Const::TableDefine::MoveLayer::Floor);
  return taken_.emplace_back(enemy ? enemy->ActorPosCache : kLastResort);
}

ActorBase* Summons::Within(Vec2 pos, float range) const {
  for (const LifeRef<ActorBase>& summon : AllSummons)
    if (summon && summon->Alive() && (summon->WPosition() - pos).Length() <= range + summon->Radius)
      return summon.Get();
  return nullptr;
}
