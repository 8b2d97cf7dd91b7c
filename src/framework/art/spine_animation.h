#pragma once
// Through this heroes, weapons and effects play their animations: on the skeleton, or sequence of pictures,
// that stands here or below.
#include "engine/render/animated.h"
#include "framework/objects/component_base.h"

class SpineAnimation : public ComponentBase {
 public:
  void PlayLoop(const std::string& name);
  // Once. The callback gets the name of what completes, also of a loop that is started later, until the next
  // Play or ClearEvent.
  void Play(const std::string& name, std::function<void(const std::string&)> overCall = {});
  void ClearEvent() { _PlayOverCallBack = {}; }
  void ChangeSkin(std::string_view skinName);  // an unknown skin changes nothing
  void ChangePart(std::string_view slot, const std::string& part);
  void SetTimeScale(float timescale);
  std::string AnimationName() const;          // of what plays, or played last
  float Length(std::string_view name) const;  // seconds at normal speed; 0: there is none

  engine::Animated* Spine() const;  // may be empty
  DESCRIBE()

 private:
  engine::Animated* Start(const std::string& name, bool loop);
  void OnSpineAnimComplete(const std::string& name);
  std::function<void(const std::string&)> _PlayOverCallBack;
  mutable Ref<engine::Animated> spine_;
};

namespace Utils::Weapon {

// Both accept null. The duration is in seconds, and 0.5 when the component or the animation is missing.
void PlaySpineAni(const Ref<SpineAnimation>& component, const std::string& AniName, bool IsLoop);
float GetTargetAniDuration(const Ref<SpineAnimation>& component, std::string_view AniName);

}  // namespace Utils::Weapon
