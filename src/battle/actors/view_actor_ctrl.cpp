/*
 * Culls an actor by its distance from the logic camera. OnStart collects the active children;
 * after that UpdateView passes one on/off decision to EnableActor, which applies it to components
 * and children alike.
 */
#include "battle/actors/view_actor_ctrl.h"

#include "battle/actors/auto_flip.h"
#include "battle/battle.h"
#include "battle/core/actor_entity.h"
#include "battle/scene/scene_camera.h"
#include "util/scene_objects.h"

REGISTER(ViewActorCtrl);

void ViewActorCtrl::OnStart() {
  // Children that start inactive stay off the list, so waking the actor does not switch them on.
  for (const auto& child : object().children())
    if (child->Active()) ChildObjects.push_back(child.get());
  IsInit = true;
}

void ViewActorCtrl::UpdateView() {
  if (!IsInit || stop) return;
  EnableActor((Battle::LogicCamera()->CameraPostion - object().Position()).Length() <= cullDistance);
}

void ViewActorCtrl::EnableActor(bool enable) {
  if (auto* actor = object().Find<ActorEntity>()) actor->ActorSleep = !enable;
  if (auto* collider = object().Find<engine::Collider>()) collider->SetEnabled(enable);
  if (auto* flip = object().Find<AutoFlip>()) flip->SetEnabled(enable);
  if (auto* body = object().Find<engine::Body>()) body->simulated = enable;
  for (const Ref<Object>& child : ChildObjects) Utils::SetObjActive(child, enable);
}
