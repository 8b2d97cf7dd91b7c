#pragma once
// The view of one tutorial step: the cover, a pointer, a speaker whose text types itself, and the skip
// buttons. A row of the Guide table names its template. It runs in real time, so that it works over a paused
// battle.
#include "ui/framework/screen.h"
#include "ui/screens/tutorial/guide_mask.h"

class GuidePrefab : public ComponentBase {
 public:
  void SetGuideInfo(Row<DRGuide> row, Ref<Object> target);
  bool TakesTaps() const { return shown_ && CanClick && !ending_; }
  Ref<Object> Target() const { return target_; }

  void OnClickClose();  // ends the step
  void OnClickSkip();   // ends its whole lesson
  void OnClickSkipAllGuide();

  Ref<CircleGuideController> circleMask;
  Ref<Object> finger, RoleObject, SkipBtn, SkipAllBtn;
  Ref<Object> SkipCloseTag;  // shown once the step may be closed
  Ref<Label> descLabel;
  float TextSpeed = 0;          // seconds a character; 0: the constant
  float WaitClickTime = 0;      // seconds before a tap counts
  float DelayFinish = 0;        // seconds from the tap to the end
  bool SimpleClick = false;     // the step is not recorded, so it comes again
  bool GuideCompClick = false;  // it ends by GuideComponent::ExternalEventClick, not by the tap
  DESCRIBE(circleMask, finger, RoleObject, SkipBtn, SkipAllBtn, SkipCloseTag, descLabel, TextSpeed,
           WaitClickTime, DelayFinish, SimpleClick, GuideCompClick)
  ACTIONS(OnClickClose, OnClickSkip, OnClickSkipAllGuide)

 private:
  void Update() override;
  void GuideStart();
  void ExternalGuideClick(int32_t id);
  Task<> NextGuide();
  float Age() const { return float(Now().real - created_); }

  Row<DRGuide> table;
  Ref<Object> target_;
  double created_ = 0;
  bool shown_ = false, CanClick = true, ending_ = false;
};
