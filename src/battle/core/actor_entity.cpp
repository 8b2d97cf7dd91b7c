#include "battle/core/actor_entity.h"

#include "engine/render/screen.h"
#include "framework/constants.h"

REGISTER(ActorEntity);
REGISTER(ModelEntity);

namespace {

constexpr Vec2 kUnplaced{-99999, 9999};
constexpr float kFlightToInterface = 0.5f;  // seconds

}  // namespace

// The base would run the updates through the timer service, and register them anew for every life. As an
// engine hook they keep their order, and cost nothing while the entity is parked.
void ActorEntity::OnShow(const std::any&) {
  object().SetLocalPosition(kUnplaced);
  updates_ = IsEnableUpdateEveryFrame();
  updates1S_ = IsEnableUpdate1S();
}

void ActorEntity::Update() {
  const float seconds = Now().step;
  if (updates_) OnUpdateEveryFrame(seconds);
  if (updates1S_ && second_.Tick(seconds)) OnUpdate1S(second_.period);
}

void ActorEntity::OnInitPool() {
  poolState = false;
  if (!PoolHideEntity) {
    SetEnabled(true);
    if (actorCollider) actorCollider->SetEnabled(true);
    if (ownerLayerMask != -1) object().layer = ownerLayerMask;
  }
  ClearTweener();
}

void ActorEntity::OnReleasePool() {
  poolState = true;
  if (PoolHideEntity) {
    SetVisible(false);
  } else {
    SetEnabled(false);
    if (actorCollider) actorCollider->SetEnabled(false);
    if (ownerLayerMask == -1) ownerLayerMask = object().layer;
    object().layer = Const::Layer::PoolsLayer;
  }
  ClearTweener();
}

void ActorEntity::SetWPosition(Vec2 position) {
  if (isRealActor)
    object().SetLocalPosition(position);
  else
    object().SetPosition(position);
}

void ActorEntity::ToUINodeAnim(const Object* element, std::function<void()> onCallBack) {
  if (!element) return;
  const Vec2 target = App::State<engine::Screen>().CanvasToWorld(element->Position());
  auto flight = engine::TweenMoveWorld(object(), target, kFlightToInterface);
  if (onCallBack) flight.Done(std::move(onCallBack));
  AutoKillTweener(flight);
}
