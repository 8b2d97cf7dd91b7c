/*
 * Runs the beam, the mist at its muzzle and the wall the beam may leave behind. The beam gathers
 * whoever touches it on every update, hurts the gathered victims at the weapon's interval and runs
 * down its duration; when that is spent it raises the wall, if there is one to raise, and destroys
 * itself. The mist only counts down. The wall gathers walkers from trigger contacts, stops them in
 * the physics step and slows them when it returns to the pool.
 */
#include "battle/weapons/ice/ice_cannon.h"

#include "battle/core/factors.h"
#include "battle/enemies/enemy.h"
#include "battle/enemies/enemy_bounds.h"
#include "battle/enemy_skills/enemy_summon_weapon.h"
#include "battle/enemy_skills/enemy_weapon_controler.h"
#include "battle/projectiles/phases.h"
#include "battle/projectiles/quarry.h"
#include "battle/weapons/ice/ice_cannon_weapon.h"
#include "framework/enumerations/battle.h"

REGISTER(IceCannon);
REGISTER(IceCannonDust);
REGISTER(IceWallEffect);

namespace {

// The wall's last stretch, kept for its "end" animation: a wall of 3 seconds starts melting after
// 2.3.
constexpr float kMeltSeconds = 0.7f;

float Facing(float angle) { return angle > 90 ? -1 : 1; }

void EnemyNotSummon(IAtkable& victim) {
  const Enemy* enemy = victim.AsEnemy();
  if (!enemy || !enemy->Weapon()) return;
  for (const Ref<BaseWeapon>& skill : enemy->Weapon()->EquipWeapons)
    if (auto* summons = dynamic_cast<EnemySummonWeapon*>(skill.Get())) summons->IsCanSummon = false;
}

// Adds an actor once and ignores null. Contacts report the same actor again and again, and a
// duplicate in the beam's list would be hurt twice a tick.
template <class T>
void Remember(std::vector<LifeRef<T>>& list, T* actor) {
  if (actor && std::ranges::none_of(list, [actor](const LifeRef<T>& known) { return known.Get() == actor; }))
    list.push_back(actor);
}

}  // namespace

// ---- The beam

void IceCannon::InitIceCannon(IceCannonWeapon& fired_by, Vec2 pos, float angle) {
  weapon = fired_by;
  Begin(fired_by, true);
  object().SetAngle(angle);
  object().SetPosition(pos + OriginPos * Vec2{Facing(angle), 1});
  // Copied at launch, so a wall card taken while the beam burns counts from the next beam on.
  _IceWallDuration = fired_by.IceWallDuration;
  // With no last tick the first update hurts at once instead of after one interval.
  lastTick.reset();
  HitCount = 0;
  Enemies.clear();
}

void IceCannon::CustomUpdate(float seconds) {
  CollectEnemies();
  if (!lastTick || Now().game >= *lastTick + weapon->_dmgInterval) {
    lastTick = Now().game;
    Tick();
  }
  duration -= seconds;
  if (duration > kFrameRounding) return;
  if (_IceWallDuration > 0) LeaveWall();
  DestoryThis();
}

void IceCannon::CollectEnemies() {
  for (IAtkable* touched : Inside(*GetCollider2D())) Remember(Enemies, touched);
}

void IceCannon::Tick() {
  std::erase_if(Enemies, [](const LifeRef<IAtkable>& enemy) { return !enemy || enemy->IsDead; });
  for (const LifeRef<IAtkable>& remembered : Enemies) {
    IAtkable* enemy = remembered.Get();
    if (!CanBeHit(remembered)) continue;
    if (weapon->IsNotSummon) EnemyNotSummon(*enemy);
    // The count rises only for real enemies, because && stops before it for other victims. The
    // bonus therefore goes to one hit of the whole beam, not to the first hit on each enemy. A
    // rate of 0.5 turns 100 damage into 150.
    const float bonus = enemy->AsEnemy() && HitCount++ == 0 ? weapon->FirstHitDmgRate : 0;
    DamageEvent(*enemy, bonus > 0 ? MulTrunc(1 + bonus, damage) : damage);
    Afflict(*enemy, weapon->DmgBuffId, weapon.Get());
    Afflict(*enemy, weapon->SlowBuffId, weapon.Get());
  }
}

void IceCannon::LeaveWall() {
  const auto raise = [cannon = weapon, seconds = _IceWallDuration, at = Position()](IceWallEffect& wall) {
    wall.AutoReturnPool(seconds);
    wall.SetData(seconds - kMeltSeconds, at, *cannon);
  };
  BattleEntityPool::Get<IceWallEffect>(weapon->data->IceWallEffectName, EntityType::Effect, *weapon, raise);
}

// ---- The mist

void IceCannonDust::SetData(IceCannonWeapon& weapon, float angle, Vec2 pos) {
  Begin(weapon, false);
  object().SetPosition(pos + Vec2{OriginPos.x * Facing(angle), range > 1 ? -OriginPos.y : 0});
  if (!SpineNode) return;
  const Vec2 scale = SpineNode->LocalScale();
  SpineNode->SetLocalScale({std::abs(scale.x) * Facing(angle), scale.y});
}

void IceCannonDust::CustomUpdate(float seconds) {
  duration -= seconds;
  if (duration <= 0) DestoryThis();
}

// ---- The wall

void IceWallEffect::SetData(float melts_after, Vec2 pos, IceCannonWeapon& weapon) {
  _weapon = weapon;
  const auto& box = Get<engine::BoxCollider>();
  ColliderSize = box.size;
  // Takes only the height from the beam; minus the collider's own offset brings the box to the
  // middle of the field, whichever side was fired from.
  SimpleSetPos({-box.offset.x, pos.y}, false);
  PlayFigure(object(), "loop", true);
  CallAfter(std::max(melts_after, 0.0f), [this] { PlayFigure(object(), "end"); });
}

void IceWallEffect::SubTriggerStay2D(engine::Collider& other) {
  Enemy* enemy = other.object().Find<Enemy>();
  if (!enemy || enemy->GetMoveLayer() == Const::TableDefine::MoveLayer::InAir) return;
  const Vec2 head = enemy->HeadPos();
  if (std::abs(head.x) >= (ColliderSize.x + enemy->size) / 2) return;
  const float middle = object().Position().y;
  if (head.y >= middle) return Remember(Enemies, enemy);
  // Whoever was more than half through when it rose is put out below it.
  const float inside = head.y - (middle - ColliderSize.y / 2);
  // With the middle at 2 and a height of 1, the lower edge is at 1.5. A head at 1.8 is 0.3 inside,
  // so the enemy moves down by 0.3. He is not remembered and walks on.
  if (inside > 0) enemy->SetPosition(InsideEnemyBounds(enemy->WPosition() - kUp * inside, enemy->size));
}

// Enemies set their velocity in every frame; the last word before they move must be the wall's.
void IceWallEffect::PhysicsStep() {
  for (const LifeRef<Enemy>& enemy : Enemies)
    if (enemy) enemy->StopMove();
}

void IceWallEffect::OnReleasePool() {
  // The slow must go out before the list is cleared, and the list must be empty before the wall is
  // used again, or it would hold enemies of its last use.
  for (const LifeRef<Enemy>& enemy : Enemies)
    if (enemy && _weapon) Afflict(*enemy, _weapon->IceWallSlowBuffID, _weapon.Get());
  Enemies.clear();
  Effect::OnReleasePool();
}
