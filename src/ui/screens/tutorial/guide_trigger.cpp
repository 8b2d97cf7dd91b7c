/*
 * Offers tutorial steps to GuideComponent from the objects they point at. Register checks that the
 * step is due and allowed, waits for its delay and for its screen to be on top, and then hands
 * over the id and the target. isOver is false while a registration waits, which keeps
 * ExternalTriggerGuide from starting a second one.
 */
#include "ui/screens/tutorial/guide_trigger.h"

#include "data/player/wallet.h"
#include "data/tutorial/guide_component.h"
#include "engine/core/text.h"
#include "ui/framework/logic_ui_base.h"

using Utils::Table::Load;

REGISTER(GuidePriority);
REGISTER(GuideTrigger);

namespace {

constexpr float kPollSeconds = 0.1f;

bool CheckOpen(const DRGuide& row) { return Global<Wallet>()->level >= row.OpenRank; }

}  // namespace

int32_t GuidePriority::GetPriorityGuide() const {
  // Starting at -1 lets a priority of 0 win. Of 3, 5 and 5 the first 5 stays, as an equal one does
  // not replace it; 0 is returned when no marker is due.
  int32_t best = 0, highest = -1;
  for (const GuideTrigger* marker : object().AllBelow<GuideTrigger>()) {
    if (marker->guideID < 1 || !Global<GuideComponent>().IsDue(marker->guideID)) continue;
    const int32_t priority = Load<DRGuide>(marker->guideID)->Priority;
    if (priority <= highest) continue;
    best = marker->guideID;
    highest = priority;
  }
  return best;
}

void GuideTrigger::CpnAwake() {
  if (!ExternalTrigger) Spawn(Register());
}

void GuideTrigger::ExternalTriggerGuide() {
  if (ExternalTrigger && isOver) Spawn(Register());
}

void GuideTrigger::OnClickGuideTarget() { Global<GuideComponent>().ExternalEventClick(guideID); }

bool GuideTrigger::MayRegister(const DRGuide& row) {
  if (!CheckOpen(row)) return false;
  // With RayAll, UIObject names a part inside the target, so only without it must the target
  // itself bear that name.
  if (!row.RayAll && !row.UIObject.empty() && Target().name != row.UIObject) {
    const Object* parent = Target().parent();
    LogWarning(
        engine::Format("引导挂载目标不匹配 ,{0} cfg:{1},obj {2} / {3}",
                       {std::to_string(guideID), row.UIObject, Target().name, parent ? parent->name : ""}));
    return false;
  }
  const int32_t first = priority ? priority->GetPriorityGuide() : 0;
  // 0 means no GuidePriority or no due marker, and then nothing holds this step back.
  return first == 0 || first == guideID;
}

// Waits in real time, because the battle is paused while its cards are shown.
Task<> GuideTrigger::Register() {
  auto& guide = Global<GuideComponent>();
  if (!guide.IsOn() || !guide.IsDue(guideID)) co_return;
  const auto row = Load<DRGuide>(guideID);
  if (!MayRegister(*row)) co_return;
  isOver = false;
  if (row->AutoPlay) {
    if (row->Delay > 0) co_await RealDelay(row->Delay);
    const Ref<LogicUIBase> screen = object().FindAbove<LogicUIBase>();
    while (!isOver && screen && !screen->IsTopActive()) co_await RealDelay(kPollSeconds);
  }
  // Tests and sets in one step: if isOver became true during a wait, the step is not handed over.
  if (!std::exchange(isOver, true)) guide.AddCheckGuideID(guideID, Target());
}
