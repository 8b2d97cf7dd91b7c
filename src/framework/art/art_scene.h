#pragma once
// The scenery of a scene; stands on the root of its template. It can be hidden, dimmed, and play a timeline.
#include "engine/render/timeline.h"
#include "framework/objects/component_base.h"

class ArtScene : public ComponentBase {
 public:
  void SetArtSceneVisible(bool isVisible) { object().SetActive(isVisible); }
  // Fades everything visible to this share of its brightness, in 1 / speed seconds.
  void SetObjectLuminance(float luminance0_1, float luminanceSpeed);
  void ResetObjectLuminanceToDefault() { reset_ = true; }  // twice as fast

  // Logs an error and returns false when the root has no timeline. The timeline is disabled at its end.
  bool PlayTimeline(engine::Asset<engine::MotionSet> asset, float startTime);
  void StopTimeline();

  bool IsEnableUpdateEveryFrame() override { return true; }
  void OnUpdateEveryFrame(float seconds) override;
  DESCRIBE()

 private:
  struct Dimmed {
    Ref<Component> holder;
    Color* color;  // a field of the holder
    Color old_color, new_color;
    float share;  // of the fade
  };
  void CpnStart() override { StopTimeline(); }
  void Dim(Component& holder, Color& color, float luminance);
  std::vector<Dimmed> dimmed_;
  float speed_ = 1;
  bool reset_ = false;
};
