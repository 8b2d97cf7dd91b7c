#pragma once
// Plays the animations of a skeleton that stands on a screen: once or looping, with a completion callback or
// a timed follow-up. It also tints, greys and fades the figure. No template has one at present: the figures
// that ModelHolder shows play by themselves.
#include "engine/render/skeleton.h"
#include "framework/objects/component_base.h"

class UISpine : public ComponentBase {
 public:
  using Completion = std::function<void(const std::string&)>;  // gets the animation's name

  Ref<engine::Skeleton> spine;  // when not set: the first one here or below
  bool StartPlay = true;        // the skeleton's own animation starts with the first update
  bool StartLoop = true;
  Ref<Object> copyParent;  // where BuildSpine puts its copies
  std::string ResName;     // the animation that they play

  engine::Skeleton* GetSpineSkeletonGraphic();  // null when there is none

  // Each play replaces the callback of the one before.
  void PlayOnce(const std::string& name, Completion done = {});
  void PlayOnce(std::function<void()> done);  // shows the object and plays the starting animation
  void PlayLoop(const std::string& name);     // does not restart the current animation
  // Returns false for an unknown name, and before the first update, where it only sets the starting
  // animation.
  bool PlayAnimation(const std::string& name, bool loop, bool keepTime = false,
                     std::function<void()> done = {});

  void SetColor(engine::Color color);  // keeps the alpha
  void SetAttachment(const std::string& slot, const std::string& part);

  // ---- Unused: nothing in the game calls these
  // Plays one animation for some seconds, then loops `next` from the time reached.
  void PlayForTime(const std::string& name, float seconds, std::string next, bool loop, bool keepTime);
  void PlayToTimeAnimation();                    // switches to that follow-up now
  float GetActionTime(const std::string& name);  // seconds; 0 for an unknown name
  std::string GetCurAction();
  void SetShow(bool show);  // larger and bright, or smaller and dimmed
  void SetAlpha(float alpha);
  void SetGray(bool gray);
  void FadeTo(float alpha, float seconds, std::function<void()> done = {});
  void BuildSpine();  // spawns a copy that plays ResName once and removes itself

  DESCRIBE(spine, StartPlay, StartLoop, copyParent, ResName)

 private:
  void CpnAwake() override;
  void CpnStart() override;
  bool Begin(const std::string& name, bool loop, Completion done);

  Ref<engine::Skeleton> heard_;  // the one whose completions reach done_
  std::string starting_, current_, next_;
  Completion done_;
  SchedulerHandle follow_up_;
  engine::TweenHandle fade_;
  bool started_ = false;
};
