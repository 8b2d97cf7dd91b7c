/*
 * Passes requests for animations, skins, parts and speed to the player on or below the object, and
 * reports completions to the caller. The player is reached through Spine(), which remembers what
 * it finds. Without one, Play and PlayLoop log a warning, and the other requests do nothing or
 * return an empty name or 0.
 */
#include "framework/art/spine_animation.h"

#include "engine/render/skeleton.h"

REGISTER(SpineAnimation);

engine::Animated* SpineAnimation::Spine() const {
  // The search is repeated while nothing is found, so a player that is added later still works.
  if (!spine_) spine_ = object().FindBelow<engine::Animated>();
  return spine_.Get();
}
engine::Animated* SpineAnimation::Start(const std::string& name, bool loop) {
  auto* spine = Spine();
  if (!spine)
    LogWarning("'" + object().name + "' has no skeleton to play '" + name + "'");
  else if (!spine->Play(name, loop))
    LogWarning("'" + object().name + "' has no animation '" + name + "'");
  return spine;
}
void SpineAnimation::PlayLoop(const std::string& name) { Start(name, true); }
void SpineAnimation::Play(const std::string& name, std::function<void(const std::string&)> overCall) {
  // This also drops the earlier callback when the new one is empty.
  _PlayOverCallBack = std::move(overCall);
  if (auto* spine = Start(name, false)) spine->Completed.Add(this, &SpineAnimation::OnSpineAnimComplete);
}
void SpineAnimation::OnSpineAnimComplete(const std::string& name) {
  // Without the copy, a Play inside the callback would overwrite the function that is still
  // running.
  if (const auto call = _PlayOverCallBack) call(name);  // it may play the next one
}
void SpineAnimation::ChangeSkin(std::string_view skinName) {
  // Only skeletons have skins; for a sequence of pictures the cast gives null.
  if (auto* skeleton = dynamic_cast<engine::Skeleton*>(Spine()); skeleton && !skinName.empty())
    skeleton->SetSkin(skinName);
}
void SpineAnimation::ChangePart(std::string_view slot, const std::string& part) {
  if (auto* skeleton = dynamic_cast<engine::Skeleton*>(Spine())) skeleton->SetAttachment(slot, part);
}
void SpineAnimation::SetTimeScale(float timescale) {
  if (auto* spine = Spine()) spine->speed = timescale;
}
std::string SpineAnimation::AnimationName() const { return Spine() ? Spine()->animation : ""; }
float SpineAnimation::Length(std::string_view name) const { return Spine() ? Spine()->Length(name) : 0; }

void Utils::Weapon::PlaySpineAni(const Ref<SpineAnimation>& component, const std::string& AniName,
                                 bool IsLoop) {
  // Playing once from here passes no callback, and so clears the one set before.
  if (component) IsLoop ? component->PlayLoop(AniName) : component->Play(AniName);
}
float Utils::Weapon::GetTargetAniDuration(const Ref<SpineAnimation>& component, std::string_view AniName) {
  constexpr float kUnknownDuration = 0.5f;
  const engine::Animated* spine = component ? component->Spine() : nullptr;
  return spine && spine->Has(AniName) ? spine->Length(AniName) : kUnknownDuration;
}
