#pragma once
// Short animations that celebrate something on a screen. The template UpgradeBurst is a ready-made one.
#include "engine/render/animated.h"
#include "framework/objects/component_base.h"

// Shows a hidden effect, plays one animation of it, and hides it again. Returns at once when the effect or
// the animation is missing, so that nobody waits for ever.
Task<> PlayOnce(Ref<engine::Animated> effect, std::string animation = "animation");

// Several effects that play together when something has been upgraded.
class CommonUpgradeAni : public ComponentBase {
 public:
  void PlayAni(bool startPlay = true);  // false stops and hides them

  std::vector<Ref<engine::Animated>> ani;
  DESCRIBE(ani)

 private:
  void CpnAwake() override { PlayAni(false); }
};
