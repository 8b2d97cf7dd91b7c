#pragma once
// The scenery of a scene; stands on the root of its template.
#include "engine/ui/graphic.h"
#include "framework/objects/component_base.h"

class ArtScene : public ComponentBase {
 public:
  void SetArtSceneVisible(bool isVisible) { object().SetActive(isVisible); }
  // Everything visible fades to this share of its light; 1 / speed is how many seconds that takes.
  void SetObjectLuminance(float luminance0_1, float luminanceSpeed);
  void ResetObjectLuminanceToDefault() { reset_ = true; }  // twice as fast

  bool IsEnableUpdateEveryFrame() override { return true; }
  void OnUpdateEveryFrame(float seconds) override;
  DESCRIBE()

 private:
  struct Dimmed {
    Ref<engine::Graphic> graphic;
    Color old_color, new_color;
    float share;  // of the way
  };
  std::vector<Dimmed> dimmed_;
  float speed_ = 1;
  bool reset_ = false;
};
