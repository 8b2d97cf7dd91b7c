#pragma once
// A progress bar with a chest at each milestone. A tap on a chest claims it when it is reached, and otherwise
// shows what is inside:
//
//   medals->Show(Global<SevenDayChallenge>().MedalLadder(), claim);   // claim(int32_t id)
//
// For a ladder as a scrolling list, give TaskList the rows of TaskLook::Of.
#include "data/player/milestone.h"
#include "engine/assets/template.h"
#include "engine/ui/slider.h"
#include "framework/action.h"
#include "framework/objects/component_base.h"

// One chest; it also stands by itself. A template may leave any widget out.
class MilestoneBox : public ComponentBase {
 public:
  virtual void Show(Milestone milestone, Action<int32_t> claim);
  const Milestone& Shown() const { return milestone_; }
  void OnClickMilestone();

  Ref<engine::Image> chest;
  Ref<engine::Label> target;
  Ref<Object> claimable, claimed;  // marks
  DESCRIBE(chest, target, claimable, claimed)
  ACTIONS(OnClickMilestone)

 private:
  Milestone milestone_;
  Action<int32_t> claim_;
};

class MilestoneBar : public ComponentBase {
 public:
  void Show(const std::vector<Milestone>& ladder, Action<int32_t> claim);  // by ascending target

  Ref<engine::Slider> slider;
  Ref<engine::Label> progress;
  Ref<Object> boxes;  // as wide as the slider
  engine::Prefab box;
  std::vector<engine::Sprite> chests;  // from the plainest to the last milestone's
  DESCRIBE(slider, progress, boxes, box, chests)
};
