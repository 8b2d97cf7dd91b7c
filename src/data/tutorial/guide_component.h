#pragma once
// Decides when a tutorial step starts. A GuideTrigger registers its widget for a row of the Guide table; the
// step waits until its function has opened and the main screen is idle; UIGuide shows it and reports its end.
#include "data/core/global.h"
#include "tables/function_unlock_tables.h"
#include "util/table.h"

class GuideComponent : public Feature {
 public:
  void SwitchOn();  // the game calls it at its start; a test only when it wants the tutorial
  bool IsOn() const;
  bool IsGuiding() const { return *curGuide_ != 0; }
  int32_t CurGuide() const { return *curGuide_; }

  bool GuideComplete(int32_t id);
  void SetGuideID(int32_t id, const std::string& desc);  // records and reports a step, once

  void AddCheckGuideID(int32_t id, Ref<Object> target);
  void NextGuild(int32_t finishID);  // records the step and starts the next, if one may start
  void StepOver();                   // ends the step without recording it
  void SkipAllGuide();

 private:
  struct GuideInfo {
    const DRGuide* table;
    Ref<Object> target;
    bool InPageView() const { return target && target->ActiveInTree(); }
  };
  using Steps = std::vector<GuideInfo>;

  bool PrevDone(const DRGuide& row) { return row.Prev == 0 || GuideComplete(row.Prev); }
  bool Triggered(const DRGuide& row);
  bool BeginFirst(Steps& steps, const std::function<bool(const GuideInfo&)>& fits);
  void MoveToWaiting(const std::function<bool(const GuideInfo&)>& fits);
  bool CheckGuide();
  void CheckPageGuide();
  void PopFuncGuide();

  bool on_ = false, IsTriggerd = false;
  double lastGuideOverTime = 0;
  PerLogin<int32_t> curGuide_{0};
  PerLogin<Steps> guideList, waitProcessGuide;
};

namespace Utils::UIParameter {
struct UIGuide {
  int32_t id = 0;
  Ref<Object> target;
};
}  // namespace Utils::UIParameter
