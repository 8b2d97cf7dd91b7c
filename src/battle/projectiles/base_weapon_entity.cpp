/*
 * Runs the life of pooled projectiles and area effects and deals their damage. Begin copies the
 * weapon's numbers and opens the updates, each of which asks Running first whether this life goes
 * on. Finish ends it through the pool or, for a reserved entity, by hiding it, and EndThisLife
 * does the common clean-up. Hits go through Attacker, which settles in whose name the victim takes
 * damage.
 */
#include "battle/projectiles/base_weapon_entity.h"

#include "battle/actors/actor_base.h"
#include "battle/core/factors.h"
#include "battle/effects/effect.h"
#include "battle/scene/targets.h"
#include "battle/units/passive_additions.h"
#include "battle/weapons/base_weapon.h"
#include "engine/render/animated.h"
#include "engine/render/line.h"
#include "engine/render/particles.h"

REGISTER(EffectAreaBase);

namespace {

constexpr uint32_t kViewCheckFrames = 5;
constexpr float kViewDistance = 3;    // it ends this far outside the view
constexpr float kOddShapeMargin = 5;  // assumed radius of a collider that is neither circle nor box
constexpr double kSyncPassiveWait = 1;

// The attacker of a shot whose archer has died. It is dead, too, so that nobody is paid back for the shot.
struct FallenArcher {
  ActorBase& actor = Object::New("FallenArcher", &TheBattle().object(), false).Add<ActorBase>();
  FallenArcher() {
    actor.IsDead = true;
    actor.actorType = ActorType::EnemyNormal;
  }
};

// For a box only the edge radius counts, not its width or height.
float ViewMargin(const engine::Collider* collider) {
  if (const auto* circle = dynamic_cast<const engine::CircleCollider*>(collider)) return circle->radius;
  if (const auto* box = dynamic_cast<const engine::BoxCollider*>(collider)) return box->edgeRadius;
  return kOddShapeMargin;
}

}  // namespace

// ---- Life

void BaseWeaponEntity::OnCreate() {
  ActorEntity::OnCreate();
  PoolHideEntity = true;
  PoolReturnRoot = true;
  in_weapon_.entity = this;
  weponCollider = object().FindBelow<engine::Collider>();
  view_margin_ = ViewMargin(weponCollider.Get());
  for (auto* trail : object().AllBelow<engine::Trail>()) trailRenderer.push_back(trail);
  for (auto* system : object().AllBelow<engine::Particles>()) particles.push_back(system);
  // The starting animation is remembered, since OnInitPool has to play it again for each new life.
  for (auto* figure : object().AllBelow<engine::Animated>())
    spineEffect.push_back({figure, figure->animation});
}

void BaseWeaponEntity::OnInitPool() {
  ActorEntity::OnInitPool();
  // A former life may have changed the target side or left the entity stuck.
  hitEnemy_ = true;
  WeaponStuck(false);
  for (const auto& [figure, animation] : spineEffect)
    if (figure && !animation.empty()) figure->Play(animation);
}

void BaseWeaponEntity::Begin(BaseWeapon& weapon, bool sized) {
  ResetEffect(true);
  // This must come before the scaling, which uses the range copied here.
  UpdateBaseData(weapon);
  in_weapon_.Join(weapon.entities_);
  // An enemy's shot flies on when its weapon is gone; Attacker then covers for the missing owner.
  needs_weapon_ = weapon.weaponActor != WeaponActorType::Enemy;
  if (sized) SetScale(range);
  IsInit = true;
  OpenUpdate = true;
}

void BaseWeaponEntity::UpdateBaseData(BaseWeapon& weapon) {
  parent = weapon;
  owner = weapon.owner();
  damage = weapon.damage();
  duration = weapon.duration();
  range = weapon.range();
  _speed = weapon.speed();
}

void BaseWeaponEntity::DestoryThis() { Finish(); }

Task<> BaseWeaponEntity::EndAfter(float seconds) {
  co_await Wait(seconds);
  DestoryThis();
}

void BaseWeaponEntity::Finish() {
  // Only the unreserved go back to the pool here. A reserved one is recycled and hidden, and if it
  // is already inactive a second call does nothing.
  if (!reserved_) return BattleEntityPool::Release(this);
  if (!object().Active()) return;
  EndThisLife();
  object().Recycle();
  SetVisible(false);
}

void BaseWeaponEntity::OnReleasePool() {
  reserved_ = false;
  EndThisLife();
  ActorEntity::OnReleasePool();
}

