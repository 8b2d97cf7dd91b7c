/*
 * Keeps the registered tutorial steps in two lists and decides which one to show. AddCheckGuideID
 * puts a step into guideList; EnterCheckGuid and TriggerByFunc move the steps that fit on to
 * waitProcessGuide, from which PopFuncGuide starts them. BeginFirst is the common way out of both
 * lists: it drops steps that are no longer due, takes the first that fits and hands it to
 * BeginGuide, which opens UIGuide. NextGuild records the finished step before it looks for
 * another, because the tests read that record.
 */
#include "data/tutorial/guide_component.h"

#include "data/levels/levels.h"
#include "data/player/functions.h"
#include "data/tutorial/guide_progress.h"
#include "data/tutorial/lesson_rules.h"
#include "framework/build_settings.h"
#include "framework/open_ui.h"
#include "platform/analytics.h"
#include "util/collections.h"
#include "util/contains.h"
#include "util/row_chain.h"

using Const::TableDefine::GuideTriggerType;
using Utils::Table::ChainFrom;
using Utils::Table::Load;

namespace {

constexpr double kPauseBetweenLessons = 1;
constexpr float kLeftOfPage = -600;
constexpr int32_t kOverseas = 1, kDomestic = 2;

bool Done(int32_t id) { return Global<GuideProgress>().GuideComplete(id); }
bool PrevDone(const DRGuide& row) { return row.Prev == 0 || Done(row.Prev); }
void MarkDone(const DRGuide& row) { Global<GuideProgress>().SetGuideID(row.Id, row.Desc); }

bool InThisRegion(const DRGuide& row) {
  const PlatformType platform = App::State<BuildSettings>().platfrom;
  if (platform == PlatformType::Editor) return true;
  if (row.RegionHandle == kOverseas) return platform == PlatformType::Google;
  return row.RegionHandle != kDomestic || platform == PlatformType::Tap;
}

// A step without a trigger counts as fired, so EnterCheckGuid moves it too. The level test is
// strict: with parameter 3, an ID of 3 is not enough and 4 is.
bool HasFired(const DRGuide& row) {
  switch (GuideTriggerType(row.TriggerType)) {
    case GuideTriggerType::PassLevel:
      return Global<Levels>().LastPassLevelID() > row.TriggerParam;
    case GuideTriggerType::OpenFunc:
      return Global<Functions>().FuncUnLock(Functions::Function(row.TriggerParam));
    case GuideTriggerType::None:
      break;
  }
  return true;
}

template <class Steps>
void Sort(Steps& steps) {
  Utils::Collections::StableSort(steps, [](const auto& step) { return step.table->SortID; });
}

}  // namespace

// Pages that are not shown are inactive or moved aside.
bool GuideComponent::GuideInfo::InPageView() const {
  return target && target->ActiveInTree() && target->Position().x > kLeftOfPage;
}

bool GuideComponent::GuideInfo::IsNormalTrigger() const {
  return GuideTriggerType(table->TriggerType) == GuideTriggerType::None;
}

bool GuideComponent::GuideInfo::IsFuncTrigger(int32_t function) const {
  return GuideTriggerType(table->TriggerType) == GuideTriggerType::OpenFunc &&
         table->TriggerParam == function;
}

// A later step with AutoPlay is left out, since AddCheckGuideID or NextGuild starts it; a first
// step counts with or without AutoPlay.
bool GuideComponent::GuideInfo::IsPageStep() const {
  return IsNormalTrigger() && InPageView() && PrevDone(*table) && (table->Prev == 0 || !table->AutoPlay);
}

void GuideComponent::SwitchOn() {
  if (std::exchange(on_, true)) return;
  auto& main = Global<MainScreen>();
  main.IsGuiding = [this] { return IsGuiding(); };
  main.Idle.Add(this, &GuideComponent::PopFuncGuide);
  main.NoticesDone.Add(this, &GuideComponent::EnterCheckGuid);
  main.FunctionAnnounced.Add(this, &GuideComponent::TriggerByFunc);
  // BeginFirst compares targets with page_, so that is set first. GetPageGuide runs before
  // CheckPageGuide because a step that begins leaves guideList and could no longer be found there.
  main.PageSwitched.Add(Owner(*this), [this](PageType page) {
    page_ = page;
    GetPageGuide();
    CheckPageGuide();
  });
}

