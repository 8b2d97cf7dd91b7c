#pragma once
// The dark cover of a tutorial step: its hole, and the taps that pass through it.
#include "engine/ui/pointer.h"
#include "framework/objects/component_base.h"
#include "util/table.h"

struct DRGuide;

// Takes every tap. One that lands on the target is passed on and ends the step of the GuidePrefab above.
class GuideEventPenetrate : public Component, public engine::PointerTarget {
 public:
  // With the row's RayAll the tap goes to what lies in front of the target, such as one of its cells.
  void SetPenetrateTarget(Ref<Object> target, Row<DRGuide> row);

  int Wants() const override { return kPress | kClick; }
  bool OnClick(const engine::Pointer& pointer) override;
  DESCRIBE()

 private:
  bool PassEvent(Vec2 at);  // true when something got the tap

  Ref<Object> target_;
  Row<DRGuide> tableData;
};

// Shrinks the Hole on its object from the size of the screen onto the target, and keeps it there.
class CircleGuideController : public Component {
 public:
  void SetTarget(Ref<Object> target, Row<DRGuide> row);
  void HideMaskSlider();  // no dimming until a target is set
  DESCRIBE()

 private:
  void Update() override;
  void RefreshMask();

  Ref<Object> target_;
  float radius_ = 0, shrinkTime_ = 0.5f, shrinkVelocity_ = 0;
  double lastUpdate_ = 0;  // real time
};
