#pragma once
// What artists put on effects and parts of screens.
#include "engine/render/sequence.h"
#include "engine/render/skeleton.h"
#include "framework/objects/component_base.h"

// Turns its object all the time.
class RotationObject : public GameComponent {
 public:
  bool clockwise = false;
  float speed = 300;       // degrees a second
  bool real_time = false;  // also while the game pauses
  void Update() override;
  DESCRIBE(clockwise, speed, real_time)
};

// A loading mark, such as the one of a page of the main screen.
// Unused: no template of the game has it.
class DealyLoading : public GameComponent {
 public:
  Ref<Object> LoadingObject;  // turns by a RotationObject
  void SetLoadingState(bool loading) { LoadingObject->SetActive(loading); }
  DESCRIBE(LoadingObject)
};

// Pictures one after another, started anew whenever an effect is used again.
class SequenceAnimation : public engine::Sequence {
 public:
  void ReStart(std::function<void()> call = {});  // called at the end, unless it is a loop
  DESCRIBE_MORE(engine::Sequence)

 private:
  void OnStart() override;
};

// The figures of an effect: they start anew together, each hides at the end of its animation.
class SpineEffect : public ComponentBase {
 public:
  void ReStart();  // only while its own switch is on
  // Blinks until stopped, `time` seconds each way.
  void Flicker(bool stop, float time);
  void ClearTweener() { flicker_.Kill(); }
  DESCRIBE()

 private:
  void Update() override;
  void CpnAwake() override;
  std::vector<Ref<engine::Skeleton>> spineList;
  engine::TweenHandle flicker_;
};

// Dims an effect for players who want to see more of the battle.
class ArtFadeout : public ComponentBase {
 public:
  float fadevalue = 0.5f;
  float Factor() const;  // for an effect that sets its own alpha; 1 while the setting is off
  void CpnEnable() override;
  DESCRIBE(fadevalue)

 private:
  std::optional<float> full_alpha_;  // the template's
};

// A darkness around the hero, in two sizes.
class DarkViewMask : public GameComponent {
 public:
  Ref<Object> normalView, expandView;
  void SetView(int32_t view);  // above 0: the larger one
  DESCRIBE(normalView, expandView)
};