bool GuideComponent::IsOn() const {
  return on_ && !App::State<BuildSettings>().SkipGuide && !Global<GuideProgress>().IsSkipGuide();
}

// Whoever closes the guide's screen, the pop-ups must not go on waiting for its step.
bool GuideComponent::IsGuiding() const { return *curGuide_ != 0 && Utils::UI::IsOpen("UIGuide"); }

// With 10 -> 11 -> 12, step 10 is still due after 10 and 11 are recorded, and stops being due with
// 12.
bool GuideComponent::IsDue(int32_t id) const {
  const auto lesson = ChainFrom<DRGuide>(id);
  return !lesson.empty() && !Done(lesson.back()->Id) && !IsLessonNeedless(lesson.back()->Id);
}

bool GuideComponent::AddCheckGuideID(int32_t id, Ref<Object> target, Action<> callback, bool force) {
  const bool allowed = force ? !Global<GuideProgress>().IsSkipGuide() : IsOn();
  if (!allowed || !IsDue(id) || (IsGuiding() && CurGuide() == id)) return false;
  const GuideInfo step{Load<DRGuide>(id), target};
  if (!InThisRegion(*step.table)) return false;
  const auto same = [id](const GuideInfo& other) { return other.table->Id == id; };
  std::erase_if(*guideList, same);
  std::erase_if(*waitProcessGuide, same);
  guideList->push_back(step);
  Sort(*guideList);
  // Until BeginGuide has run once, registering a later step without a trigger starts nothing.
  // CheckGuide chooses by SortID, so the step that begins and gets the callback may be another
  // than the one registered.
  const bool mayLead = IsTriggerd || step.table->Prev == 0 || !step.IsNormalTrigger();
  return step.table->AutoPlay && mayLead && PrevDone(*step.table) && !IsGuiding() &&
         CheckGuide(std::move(callback));
}

bool GuideComponent::CheckGuide(Action<> callback) {
  const auto fits = [](const GuideInfo& step) {
    const bool placed = step.target ? step.InPageView() : step.table->NoTarget;
    return step.IsNormalTrigger() && placed && PrevDone(*step.table);
  };
  return BeginFirst(*guideList, fits, std::move(callback));
}

// If several steps fit, pageGuide ends as the last of them by SortID, since the list is walked in
// that order.
void GuideComponent::EnterCheckGuid() {
  MoveToWaiting([this](const GuideInfo& step) {
    const bool fits = step.target && HasFired(*step.table) && PrevDone(*step.table);
    if (fits) pageGuide = step.table->Id;
    return fits;
  });
}

void GuideComponent::TriggerByFunc(int32_t function) {
  MoveToWaiting([function](const GuideInfo& step) { return step.IsFuncTrigger(function); });
}

void GuideComponent::PopFuncGuide() {
  if (IsGuiding() || (lastGuideOverTime > 0 && Now().game <= lastGuideOverTime + kPauseBetweenLessons))
    return;
  Guard("PopFuncGuide", [this] { BeginFirst(*waitProcessGuide, &GuideInfo::InPageView); });
}

// A waiting kOpenBoxGuide goes before the steps of the page if its lesson is possible. Otherwise
// only the first page step is looked at; the list is not cleaned here, so that step may be no
// longer due and then gives 0.
void GuideComponent::GetPageGuide() {
  const auto idOf = [](const GuideInfo& step) { return step.table->Id; };
  const auto first = std::ranges::find_if(*guideList, &GuideInfo::IsPageStep);
  if (Contains(*waitProcessGuide, kOpenBoxGuide, idOf) && IsLessonPossible(kOpenBoxGuide))
    pageGuide = kOpenBoxGuide;
  else
    pageGuide = first != guideList->end() && IsDue(idOf(*first)) ? idOf(*first) : 0;
}

void GuideComponent::CheckPageGuide() {
  if (!IsGuiding())
    BeginFirst(*guideList, &GuideInfo::IsPageStep);  // else the end of that step starts the next
}

