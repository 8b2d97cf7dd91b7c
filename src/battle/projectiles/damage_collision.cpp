/*
 * Turns collider contacts into hits and decides what a hit costs the entity. A new contact passes
 * the filters, HitEvent() does the harm, and AfterContact() then counts a pass-through or ends the
 * life. A lasting contact goes through OnTriggerStay() and costs nothing unless an enemy blocks
 * it. StayDamage chooses between the two trigger paths, so a trigger contact never hurts by both.
 */
#include "battle/projectiles/damage_collision.h"

#include "battle/battle.h"
#include "battle/enemies/enemy.h"
#include "battle/units/wall.h"
#include "battle/weapons/base_weapon.h"

REGISTER(DamageCollision);
REGISTER(DefDamageCollision);

namespace MoveLayer = Const::TableDefine::MoveLayer;

namespace {

// The wall is touched by its box. The circle that every actor has lies inside it and would be a second hit.
bool IsSpareCollider(const engine::Collider& collider) {
  const Wall* wall = TheBattle().wall.Get();
  return wall && &collider == wall->actorCollider.Get();
}

}  // namespace

void DamageCollision::OnCreate() {
  BaseWeaponEntity::OnCreate();
  // Hits count `passthrough` down, so the template's number is kept here for Pierce::Template() in
  // later lives.
  template_passthrough_ = passthrough;
}

void DamageCollision::OnInitPool() {
  BaseWeaponEntity::OnInitPool();
  FrameAttackCount = 0;
  // Forgotten without moving the object. A lead left from the last life would make the first
  // Glide() of the new one shift it wrongly.
  lead_ = {};
  IgnoreTargets.clear();
  CoincideEnemys.clear();
}

void DamageCollision::SetPierce(Pierce pierce) {
  // Needs `parent`, which Begin() sets. A Passthrough() of 2 becomes a count of 3, so the third
  // counted hit ends the entity; 0 becomes a count of 0 and sets HitDestory.
  if (pierce.kind == Pierce::kWeapon) pierce = Pierce::Through(parent->Passthrough());
  if (pierce.kind == Pierce::kTemplate) {
    // Only the counter is put back; both flags stay as they are.
    passthrough = template_passthrough_;
  } else {
    usePassthough = pierce.kind == Pierce::kCount && pierce.count >= 1;
    HitDestory = pierce.kind == Pierce::kCount && !usePassthough;
    passthrough = pierce.count;
  }
  if (!HitDestory && !usePassthough) FrameAttckCountLimit = false;  // it protects only what hits use up
  origin_passthrough = passthrough;
}

void DamageCollision::Ignore(IAtkable* victim) {
  if (victim) IgnoreTargets.push_back(victim);
}

void DamageCollision::Glide(Vec2 lead) {
  if (lead == lead_) return;
  // Moves by the change of the lead alone: going from 0.1 to 0.3 adds 0.2. Repeated calls
  // therefore do not add up.
  object().SetLocalPosition(object().LocalPosition() + lead - lead_);
  lead_ = lead;
}

// ---- Contacts

void DamageCollision::OnCollisionEnter(engine::Collider& other) {
  if (!IsInit || !CaleCollision || !OnOtherSide(other)) return;
  IAtkable* victim = other.object().Find<IAtkable>();
  if (!victim || !Reaches(*victim) || EnemyInterceptBallistic(*victim)) return;
  // Read before the hit, so a HitEvent() that sets HitDestory does not end the entity with this
  // same hit.
  const bool ends_on_hit = HitDestory;
  HitEvent(*victim);
  AfterContact(*victim, ends_on_hit);
}

void DamageCollision::OnTriggerEnter(engine::Collider& other) {
  if (CaleCollision) ProcessTriggerEnter(other);
}

