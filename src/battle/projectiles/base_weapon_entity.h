#pragma once
// Base of everything that a weapon puts on the field: bullets, beams, areas, traps, explosions. An entity
// comes from the battle's pool, copies its numbers from the weapon in Begin(), and goes back in Finish().
// Its timers, tweens and coroutines end with that life.
//
// Most kinds derive from Dart (flies straight), Patch (burns at an interval), DamageCollision (hurts by
// touch) or DamageCustom (hurts by circle queries).
#include <optional>

#include "battle/core/actor_entity.h"
#include "battle/core/battle_types.h"
#include "battle/projectiles/hits.h"
#include "battle/units/passive_additions.h"

class ActorBase;
class BaseWeapon;
namespace engine {
class Animated;
class Particles;
class Trail;
}  // namespace engine

struct BlastOptions {
  int32_t buff = 0;                     // given before the damage
  bool buffFromOwner = false;           // its source is the owner instead of the weapon
  bool hooks = false;                   // the damage goes through DamageEvent, so Raise and AfterHit apply
  const std::string* effect = nullptr;  // instead of explosionRes
};

class BaseWeaponEntity : public ActorEntity {
 public:
  // Hit attributes that take the weapon's knock-back away.
  static constexpr HurtAttriData kNoPush{.NotUseWeaponHitback = true};

  // ---- Set in the template
  std::string explosionRes;  // the effect of its blasts
  bool modifySize = true;    // it is scaled to `range`; templates are one unit across
  float weaponStayTime = 2;  // seconds it may be stuck in the fence

  // ---- Copied from the weapon
  Ref<BaseWeapon> parent;  // an enemy's projectile outlives its weapon
  LifeRef<ActorBase> owner;
  int32_t damage = 0;
  float duration = 0;  // seconds
  float range = 0;     // diameter
  float _speed = 0;
  bool IsInit = false;      // between Begin() and Finish()
  bool OpenUpdate = false;  // CustomUpdate() runs

  float speed() const { return _speed * SpeedScale(); }
  Vec2 Position() const { return object().Position(); }
  bool hitEnemy() const { return hitEnemy_; }
  void SetActorType(bool hitEnemy);         // false: it hits the hero, the wall and summons
  void UpdateBaseData(BaseWeapon& weapon);  // reads the weapon's numbers again
  void ModifySpeed(float factor) { _speed = speed() * factor; }
  void DamageUp(float share);  // rounds up

  // Its time is up or it is used up. A kind adds its last act and then calls Finish().
  virtual void DestoryThis();
  void Finish();  // ends this life without that act; a second call does nothing
  // From now on Finish() hides it for its weapon to use again (see Reserve) instead of releasing it.
  void KeepInReserve() { reserved_ = true; }

  // A damage below 1 stands for the entity's own.
  void DamageEvent(IAtkable& victim, int32_t dmg = 0);
  virtual void HitDamage(IAtkable& victim, int32_t dmg);

  // Contacts that child colliders pass on (contact_relays.h).
  virtual void SubTriggerEvent(engine::Collider&) {}
  virtual void SubTriggerStayEvent(engine::Collider&) {}
  virtual void WeaponTriggerEvent(engine::Collider&) {}

  void WeaponStuck(bool enter);    // the fence says so
  virtual bool CheckStuckState();  // unused: counts this frame; true once it has been stuck for too long

  // ---- Looks
  void SetScale(float size);  // trails follow
  void SetTrailRenderWidth(float width);
  void ResetEffect(bool play);          // clears trails and stops or restarts particles
  engine::Animated* SpineAnim() const;  // its first animated figure; may be null
  // Plays an animation of that figure and returns its length; 0 if there is none.
  float PlaySpineAnim(std::string_view name, bool loop = false);
  void PlayerExplosionEffect(Vec2 at, std::optional<float> size = {}) const;

  engine::Collider* GetCollider2D() override { return weponCollider.Get(); }
  void OnInitPool() override;
  void OnReleasePool() override;