// Steps that are not due are dropped on the way. What stays in guideList keeps its order, so only
// the other list needs sorting.
void GuideComponent::MoveToWaiting(const Test& fits) {
  for (const GuideInfo& step : std::exchange(*guideList, {}))
    if (IsDue(step.table->Id)) (fits(step) ? waitProcessGuide : guideList)->push_back(step);
  Sort(*waitProcessGuide);
}

bool GuideComponent::BeginFirst(Steps& steps, const Test& fits, Action<> callback) {
  std::erase_if(steps, [this](const GuideInfo& step) { return !IsDue(step.table->Id); });
  const auto found = std::ranges::find_if(steps, [&](const GuideInfo& step) {
    return fits(step) && IsLessonPossible(ChainFrom<DRGuide>(step.table->Id).back()->Id);
  });
  if (found == steps.end()) return false;
  // The erase invalidates found, hence the copy. The step must be gone before CheckGuide runs
  // below: it can stay due after MarkDone, and would be found again without end.
  const GuideInfo step = *found;
  steps.erase(found);
  // Nobody is led to where he is. The tabs have the names of their pages.
  if (step.target && step.target->name == engine::NameOf(page_)) {
    MarkDone(*step.table);
    return CheckGuide(std::move(callback));
  }
  BeginGuide(step, std::move(callback));
  return true;
}

void GuideComponent::BeginGuide(const GuideInfo& step, Action<> callback) {
  const int32_t id = step.table->Id;
  IsTriggerd = true;
  if (step.table->AppearFinish) MarkDone(*step.table);
  *curGuide_ = id;
  if (App::State<BuildSettings>().DebugLog) engine::LogInfo("开始引导 -> " + std::to_string(id));
  ChannelLogic::GoogleEvent("new_user_guide", {{"guide", std::to_string(id)}});
  Utils::UI::OpenUI("UIGuide", Utils::UIParameter::UIGuide{id, step.target, std::move(callback)}, "Top");
}

void GuideComponent::NextGuild(int32_t finishID) {
  const DRGuide& row = *Load<DRGuide>(finishID);
  MarkDone(row);
  // After a restart the successor is already waiting.
  const auto isNext = [&](const GuideInfo& step) { return step.table->Id == row.Next && step.InPageView(); };
  if (!BeginFirst(*waitProcessGuide, isNext) && !CheckGuide()) StepOver();
}

void GuideComponent::StepOver() {
  *curGuide_ = 0;
  lastGuideOverTime = Now().game;
  Utils::UI::DeleteUI("UIGuide");
}

// BeginFirst took the step out of its list, so it is put back with the new target. StepOver also
// starts the pause, which keeps PopFuncGuide from opening it again at once.
bool GuideComponent::Postpone(Ref<Object> target) {
  const GuideInfo step{Load<DRGuide>(CurGuide()), target};
  if (!step.table || step.IsNormalTrigger()) return false;
  waitProcessGuide->push_back(step);
  Sort(*waitProcessGuide);
  StepOver();
  return true;
}

// The given step is left for its own end to record. With 10 -> 11 -> 12, a call for 10 records 11
// and 12, after which 10 is no longer due.
void GuideComponent::SkipRestOfLesson(int32_t id) {
  for (const DRGuide* step : ChainFrom<DRGuide>(id))
    if (step->Id != id) MarkDone(*step);
}

// PopFuncGuide and CheckGuide do not ask for the skip flag, so the lists must be emptied as well.
void GuideComponent::SkipAllGuide() {
  Global<GuideProgress>().SetSkipAllGuide();
  guideList->clear();
  waitProcessGuide->clear();
  StepOver();
}

void GuideComponent::ExternalEventClick(int32_t id) {
  if (id >= 1) Action{ClickGuideTargetEvent}(id);  // the listener removes itself
}

// While the level test lets them through, only step 1 passes until it is recorded, and then only
// step 2 until that is recorded too.
bool GuideComponent::CheckGuideID(int32_t id) const {
  if (Global<Levels>().LastPassLevelID() > 1 || !IDVaild(id) || Done(id)) return false;
  return id == kFieldStep || Done(kFieldStep);
}

void GuideComponent::GuideComplete(int32_t id) {
  if (IDVaild(id)) Global<GuideProgress>().SetGuideID(id, "战斗引导");
}
