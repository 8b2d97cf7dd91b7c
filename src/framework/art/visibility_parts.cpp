/*
 * Shows, hides, replays or removes objects by time or on enabling. The delayed swap and the random
 * sequence set themselves up when enabled and hide their objects when disabled, so each enabling
 * runs them from the start.
 */
#include "framework/art/visibility_parts.h"

#include "engine/render/animated.h"
#include "util/scene_objects.h"

REGISTER(DelayObjectChangeShow);
REGISTER(RandomActive);
REGISTER(ObjectShowHide);
REGISTER(ArtEffect);
REGISTER(EffectRoot);
REGISTER(AutoReplayAnimation);

using Utils::SetObjActive;

void DelayObjectChangeShow::CpnEnable() {
  swap_at_ = Now().game + delayShowTime;
  SetObjActive(InitShowObj, true);
  SetObjActive(DelayShowObj, false);
}
void DelayObjectChangeShow::Update() {
  // Zero means that the swap is done, so it happens once for each enabling.
  if (swap_at_ == 0 || Now().game < swap_at_) return;
  swap_at_ = 0;
  SetObjActive(InitShowObj, false);
  SetObjActive(DelayShowObj, true);
}
void DelayObjectChangeShow::CpnDisable() {
  SetObjActive(InitShowObj, false);
  SetObjActive(DelayShowObj, false);
}

float RandomActive::NextPause() const {
  return delayFixed + App::Current().show.Range(RandomTime.x, RandomTime.y);
}
// Shows a single object after a pause of its own, apart from the list.
void RandomActive::Active(Ref<Object> obj) {
  if (obj) CallAfter(NextPause(), [obj] { SetObjActive(obj, true); });
}
void RandomActive::CpnEnable() {
  next_ = 0;
  wait_ = NextPause();
}
void RandomActive::CpnDisable() {
  for (auto& obj : objList) SetObjActive(obj, false);
}
// Shows the listed objects one by one, with a pause before each, and skips empty entries. A fixed
// delay of 1 and a random time of 0 to 2 give pauses of 1 to 3 s.
void RandomActive::Update() {
  while (next_ < objList.size() && !objList[next_]) ++next_;
  wait_ -= Now().step;
  if (next_ >= objList.size() || wait_ > 0) return;
  objList[next_++]->SetActive(true);
  wait_ = NextPause();
}

void ObjectShowHide::Update() {
  const float phase = show ? ShowTime : HideTime;
  tickTime += Now().step;
  // A time of 0 makes that state last.
  if (phase == 0 || tickTime <= phase) return;
  tickTime = 0;
  show = !show;
  TargetObject->SetActive(show);
}

void ArtEffect::Update() {
  // Looping effects are not removed here.
  if (isLoop) return;
  curTime += Now().step;
  if (curTime >= Duration) object().DestroyNow();
}

void EffectRoot::CpnEnable() {
  for (auto& emitter : particles)
    if (emitter) emitter->Play();
}

void AutoReplayAnimation::CpnEnable() {
  // When no animation is set, the first one plays.
  if (auto* animated = object().Find<engine::Animated>())
    animated->Play(animated->animation.empty() ? animated->First() : animated->animation, animated->loop);
}
