/*
 * Finds the moving parts of a pooled effect, places it, and sends it back when its time is up.
 * OnShow gathers the particles, sequences and skeletons below the object, and OnEnable starts
 * those same lists over. The effect stays hidden until SimpleSetPos gives it a position, so every
 * way of placing it ends up there. PlayEffect keeps an EffectPlacement while the pool fetches the
 * effect, then applies it on arrival. Timed returns take their delay from Lifetime.
 */
#include "battle/effects/effect.h"

#include "engine/render/particles.h"
#include "framework/art/art_parts.h"
#include "framework/loading/actor_loaders.h"

REGISTER(Effect);

namespace {

constexpr float kLinger = 0.2f;  // seconds that an effect stays beyond its lifetime
constexpr float kFlickerSeconds = 0.25f;

template <class T>
std::vector<Ref<T>> RefsBelow(const Object& object) {
  const std::vector<T*> all = object.AllBelow<T>();
  return {all.begin(), all.end()};
}

}  // namespace

void Effect::OnShow(const std::any& userData) {
  ActorEntity::OnShow(userData);
  SetVisible(false);
  PoolHideEntity = true;
  particles = RefsBelow<engine::Particles>(object());
  sequenceAnimation = RefsBelow<SequenceAnimation>(object());
  spineEffect = RefsBelow<SpineEffect>(object());
  if (!object().children().empty()) Root = object().children().front().get();
  // Noted before placing can overwrite it; OnInitPool puts it back for the next use.
  scale_ = object().LocalScale();
}

void Effect::OnInitPool() {
  ActorEntity::OnInitPool();
  // A hit event that never fired in an earlier use would otherwise go off in this one.
  EffectHitEvent = {};
  object().SetLocalScale(scale_);
}

void Effect::OnEnable() {
  for (auto& system : particles) system->Play();
  for (auto& sequence : sequenceAnimation) sequence->ReStart();
  for (auto& figure : spineEffect) figure->ReStart();
}

void Effect::OnUpdateEveryFrame(float elapsed) {
  CustomUpdate(elapsed);
  // The member is emptied before the call, so the event fires once and the callback may set a new
  // one without losing it.
  if (EffectHitEvent && !poolState && Now().game > eventTriggerTime) std::exchange(EffectHitEvent, {})();
}

// ---- Placing

float Effect::SetEffect(Vec2 start, Vec2 target, bool useTarget, bool autoReturn) {
  SimpleSetPos(useTarget ? target : start, false);
  // A zero vector means that the point was not given; the art then keeps the way it faces.
  if (start != Vec2{} && target != Vec2{}) SetOrientation(start, target);
  return autoReturn ? AutoReturnPool() : 0;
}

void Effect::SetParent(Object& parent) {
  object().SetParent(&parent, false);
  SimpleSetPos({}, true);
}

void Effect::SetParent(Object& parent, Vec2 start, Vec2 target, bool autoDelete) {
  SetParent(parent);
  if (start == Vec2{} || target == Vec2{})
    object().SetLocalScale(1);
  else
    SetOrientation(start, target);
  if (autoDelete) AutoReturnPool();
}

void Effect::SimpleSetPos(Vec2 pos, bool local) {
  if (local)
    object().SetLocalPosition(pos);
  else
    object().SetPosition(pos);
  SetVisible(true);
}

void Effect::SetOrientation(Vec2 start, Vec2 target) {
  if (DefaultOrient == Orientation::None || !Root) return object().SetLocalScale(1);
  const float x = (target - start).Normalized().x;
  if (x == 0) return;
  // Art that points left, with a target to the right, gives true == true and is mirrored; art that
  // points right gives false == true and is not.
  const bool mirrored = (DefaultOrient == Orientation::Left) == (x > 0);
  Root->SetLocalScale({mirrored ? -1.0f : 1.0f, 1});
}

// ---- What it shows and does

void Effect::SetHitEvent(std::function<void()> callBack) {
  EffectHitEvent = std::move(callBack);
  eventTriggerTime = Now().game + EffectEventTime;
}

void Effect::SetOverlayTimes(int32_t value) {
  if (count) count->text = std::to_string(value);
}

void Effect::Flicker() {
  for (auto& figure : spineEffect) figure->Flicker(false, kFlickerSeconds);
}

// ---- Lifetime

float Effect::Lifetime(float seconds) const {
  // Asked for 0 with particles of 1.5 and 3 seconds, the result is 3.2; without particles a
  // destroyTime of 2 gives 2.2. Asked for 1, it is 1.2 whatever the particles last.
  if (seconds <= 0)
    for (auto& system : particles) seconds = std::max(seconds, system->duration);
  return (seconds > 0 ? seconds : destroyTime) + kLinger;
}

float Effect::AutoReturnPool(float destoryTime) {
  const float maxTime = Lifetime(destoryTime);
  CallAfter(maxTime, [this] { Clear(); });
  return maxTime;
}

void Effect::AutoDestory() {
  CallAfter(Lifetime(0), [this] { Utils::Actor::RemoveScenesEntity(this); });
}

// ---- PlayEffect

EffectPlacement::EffectPlacement(const EffectOptions& options)
    : parent(options.parent),
      at(options.at),
      scale(options.scale),
      hangs(options.parent),
      autoReturn(options.autoReturn) {}

Owner EffectPlacement::OwnerOf(const EffectOptions& options) {
  if (options.owner != Owner()) return options.owner;
  return options.parent ? LifeOf(*options.parent) : BattleEntityPool::Whole();
}

bool EffectPlacement::Apply(Effect& effect) const {
  // `hangs` remembers that a parent was asked for. An empty `parent` alone would look like an
  // effect without one, and its relative position would be taken as a place in the world.
  if (hangs && (!parent || parent->poolState)) {
    effect.Clear();
    return false;
  }
  // SetParent moves it to the parent's origin, so the offset has to come afterwards.
  if (hangs) effect.SetParent(parent->object());
  effect.SimpleSetPos(at, hangs);
  if (scale) effect.object().SetLocalScale(*scale);
  if (autoReturn) effect.AutoReturnPool();
  return true;
}
