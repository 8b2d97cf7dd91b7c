#pragma once
// Decides when a tutorial step starts. A GuideTrigger registers its widget for a row of the Guide table. A
// step with a trigger then waits until that has fired and the main screen is idle; one without starts when
// the step before it ends or its page is shown. UIGuide shows the step and reports its end.
//
// Steps that are linked by `Next` form a lesson. Until its last step is done the earlier ones stay due, so a
// player who restarts in the middle is led back to the place.
#include "data/core/global.h"
#include "data/main/main_screen.h"
#include "framework/action.h"
#include "tables/function_unlock_tables.h"
#include "util/table.h"

class GuideComponent : public Feature {
 public:
  void SwitchOn();  // the game calls it at its start; a test only when it wants the tutorial
  bool IsOn() const;
  bool IsGuiding() const;
  int32_t CurGuide() const { return *curGuide_; }  // 0: none
  bool HasGuideData() const { return !waitProcessGuide->empty(); }
  bool IsDue(int32_t id) const;

  // Registers the step, or gives it a new target. Returns true when it starts at once; `callback` then runs
  // when it is on screen. `force` overrides the SkipGuide setting, but not the player's wish to skip all.
  bool AddCheckGuideID(int32_t id, Ref<Object> target, Action<> callback = {}, bool force = false);
  bool CheckGuide(Action<> callback = {});  // starts the first step without a trigger that may start

  // The main screen raises events for these.
  void EnterCheckGuid();                 // steps whose trigger has fired begin to wait
  void TriggerByFunc(int32_t function);  // so does the step of a function that has just been announced
  void PopFuncGuide();                   // starts the first waiting step whose target is in view
  void GetPageGuide();                   // sets pageGuide
  void CheckPageGuide();                 // starts the step of the page that is shown
  int32_t pageGuide = 0;                 // a step whose target its page should scroll into view

  void NextGuild(int32_t finishID);  // records the step and starts the next, if one may start
  void StepOver();                   // ends the step without recording it
  // Ends the first step of a lesson, which begins again when the main screen is idle. Does nothing to others.
  bool Postpone(Ref<Object> target);
  void SkipRestOfLesson(int32_t id);
  void SkipAllGuide();

  // Offers keep their distance from this moment, in game time.
  void SetPopUITime() { lastPopUITime = Now().game; }
  double lastPopUITime = 0;

  // Ends a step whose view waits for a signal from its target instead of a tap.
  void ExternalEventClick(int32_t id);
  Action<int32_t> ClickGuideTargetEvent;

  // The two fixed steps of the first battle. They come in order, once, and only until level 1 is passed.
  static constexpr int32_t kFieldStep = 1, kLevelUpStep = 2;
  static bool IDVaild(int32_t id) { return id == kFieldStep || id == kLevelUpStep; }
  bool CheckGuideID(int32_t id) const;
  void GuideComplete(int32_t id);

 private:
  struct GuideInfo {
    Row<DRGuide> table;
    Ref<Object> target;
    bool InPageView() const;
    bool IsNormalTrigger() const;
    bool IsFuncTrigger(int32_t function) const;
    bool IsPageStep() const;
  };
  using Steps = std::vector<GuideInfo>;
  using Test = std::function<bool(const GuideInfo&)>;

  void MoveToWaiting(const Test& fits);
  bool BeginFirst(Steps& steps, const Test& fits, Action<> callback = {});
  void BeginGuide(const GuideInfo& step, Action<> callback);

  bool on_ = false, IsTriggerd = false;
  double lastGuideOverTime = 0;
  PerLogin<int32_t> curGuide_{0};
  PageType page_ = PageType::None;              // of the main screen
  PerLogin<Steps> guideList, waitProcessGuide;  // by SortID
};

// The steps for which the shop scrolls to its supply boxes.
inline constexpr int32_t kShopBoxesGuide = 301, kOpenBoxGuide = 302;

namespace Utils::UIParameter {
struct UIGuide {
  int32_t id = 0;
  Ref<Object> target{};
  Action<> OpenCompleteEvent{};
};
}  // namespace Utils::UIParameter
