/*
 * Small parts for effects: turning, replaying picture sequences and figures, blinking, dimming and
 * swapping two views. Restarting an effect resets what its last run left behind, such as
 * callbacks, hidden figures or a blink.
 */
#include "framework/art/art_parts.h"

#include "engine/services/settings.h"
#include "framework/constants.h"
#include "util/setting.h"

REGISTER(RotationObject);
REGISTER(DealyLoading);
REGISTER(SequenceAnimation);
REGISTER(SpineEffect);
REGISTER(ArtFadeout);
REGISTER(DarkViewMask);

void RotationObject::Update() {
  const float turn = speed * (real_time ? Now().real_step : Now().step);
  object().SetLocalAngle(object().LocalAngle() + (clockwise ? -turn : turn));
}

void SequenceAnimation::OnStart() {
  if (animation.empty()) Play(First());
}
void SequenceAnimation::ReStart(std::function<void()> call) {
  // Drops the callback of an earlier run, which would otherwise be called again at the end of this
  // one.
  Completed.Clear();
  if (Play(First()) && !loop && call) Completed.Add(LifeOf(*this), [call](auto&) { call(); });
}

void SpineEffect::CpnAwake() {
  for (auto* spine : object().AllBelow<engine::Skeleton>()) spineList.push_back(spine);
}
void SpineEffect::ReStart() {
  if (!object().Active()) return;
  for (auto& spine : spineList) {
    if (!spine) continue;
    // Update has hidden the figures whose animation ended, so they are shown before they play.
    spine->object().SetActive(true);
    spine->Play(spine->animation, spine->loop);
  }
  Flicker(true, 0);
}
void SpineEffect::Flicker(bool stop, float time) {
  auto set = [this](float alpha) {
    for (auto& spine : spineList)
      if (spine) spine->color = Color{}.Faded(alpha);
  };
  flicker_.Kill();
  if (stop)
    set(1);
  else
    flicker_ = Tween(LifeOf(*this), 1, 0.5f, time, set, {.times = -1, .back_and_forth = true});
}
void SpineEffect::Update() {
  std::erase_if(spineList, [](auto& spine) { return !spine; });
  for (auto& spine : spineList)
    if (spine->Done() && !spine->loop) spine->object().SetActive(false);
}

float ArtFadeout::Factor() const {
  return Utils::Setting::Get(Const::LocalSettingKey::EffectFadeout, false) ? fadevalue : 1;
}

void ArtFadeout::CpnEnable() {
  // Remembered once: dimming the current alpha at each enabling would add up, from 0.8 to 0.4 to
  // 0.2.
  if (!full_alpha_) full_alpha_ = object().alpha;
  object().alpha = *full_alpha_ * Factor();
}

void DarkViewMask::SetView(int32_t view) {
  normalView->SetActive(view <= 0);
  expandView->SetActive(view > 0);
}