  // ---- Unused: nothing in the game calls these
  // Reads one number again, or sets it to a value above 0. Unless forced, at most once a second.
  void SyncPassiveData(PassiveType type, float value, bool force);
  void ModifyDamage(float factor);  // truncates
  void ModifyDuration(float factor) { duration *= factor; }
  void LifeRecovery();                                // heals the owner by the weapon's EffectLifeRecovery
  void HitDamageCirt(IAtkable& victim, int32_t dmg);  // a sure critical hit
  // How far it flies in a time, and a little more.
  static float GetReflectDis(float speed, float seconds, float offset) { return speed * seconds + offset; }

 protected:
  // Starts a life: copies the weapon's numbers and switches the updates on. Every set-up begins with it.
  void Begin(BaseWeapon& weapon, bool sized);
  void Begin(BaseWeapon& weapon) { Begin(weapon, modifySize); }
  // Runs once at the end of every life, whatever ended it, but not when the battle is taken down. Counts,
  // lists and companions are settled here.
  virtual void OnEnd() {}

  // The three steps run only between Begin() and Finish().
  virtual void FixedStep(float /*seconds*/) {}  // before every physics step
  virtual void CustomUpdate(float /*seconds*/) {}
  virtual void LateStep(float /*seconds*/) {}
  virtual bool IsViewoutDestory() const { return true; }  // it ends far outside the view
  virtual float SpeedScale() const { return 1; }
  Task<> EndAfter(float seconds);  // Spawn it for what only has to vanish in time
  static Delay Wait(float seconds) { return Delay(std::max(seconds, 0.0f)); }

  // ---- One hit: onlyAlive, Raise, the damage, AfterHit
  bool onlyAlive = false;
  std::optional<HurtAttriData> hurt;
  PopTextType pop = PopTextType::None;
  virtual int32_t Raise(IAtkable& /*victim*/, int32_t dmg) { return dmg; }  // a bonus against this victim
  virtual void AfterHit(IAtkable& /*victim*/, int32_t /*dmg*/) {}           // buffs, what a kill brings
  void Strike(IAtkable& victim, int32_t dmg);  // the damage alone, without any of the above

  // ---- Finding victims on the side it hits. Sizes are diameters.
  Hits Around(Vec2 at, float size) const;
  Hits Inside(const engine::Collider& shape) const;
  // Hurts everybody in a circle. A damage of 0 stands for the entity's own.
  void OverlapCircleDamage(Vec2 at, float size, int32_t dmg, const BlastOptions& options = {});
  void OverlapCircleDamageCrit(float size, int32_t dmg);  // unused
  // The same with its explosion effect, scaled to the circle.
  void Blast(Vec2 at, float size, int32_t dmg, const BlastOptions& options = {});
  uint32_t layerMask() const;
  std::string_view actorTag() const;

  // Called every frame between Begin() and Finish(); decides whether CustomUpdate() runs.
  virtual void FrameStep(float seconds);
  void OnCreate() override;

 private:
  friend class BaseWeapon;
  ActorBase* Attacker() const;  // its owner, or a stand-in for an enemy who has died; may be null
  struct Node : engine::Link {
    BaseWeaponEntity* entity = nullptr;
  };

  void PhysicsStep() final;
  void Update() final;
  void LateUpdate() final;
  bool Running();
  void CheckView();
  void EndThisLife();

  bool hitEnemy_ = true;
  bool needs_weapon_ = false, reserved_ = false, stuck = false;
  uint32_t count = 0;  // frames it has seen
  float stayTime = 0;
  double SyncPassiveTime = 0;
  Node in_weapon_;  // its place in the weapon's list
  Ref<engine::Collider> weponCollider;
  float view_margin_ = 0;
  std::vector<Ref<engine::Trail>> trailRenderer;
  std::vector<Ref<engine::Particles>> particles;
  std::vector<std::pair<Ref<engine::Animated>, std::string>> spineEffect;  // each with its first animation
  DESCRIBE_MORE(ActorEntity, explosionRes, modifySize, weaponStayTime)
};

// An entity with nothing added.
class EffectAreaBase : public BaseWeaponEntity {
  DESCRIBE_MORE(BaseWeaponEntity)
};
