#include "data/tutorial/guide_component.h"

#include "data/levels/levels.h"
#include "data/main/main_screen.h"
#include "data/player/functions.h"
#include "data/player/local_save.h"
#include "data/tutorial/guide_progress.h"
#include "framework/build_settings.h"
#include "platform/analytics.h"
#include "ui/framework/open_ui.h"
#include "util/collections.h"

using Const::TableDefine::GuideTriggerType;

namespace {

constexpr double kPauseBetweenSteps = 1;
constexpr int32_t kOverseas = 1, kDomestic = 2;

GuideTriggerType TriggerOf(const DRGuide& row) { return GuideTriggerType(row.TriggerType); }

bool InThisRegion(const DRGuide& row) {
  const PlatformType platform = App::State<BuildSettings>().platfrom;
  if (platform == PlatformType::Editor) return true;
  if (row.RegionHandle == kOverseas) return platform == PlatformType::Google;
  return row.RegionHandle != kDomestic || platform == PlatformType::Tap;
}

}  // namespace

void GuideComponent::SwitchOn() {
  if (std::exchange(on_, true)) return;
  auto& main = Global<MainScreen>();
  main.IsGuiding = [this] { return IsGuiding(); };
  main.Idle.Add(this, &GuideComponent::PopFuncGuide);
  main.PageSwitched.Add(Owner(*this), [this](PageType) { CheckPageGuide(); });
  main.NoticesDone.Add(Owner(*this), [this] {
    MoveToWaiting([this](const GuideInfo& step) {
      return step.target && Triggered(*step.table) && PrevDone(*step.table);
    });
  });
  main.FunctionAnnounced.Add(Owner(*this), [this](int32_t function) {
    MoveToWaiting([function](const GuideInfo& step) {
      return TriggerOf(*step.table) == GuideTriggerType::OpenFunc && step.table->TriggerParam == function;
    });
  });
}

bool GuideComponent::IsOn() const {
  return on_ && !App::State<BuildSettings>().SkipGuide && !Global<GuideProgress>().guideData->SkipGuide;
}

bool GuideComponent::GuideComplete(int32_t id) {
  auto& record = Global<GuideProgress>().guideData;
  if (std::ranges::count(record->guideIds, id) > 0) return true;
  if (std::ranges::count(Global<LocalSave>()->guideIds, id) == 0) return false;
  record->guideIds.push_back(id);  // older games kept it on the device
  record.Save();
  return true;
}

void GuideComponent::SetGuideID(int32_t id, const std::string& desc) {
  if (GuideComplete(id)) return;
  ChannelLogic::SendAdjustEvent("guide_completed");
  ChannelLogic::SendShuShuEvent("guide_completed", {{"guide_name", desc}, {"guide_id", std::to_string(id)}});
  auto& record = Global<GuideProgress>().guideData;
  record->guideIds.push_back(id);
  record.Save();
}

void GuideComponent::AddCheckGuideID(int32_t id, Ref<Object> target) {
  if (!IsOn() || GuideComplete(id)) return;
  const auto row = Utils::Table::Load<DRGuide>(id);
  if (!row || !InThisRegion(*row)) return;
  const auto same = [id](const GuideInfo& step) { return step.table->Id == id; };
  std::erase_if(*guideList, same);
  std::erase_if(*waitProcessGuide, same);
  guideList->push_back({&*row, target});
  Utils::Collections::StableSort(*guideList, [](const GuideInfo& step) { return step.table->SortID; });
  const bool mayLead = IsTriggerd || row->Prev == 0 || TriggerOf(*row) != GuideTriggerType::None;
  if (row->AutoPlay && mayLead && PrevDone(*row)) CheckGuide();
}

bool GuideComponent::Triggered(const DRGuide& row) {
  if (TriggerOf(row) == GuideTriggerType::PassLevel)
    return Global<Levels>().LastPassLevelID() > row.TriggerParam;
  if (TriggerOf(row) == GuideTriggerType::None) return true;
  return Global<Functions>().FuncUnLock(Functions::Function(row.TriggerParam));
}

void GuideComponent::MoveToWaiting(const std::function<bool(const GuideInfo&)>& fits) {
  for (const GuideInfo& step : std::exchange(*guideList, {}))
    if (!GuideComplete(step.table->Id)) (fits(step) ? waitProcessGuide : guideList)->push_back(step);
  Utils::Collections::StableSort(*waitProcessGuide, [](const GuideInfo& step) { return step.table->SortID; });
}

bool GuideComponent::BeginFirst(Steps& steps, const std::function<bool(const GuideInfo&)>& fits) {
  const auto found = std::ranges::find_if(steps, fits);
  if (found == steps.end()) return false;
  const GuideInfo step = *found;
  const int32_t id = step.table->Id;
  steps.erase(found);
  IsTriggerd = true;
  if (step.table->AppearFinish) SetGuideID(id, step.table->Desc);
  *curGuide_ = id;
  ChannelLogic::GoogleEvent("new_user_guide", {{"guide", std::to_string(id)}});
  Utils::UI::OpenUI("UIGuide", Utils::UIParameter::UIGuide{id, step.target}, "Top");
  return true;
}

bool GuideComponent::CheckGuide() {
  return BeginFirst(*guideList, [this](const GuideInfo& step) {
    const bool placed = step.target ? step.InPageView() : step.table->NoTarget;
    return TriggerOf(*step.table) == GuideTriggerType::None && placed && PrevDone(*step.table);
  });
}

void GuideComponent::CheckPageGuide() {
  if (IsGuiding()) return;  // the end of that step starts the next
  BeginFirst(*guideList, [this](const GuideInfo& step) {
    const DRGuide& row = *step.table;
    return TriggerOf(row) == GuideTriggerType::None && step.InPageView() && PrevDone(row) &&
           (row.Prev == 0 || !row.AutoPlay);
  });
}

void GuideComponent::PopFuncGuide() {
  if (IsGuiding() || (lastGuideOverTime > 0 && Now().game <= lastGuideOverTime + kPauseBetweenSteps)) return;
  BeginFirst(*waitProcessGuide, &GuideInfo::InPageView);
}

void GuideComponent::NextGuild(int32_t finishID) {
  SetGuideID(finishID, Utils::Table::Load<DRGuide>(finishID)->Desc);
  if (!CheckGuide()) StepOver();
}

void GuideComponent::StepOver() {
  *curGuide_ = 0;
  lastGuideOverTime = Now().game;
  Utils::UI::DeleteUI("UIGuide");
}

void GuideComponent::SkipAllGuide() {
  auto& record = Global<GuideProgress>().guideData;
  record->SkipGuide = true;
  record.Save();
  guideList->clear();
  waitProcessGuide->clear();
  StepOver();
}
