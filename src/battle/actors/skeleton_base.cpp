/*
 * Plays a skeleton's animations and its reaction to a hit. SetActionType turns an act into an
 * animation name and subscribes to the completion event, whose handler clears the playing flag for
 * acts other than idle. A hit runs a colour fade out and back beside a shake of the art.
 */
#include "battle/actors/skeleton_base.h"

REGISTER(SkeletonBase);

namespace {

constexpr Color kHurtTint{255, 0, 0, 255};
constexpr float kHurtTintSeconds = 0.25f;
constexpr Vec2 kShakeStrength{0.2f, 0.2f};
constexpr float kShakeSeconds = 0.5f;

}  // namespace

void SkeletonBase::SetActionType(ActType act) {
  if (!SpineAnim) return;
  curAct = act;
  _isPlaying = true;
  // The enum's value is the index, so animNames must keep the order of ActType.
  SpineAnim->Play(animNames.at(size_t(act)), act != ActType::die);
  SpineAnim->Completed.Add(this, &SkeletonBase::OnSpineAnimComplete);
}

void SkeletonBase::OnSpineAnimComplete(const std::string& name) {
  if (name != animNames.at(size_t(ActType::idle))) _isPlaying = false;
}

void SkeletonBase::OnDisable() {
  if (SpineAnim) SpineAnim->Completed.Remove(this, &SkeletonBase::OnSpineAnimComplete);
}

void SkeletonBase::Face(bool left) {
  Left = left;
  if (!SpineAnim) return;
  Object& art = SpineAnim->object();
  art.SetLocalScale({left ? -ScaleX : ScaleX, art.LocalScale().y});
}

void SkeletonBase::HurtShake() {
  if (!SpineAnim) return;
  TweenColor(kHurtTint, kHurtTintSeconds);
  auto shake = engine::TweenShake(SpineAnim->object(), kShakeStrength, kShakeSeconds);
  // Puts the art back on its local origin, so that no offset of the shake remains.
  shake.Done([this] { SpineAnim->object().SetLocalPosition({}); });
  AutoKillTweener(shake);
}

void SkeletonBase::TweenColor(Color toColor, float useTime) {
  FadeToColor(toColor, useTime, [this, useTime] { FadeToColor(defaultColor, useTime); });
}

void SkeletonBase::FadeToColor(Color toColor, float useTime, std::function<void()> callback) {
  if (!SpineAnim) return;
  // The starting colour is captured once, so a share of 0.5 gives the midpoint between it and
  // toColor.
  const auto tint = [this, from = SpineAnim->color, toColor](float share) {
    SpineAnim->color = engine::Lerp(from, toColor, share);
  };
  auto fade = engine::Tween(*this, 0, 1, useTime, tint);
  if (callback) fade.Done(std::move(callback));
  AutoKillTweener(fade);
}

void SkeletonBase::OnDead() {
  isDead = true;
  isDelete = true;
}