void BaseWeaponEntity::EndThisLife() {
  in_weapon_.Leave();
  OpenUpdate = false;
  // Clearing IsInit in the same step makes OnEnd run once per life, even if both Finish and
  // OnReleasePool come through here.
  if (std::exchange(IsInit, false)) Guard("projectile", [this] { OnEnd(); });
  ResetEffect(false);
}

// ---- Steps

// Kinds on the player's side read their weapon all the time, so they end with it.
bool BaseWeaponEntity::Running() {
  if (IsInit && needs_weapon_ && !parent) Finish();
  // Read again, as Finish may just have cleared it.
  return IsInit;
}

void BaseWeaponEntity::PhysicsStep() {
  if (Running()) FixedStep(engine::Clock::kPhysicsStep);
}

void BaseWeaponEntity::Update() {
  if (!Running() || Now().step == 0) return;
  FrameStep(Now().step);
  // The step may have ended this life, so IsInit is tested again. The view is checked at counts 4,
  // 9, 14 and so on.
  if (IsInit && ++count % kViewCheckFrames == kViewCheckFrames - 1) CheckView();
}

void BaseWeaponEntity::FrameStep(float seconds) {
  if (OpenUpdate) CustomUpdate(seconds);
}

void BaseWeaponEntity::LateUpdate() {
  if (Running() && Now().step > 0) LateStep(Now().step);
}

void BaseWeaponEntity::CheckView() {
  if (!weponCollider || !IsViewoutDestory()) return;
  // A circle of radius 0.5 ends once its centre is more than 3.5 outside the view.
  if (InBattle<Targets>().ViewPortDistance(Position()) - view_margin_ > kViewDistance) DestoryThis();
}

void BaseWeaponEntity::WeaponStuck(bool enter) {
  stuck = enter;
  stayTime = 0;
}

bool BaseWeaponEntity::CheckStuckState() {
  // Each call adds a frame's time, so call it once per frame.
  if (stuck) stayTime += Now().step;
  return stuck && stayTime > weaponStayTime;
}

// ---- Numbers

void BaseWeaponEntity::SyncPassiveData(PassiveType type, float value, bool force) {
  // Unforced calls pass at most about once a second, with one timer for all types. Forced ones
  // neither heed nor move it.
  if (!force) {
    if (SyncPassiveTime > 0 && Now().game <= SyncPassiveTime + kSyncPassiveWait) return;
    SyncPassiveTime = Now().game;
  }
  if (!parent) return;
  // In all three cases a value of 0 or less brings back the weapon's current number.
  if (type == PassiveType::DamageUp) damage = value > 0 ? Trunc(value) : parent->damage();
  if (type == PassiveType::ProjectileSpeed) _speed = value > 0 ? value : parent->speed();
  if (type == PassiveType::Range) range = value > 0 ? value : parent->range();
}

// Takes the whole factor and rounds down: 1.5 turns 101 into 151.
void BaseWeaponEntity::ModifyDamage(float factor) { damage = MulTrunc(factor, damage); }

// Takes only the increase and rounds up: 0.5 turns 101 into 152.
void BaseWeaponEntity::DamageUp(float share) { damage = MulCeil(1 + share, damage); }

void BaseWeaponEntity::LifeRecovery() {
  if (!parent || !owner) return;
  parent->addHpTag = true;
  // A share of the owner's maximum, rounded up: 0.01 of 250 heals 3.
  if (parent->EffectLifeRecovery > 0)
    owner->RecoveryHp(Ceil(parent->EffectLifeRecovery * float(owner->MaxHp())));
}

// ---- Hits

void BaseWeaponEntity::SetActorType(bool hitEnemy) { hitEnemy_ = hitEnemy; }

uint32_t BaseWeaponEntity::layerMask() const {
  return hitEnemy_ ? Const::Layer::EnemyLayerMask : Const::Layer::HeroLayerMask;
}

std::string_view BaseWeaponEntity::actorTag() const { return hitEnemy_ ? Const::EnemyTag : Const::HeroTag; }

void BaseWeaponEntity::DamageEvent(IAtkable& victim, int32_t dmg) {
  // With a weapon, any number below 1 stands for the entity's own damage. Without one only 0 does,
  // and a negative number is passed on.
  const bool own = parent ? dmg < 1 : dmg == 0;
  HitDamage(victim, own ? damage : dmg);
}

