#pragma once
// Unused: no template of the game has it, and no code calls it.
// Components that artists put on templates to show, hide and restart things by time.
#include "engine/render/particles.h"
#include "framework/objects/component_base.h"

// Shows one object, and after a delay another in its place.
class DelayObjectChangeShow : public GameComponent {
 public:
  Ref<Object> InitShowObj, DelayShowObj;
  float delayShowTime = 1;
  DESCRIBE(InitShowObj, DelayShowObj, delayShowTime)

 private:
  void CpnEnable() override;
  void Update() override;
  void CpnDisable() override;
  double swap_at_ = 0;  // game time
};

// Activates its objects one after another, with a random pause before each.
class RandomActive : public ComponentBase {
 public:
  void Active(Ref<Object> obj);  // one object, after such a pause

  float delayFixed = 0.25f;
  Vec2 RandomTime{0, 0.5f};  // least and most seconds on top of delayFixed
  std::vector<Ref<Object>> objList;
  DESCRIBE(delayFixed, RandomTime, objList)

 private:
  void CpnEnable() override;
  void CpnDisable() override;
  void Update() override;
  float NextPause() const;
  size_t next_ = 0;
  float wait_ = 0;
};

// Blinks an object. A phase of 0 seconds lasts forever.
class ObjectShowHide : public ComponentBase {
 public:
  Ref<Object> TargetObject;
  float ShowTime = 1, HideTime = 1;
  bool show = false;
  DESCRIBE(TargetObject, ShowTime, HideTime, show)

 private:
  void CpnStart() override { TargetObject->SetActive(show); }
  void Update() override;
  float tickTime = 0;
};

// Destroys its object after `Duration` seconds, unless it loops.
class ArtEffect : public ComponentBase {
 public:
  bool isLoop = false;
  float Duration = 15;
  DESCRIBE(isLoop, Duration)

 private:
  void Update() override;
  float curTime = 0;
};

// Restarts the listed particle emitters whenever it is enabled.
class EffectRoot : public ComponentBase {
 public:
  std::vector<Ref<engine::Particles>> particles;
  DESCRIBE(particles)

 private:
  void CpnEnable() override;
};

// Restarts the animation on its object whenever it is enabled.
class AutoReplayAnimation : public ComponentBase {
  void CpnEnable() override;
  DESCRIBE()
};
