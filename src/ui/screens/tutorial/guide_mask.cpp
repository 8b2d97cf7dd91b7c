/*
 * Moves the hole in the cover of a tutorial step and decides which taps go through it. SetTarget
 * gives the target to the GuideEventPenetrate on the same object and opens the hole wide, and
 * Update then shrinks it and follows the target. A tap runs from OnClick to PassEvent, and only if
 * that settles it is the view above told to close, unless the view waits for its own event.
 */
#include "ui/screens/tutorial/guide_mask.h"

#include "engine/ui/covering.h"
#include "engine/ui/hole.h"
#include "tables/function_unlock_tables.h"
#include "ui/screens/tutorial/guide_prefab.h"

REGISTER(GuideEventPenetrate);
REGISTER(CircleGuideController);

namespace {

constexpr float kNoDimming = 9999;

// One step of a critically damped spring that arrives in about `time` seconds.
float SmoothDamp(float value, float goal, float& velocity, float time, float elapsed) {
  if (time <= 0) return goal;
  // From 100 to 0 at rest, with time 1 and elapsed 0.5: omega is 2, decay about 0.37 and pull 100,
  // so the result is 200 * 0.37, about 74.
  const float omega = 2 / time, decay = std::exp(-omega * elapsed);
  const float pull = (velocity + omega * (value - goal)) * elapsed;
  velocity = (velocity - omega * pull) * decay;
  return goal + (value - goal + pull) * decay;
}

}  // namespace

void GuideEventPenetrate::SetPenetrateTarget(Ref<Object> target, Row<DRGuide> row) {
  target_ = target;
  tableData = row;
}

bool GuideEventPenetrate::OnClick(const engine::Pointer& pointer) {
  const Ref<GuidePrefab> view = object().FindAbove<GuidePrefab>();
  // Until the view takes taps nothing is passed on, so the target cannot be used before its step
  // may end.
  if (view && !view->TakesTaps()) return false;
  if (!PassEvent(pointer.at)) return false;
  if (!view)
    LogWarning("父节点没有guidePrefab");
  else if (!view->GuideCompClick)
    view->OnClickClose();
  return true;
}

bool GuideEventPenetrate::PassEvent(Vec2 at) {
  if (!target_ || !target_->WorldRect().Has(at)) return false;
  for (Object* hit : engine::ObjectsAt(at)) {
    if (!engine::IsBelow(hit, *target_)) continue;
    Object* taker = engine::TakerOf(hit, kClick);
    // Without RayAll the first hit within the target settles the tap, with or without a taker.
    // With it the search goes on to a taker strictly below the target, named UIObject if the row
    // gives a name.
    if (tableData->RayAll) {
      const bool named = taker && (tableData->UIObject.empty() || taker->name == tableData->UIObject);
      if (!named || taker == target_.Get() || !engine::IsBelow(taker, *target_)) continue;
    }
    if (taker) engine::Click(*taker);
    return true;
  }
  return false;
}

void CircleGuideController::SetTarget(Ref<Object> target, Row<DRGuide> row) {
  target_ = target;
  shrinkTime_ = row->AnimationTime;
  lastUpdate_ = Now().real;
  Get<GuideEventPenetrate>().SetPenetrateTarget(target, row);
  // Sets the hole's centre, from which the starting radius below is worked out.
  RefreshMask();
  auto& hole = Get<engine::Hole>();
  // A cover of 800 x 600 with the hole 100 right of its middle gives (500, 300), a radius of about
  // 583 that reaches the farthest corner.
  const Vec2 farthestCorner =
      object().WorldRect().size / 2 + Vec2{std::abs(hole.centre.x), std::abs(hole.centre.y)};
  hole.radius = farthestCorner.Length();
}

void CircleGuideController::HideMaskSlider() { Get<engine::Hole>().radius = kNoDimming; }

void CircleGuideController::RefreshMask() {
  const engine::Rect area = target_->WorldRect();
  // Half the diagonal, so that the circle encloses the whole target: 60 x 80 gives 50.
  radius_ = area.size.Length() / 2;
  Get<engine::Hole>().centre = area.mid - object().WorldRect().mid;
}

void CircleGuideController::Update() {
  if (!target_) return;
  RefreshMask();
  const auto elapsed = float(Now().real - std::exchange(lastUpdate_, Now().real));
  float& shown = Get<engine::Hole>().radius;
  shown = SmoothDamp(shown, radius_, shrinkVelocity_, shrinkTime_, elapsed);
}