ActorBase* BaseWeaponEntity::Attacker() const {
  // A kind that needs its weapon gets null without an owner, and the hit functions then do
  // nothing.
  if (owner || needs_weapon_) return owner.Get();
  ActorBase& fallen = InBattle<FallenArcher>().actor;
  // One fallen archer serves the whole battle, so its position is set anew for each hit.
  fallen.ActorPosCache = Position();
  return &fallen;
}

void BaseWeaponEntity::HitDamage(IAtkable& victim, int32_t dmg) {
  ActorBase* attacker = Attacker();
  if (!attacker || (onlyAlive && victim.IsDead)) return;
  // Raised before the damage is dealt, so the victim and AfterHit get the same number.
  dmg = Raise(victim, dmg);
  if (hurt)
    victim.TakeDamage(*attacker, dmg, *hurt, parent.Get());
  else
    victim.TakeDamage(*attacker, dmg, parent.Get(), pop);
  AfterHit(victim, dmg);
}

// The short way: no Raise, no AfterHit, no test of onlyAlive and no number shown.
void BaseWeaponEntity::Strike(IAtkable& victim, int32_t dmg) {
  if (ActorBase* attacker = Attacker()) victim.TakeDamage(*attacker, dmg, parent.Get(), PopTextType::None);
}

// Only marks the damage as critical; the caller must have multiplied it already.
void BaseWeaponEntity::HitDamageCirt(IAtkable& victim, int32_t dmg) {
  if (ActorBase* attacker = Attacker()) victim.TakeDamage(*attacker, dmg, parent.Get(), PopTextType::CritDmg);
}

// The size is a diameter: 3 reaches 1.5 from the centre.
Hits BaseWeaponEntity::Around(Vec2 at, float size) const { return Hits::InCircle(at, size / 2, layerMask()); }

Hits BaseWeaponEntity::Inside(const engine::Collider& shape) const {
  return Hits::Touching(shape, layerMask());
}

void BaseWeaponEntity::OverlapCircleDamage(Vec2 at, float size, int32_t dmg, const BlastOptions& options) {
  if (dmg == 0) dmg = damage;
  for (IAtkable* victim : Around(at, size)) {
    // The buff is given before the damage, so it is already on the victim when the hit lands. The
    // giver is either the owner or the weapon.
    if (options.buff > 0 && options.buffFromOwner) victim->AddBuffCustom(owner.Get(), options.buff);
    if (options.buff > 0 && !options.buffFromOwner) victim->AddBuffCustom(options.buff, parent.Get());
    if (options.hooks)
      DamageEvent(*victim, dmg);
    else
      Strike(*victim, dmg);
  }
}

void BaseWeaponEntity::OverlapCircleDamageCrit(float size, int32_t dmg) {
  for (IAtkable* victim : Around(Position(), size)) HitDamageCirt(*victim, dmg == 0 ? damage : dmg);
}

void BaseWeaponEntity::Blast(Vec2 at, float size, int32_t dmg, const BlastOptions& options) {
  // The effect is scaled by the same size that the damage uses as its diameter.
  PlayEffect(options.effect ? *options.effect : explosionRes, {.at = at, .scale = Vec2{size, size}});
  OverlapCircleDamage(at, size, dmg, options);
}

// ---- Looks

void BaseWeaponEntity::PlayerExplosionEffect(Vec2 at, std::optional<float> size) const {
  PlayEffect(explosionRes, {.at = at, .scale = size ? std::optional(Vec2{*size, *size}) : std::nullopt});
}

void BaseWeaponEntity::SetScale(float size) {
  object().SetLocalScale(size);
  SetTrailRenderWidth(size);
}

void BaseWeaponEntity::SetTrailRenderWidth(float width) {
  for (const auto& trail : trailRenderer)
    if (trail) trail->factor = width;
}

void BaseWeaponEntity::ResetEffect(bool play) {
  // Trails are cleared at both ends of a life; otherwise a reused shot could draw a streak from
  // its last position to the new one.
  for (const auto& trail : trailRenderer)
    if (trail) trail->Clear();
  for (const auto& system : particles) {
    if (!system) continue;
    system->Stop(true);
    if (play) system->Play();
  }
}

engine::Animated* BaseWeaponEntity::SpineAnim() const {
  return spineEffect.empty() ? nullptr : spineEffect.front().first.Get();
}

float BaseWeaponEntity::PlaySpineAnim(std::string_view name, bool loop) {
  engine::Animated* figure = SpineAnim();
  // Returns 0 if there is no figure or it cannot play the animation, so a caller that waits for
  // the length goes on at once.
  return figure && figure->Play(name, loop) ? figure->Length(name) : 0;
}
