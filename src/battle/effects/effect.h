#pragma once
// A pooled visual effect: sparks, explosions, buff marks, shields, warnings. It restarts its particles,
// sequences and skeletons whenever it is shown, can call back at its moment of impact, and returns to the
// pool by itself when asked to. The short way to show one:
//
//   PlayEffect("Puff", {.at = enemy.HeadPos()});
//   PlayEffect(name, {.parent = &hero, .autoReturn = false}, [this](Effect& aura) { aura_ = aura; });
#include <optional>

#include "battle/core/battle_entity_pool.h"
#include "engine/ui/graphic.h"

namespace engine {
class Particles;
}  // namespace engine
class SequenceAnimation;
class SpineEffect;

class Effect : public ActorEntity {
 public:
  ENUM(Orientation, None = 0, Right = 1, Left = 2);

  Orientation DefaultOrient = Orientation::None;  // the way its art points
  float destroyTime = 2;                          // its lifetime, unless particles give one
  float EffectEventTime = 0.5f;                   // seconds until the hit event
  float speed = 0.1f;                             // for kinds that move
  Ref<engine::Label> count;                       // shows the stacks of a buff; optional

  // Places it at `target` or `start` and shows it; mirrors the art when both are given. Returns its lifetime,
  // or 0 without `autoReturn`.
  float SetEffect(Vec2 start, Vec2 target, bool useTarget, bool autoReturn);
  void SetParent(Object& parent);  // shows it there
  void SetParent(Object& parent, Vec2 start, Vec2 target, bool autoDelete);
  void SimpleSetPos(Vec2 pos, bool local);
  void SetOrientation(Vec2 start, Vec2 target);
  void SetHitEvent(std::function<void()> callBack);  // called once, EffectEventTime from now
  void SetOverlayTimes(int32_t value);
  void Flicker();

  // Returns it to the pool shortly after so many seconds; 0 means its own lifetime. Returns the whole delay.
  float AutoReturnPool(float destoryTime = 0);
  void AutoDestory();  // the same, but it leaves the scene
  void Clear() { BattleEntityPool::Release(this); }

  virtual void CustomUpdate(float /*elapsed*/) {}
  // Contacts of its colliders, also of those on children when it has a body.
  virtual void SubTriggerEnter2D(engine::Collider& /*collision*/) {}
  virtual void SubTriggerStay2D(engine::Collider& /*collision*/) {}

  void OnShow(const std::any& userData) override;
  void OnInitPool() override;
  bool IsEnableUpdateEveryFrame() override { return true; }
  void OnUpdateEveryFrame(float elapsed) override;
  DESCRIBE_MORE(ActorEntity, DefaultOrient, destroyTime, EffectEventTime, speed, count)

 protected:
  void OnEnable() override;
  void OnTriggerEnter(engine::Collider& other) override { SubTriggerEnter2D(other); }
  void OnTriggerStay(engine::Collider& other) override { SubTriggerStay2D(other); }
  Ref<Object> Root;  // its first child: the art that is mirrored

 private:
  float Lifetime(float seconds) const;
  std::vector<Ref<engine::Particles>> particles;
  std::vector<Ref<SequenceAnimation>> sequenceAnimation;
  std::vector<Ref<SpineEffect>> spineEffect;
  std::function<void()> EffectHitEvent;
  double eventTriggerTime = 0;
  Vec2 scale_{1, 1};  // of the template
};

// Where and how PlayEffect shows an effect.
struct EffectOptions {
  Vec2 at = {};                   // in the world, or relative to the parent
  ActorEntity* parent = nullptr;  // it hangs on this one and goes back to the pool with it
  std::optional<Vec2> scale = {};
  bool autoReturn = true;
  EntityType type = EntityType::Effect;
  Owner owner = {};  // nothing is shown once it has ended; by default the parent's life, else the battle
};

// Takes an effect from the pool, places it and hands it to `shown`. An empty name does nothing.
template <class Shown>
void PlayEffect(std::string_view name, const EffectOptions& options, Shown shown);
inline void PlayEffect(std::string_view name, const EffectOptions& options) {
  PlayEffect(name, options, [](Effect&) {});
}

// ---- Implementation

// What a request of PlayEffect keeps until its effect arrives.
struct EffectPlacement {
  explicit EffectPlacement(const EffectOptions& options);
  static Owner OwnerOf(const EffectOptions& options);
  bool Apply(Effect& effect) const;  // false: the parent's life has ended, and the effect has gone back

  LifeRef<ActorEntity> parent;
  Vec2 at;
  std::optional<Vec2> scale;
  bool hangs;
  bool autoReturn;
};

template <class Shown>
void PlayEffect(std::string_view name, const EffectOptions& options, Shown shown) {
  if (name.empty()) return;
  auto arrived = [placement = EffectPlacement(options), shown = std::move(shown)](Effect& effect) mutable {
    if (placement.Apply(effect)) shown(effect);
  };
  BattleEntityPool::Get<Effect>(name, options.type, EffectPlacement::OwnerOf(options), std::move(arrived));
}
