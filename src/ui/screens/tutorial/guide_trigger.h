#pragma once
// Marks a widget as the target of a tutorial step: `+GuideTrigger guideID=101` in its template.
#include "framework/objects/component_base.h"

struct DRGuide;

// For a widget that several steps point at. It has one child with a marker for each, and only the step with
// the highest Priority that is still due registers.
class GuidePriority : public Component {
 public:
  int32_t GetPriorityGuide() const;  // 0: none
  DESCRIBE()
};

class GuideTrigger : public ComponentBase {
 public:
  virtual void ExternalTriggerGuide();  // registers a marker that does not do so by itself
  void OnClickGuideTarget();            // ends a step whose view has GuideCompClick
  bool isOver = true;                   // setting it cancels a registration that is waiting

  int32_t guideID = 0;
  bool ExternalTrigger = false;
  Ref<GuidePriority> priority;  // its object is then the target
  DESCRIBE(guideID, ExternalTrigger, priority)
  ACTIONS(OnClickGuideTarget)

 private:
  void CpnAwake() override;
  Task<> Register();
  bool MayRegister(const DRGuide& row);
  Object& Target() { return priority ? priority->object() : object(); }
};