void DamageCollision::ProcessTriggerEnter(engine::Collider& other) {
  if (!IsInit || StayDamage) return;
  ProcessTriggerAll(other);
  if (!OnOtherSide(other)) return;
  CustomTriggerEnter(other);
  IAtkable* victim = other.object().Find<IAtkable>();
  // CustomTriggerEnter() may have ended this life, so IsInit is asked again. Reaches() comes last
  // because it can show a miss, which an ignored victim or the wall's spare circle must not cause.
  if (!IsInit || !victim || IsSpareCollider(other) || Ignores(*victim) || !Reaches(*victim)) return;
  // The cap counts when it is asked, so contacts that failed the filters above do not use up the
  // frame's allowance. A blocked shot does.
  if (!WithinFrameCap() || EnemyInterceptBallistic(*victim)) return;
  const bool ends_on_hit = HitDestory;
  HitEvent(*victim);
  ProcessActor(*victim);
  AfterContact(*victim, ends_on_hit);
}

void DamageCollision::OnTriggerStay(engine::Collider& other) {
  if (!StayDamage || !IsInit || !CaleCollision || !OnOtherSide(other)) return;
  IAtkable* victim = other.object().Find<IAtkable>();
  if (!victim || Ignores(*victim) || !Reaches(*victim) || EnemyInterceptBallistic(*victim)) return;
  if (!victim->CheckDamageTime(StayDamageInterval)) return;
  HitEvent(*victim);
  ProcessActor(*victim);
}

void DamageCollision::AfterContact(IAtkable& victim, bool ends_on_hit) {
  // The hit itself may have finished this life, and then nothing is left to count or end.
  if (!IsInit) return;
  if (usePassthough)
    ProcessPassthrough(victim);
  else if (ends_on_hit)
    DestoryThis();
}

void DamageCollision::ProcessPassthrough(IAtkable& victim) {
  // A victim that is already as good as dead costs no pass-through; both conditions must hold.
  if (victim.CannotSearech() && victim.ExpectHp < 1) return;
  // A bulletproof victim ends the entity whatever is left. Otherwise a counter of 3 goes to 2, 1
  // and 0, and ends it at 0.
  if (victim.Bulletproof() || --passthrough <= 0) DestoryThis();
}

// ---- Filters

bool DamageCollision::OnOtherSide(const engine::Collider& other) const { return other.tag() == actorTag(); }

bool DamageCollision::Ignores(const IAtkable& victim) const {
  return std::ranges::any_of(IgnoreTargets, [&](const auto& ignored) { return ignored.Get() == &victim; });
}

// A weapon that cannot reach the victim's move layer shows a miss.
bool DamageCollision::Reaches(IAtkable& victim) const {
  // Without its weapon the entity reaches both layers.
  const int32_t layer = parent ? parent->AttackType() : int32_t(MoveLayer::FloorAndInAir);
  if (layer == MoveLayer::FloorAndInAir || layer == victim.GetMoveLayer()) return true;
  TheBattle().PopText(PopTextType::Miss, 0, victim.ActorPosCache.x, victim.ActorPosCache.y, true);
  return false;
}

bool DamageCollision::WithinFrameCap() {
  if (!FrameAttckCountLimit) return true;
  // The first call in a new frame clears the count. With a maximum of 1, the first contact makes
  // it 1 and passes, and the second makes it 2 and is refused.
  if (std::exchange(AttackFrame, Now().frame) != Now().frame) FrameAttackCount = 0;
  return ++FrameAttackCount <= FrameAttackMax;
}

// An enemy that blocks a shot takes its plain damage and none of its other effects.
bool DamageCollision::EnemyInterceptBallistic(IAtkable& victim) {
  if (!parent || parent->IgnoreInterceptBallistic || !parent->HasDamageType(WeaponAttributeType::Ballistic))
    return false;
  Enemy* enemy = victim.AsEnemy();
  if (!enemy || !enemy->EnemyCanInterceptBallistic()) return false;
  DamageEvent(victim);
  // Runs even if usePassthough is off. Under Pierce::All() the counter starts at 0, so a block
  // takes it to -1 and ends the entity.
  ProcessPassthrough(victim);
  return true;
}

bool DamageCollision::IsCoincideEnemysDmg(const IAtkable& victim) {
  constexpr float kSamePlace = 0.1f;
  const auto close = [&](Vec2 place) { return (place - victim.ActorPosCache).Length() <= kSamePlace; };
  if (std::ranges::any_of(CoincideEnemys, close)) return true;
  CoincideEnemys.push_back(victim.ActorPosCache);
  return false;
}
