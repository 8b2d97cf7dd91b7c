#include "battle/weapons/earth/spike_trap.h"

#include "battle/core/factors.h"
#include "battle/enemies/enemy.h"
#include "battle/weapons/earth/spike_trap_weapon.h"
#include "engine/render/animated.h"
#include "framework/enumerations/battle.h"
#include "util/random.h"

REGISTER(SpikeTrap);
REGISTER(SpikeTrapBomb);

namespace {

constexpr float kStripWidth = 1.5f;
constexpr Vec2 kStripOffset{0, 0.5f};
constexpr float kSmallestBlast = 0.5f;                     // diameter
constexpr int32_t kLowestAngle = 60, kHighestAngle = 120;  // of a fling
constexpr float kFlingSpin = 1080;                         // degrees

}  // namespace

void SpikeTrap::InitData(SpikeTrapWeapon& raised_by, Vec2 at, SpikeTrapType type) {
  weapon = raised_by;
  Begin(raised_by, false);
  Enemys.clear();
  Vec2 size{range, range};
  switch (type) {
    case SpikeTrapType::Normal:
      size.x = kStripWidth;
      at += kStripOffset;
      break;
    case SpikeTrapType::Bomb:
      size = Vec2{1, 1} * (raised_by.RepleEndDmgRange > 0 ? raised_by.RepleEndDmgRange : kSmallestBlast);
      damage = MulCeil(raised_by.RepleEndRangeDmgParam, damage);
      break;
    case SpikeTrapType::Super:
      damage = MulCeil(raised_by.RangDmgParam, damage);
      break;
  }
  object().SetPosition(at);
  object().SetLocalScale(size);
  Spawn(Process(type, size));
}

Task<> SpikeTrap::Process(SpikeTrapType type, Vec2 size) {
  const float length = SpineAnim() ? PlaySpineAnim(SpineAnim()->First()) : 0;
  co_await Wait(damageTime);
  if (type == SpikeTrapType::Normal)
    HitStrip(size);
  else
    CastDamageOnce(size.x);
  co_await Wait(length - damageTime);
  if (weapon->RangDmgParam > 0) LeaveRing();
  DestoryThis();
}

void SpikeTrap::HitStrip(Vec2 size) {
  for (IAtkable* victim : Hits::InBox({Position(), size}, layerMask()))
    if (std::ssize(Enemys) < weapon->data->EnemyAmount) Enemys.push_back({victim, victim->ActorPosCache});
  for (const Victim& victim : Enemys)
    if (victim.enemy) DamageEvent(*victim.enemy);
  if (weapon->RepelDistance <= 0) return;
  for (const Victim& victim : Enemys) {
    Enemy* enemy = victim.enemy && victim.enemy->Alive() ? victim.enemy->AsEnemy() : nullptr;
    const bool stands_firm =
        !enemy || enemy->actorType == ActorType::EnemyBoss || enemy->actorType == ActorType::EnemyEliteEx;
    if (!stands_firm) Fling(*enemy);
  }
}

// The flight belongs to this life of the enemy, not to the trap. A later one replaces it.
void SpikeTrap::Fling(ActorBase& enemy) const {
  const Vec2 from = enemy.WPosition();
  const Vec2 aimed =
      from + engine::Direction(float(Utils::RandomInt(kLowestAngle, kHighestAngle))) * weapon->RepelDistance;
  const Vec2 landing{std::clamp(aimed.x, -MaxX, MaxX), std::min(aimed.y, MaxY)};
  const auto fly = [&enemy, from, landing](float share) {
    enemy.SetPosition(engine::Lerp(from, landing, engine::Eased(engine::Ease::OutQuad, share)));
    enemy.object().SetAngle(kFlingSpin * share);
  };
  const auto land = [&enemy, flinger = weapon, at_side = std::abs(landing.x) >= MaxX] {
    if (!flinger || enemy.IsDead) return;
    Afflict(enemy, flinger->SlowDownBuffID, flinger.Get());
    if (at_side && flinger->RepleEndRangeDmgParam > 0) flinger->CreateSpikeTrapBomb(enemy);
  };
  engine::Tween(LifeOf(enemy), 0, 1, weapon->data->RepleDuration, fly,
                {.ease = engine::Ease::Linear, .key = "flung"})
      .Done(land);
}

// Where a random survivor stood; the last is drawn only when he is alone.
void SpikeTrap::LeaveRing() {
  std::erase_if(Enemys, [](const Victim& victim) { return !victim.enemy || victim.enemy->IsDead; });
  if (Enemys.empty()) return;
  weapon->CreateSuperSpikeTrap(Enemys[Utils::RandomButLast(Enemys.size())].position);
}
