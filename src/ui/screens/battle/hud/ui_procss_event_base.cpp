/*
 * Runs one process from StartProcess until curTime reaches cdTime, then clears the mask and label
 * and fires the callback. CustomUpdate feeds it time, and other code can feed it through
 * SetProcess.
 */
#include "ui/screens/battle/hud/ui_procss_event_base.h"

#include "engine/core/text.h"

REGISTER(UIProcssEventBase);

void UIProcssEventBase::StartProcess(float time, Action<> callBack) {
  cdTime = time;
  curTime = 0;
  cd = true;
  CallOkEvent = std::move(callBack);
  shown_seconds_ = 0;
  SetObjActive(FillImage, true);
  SetObjActive(MaskObj, true);
  SetObjActive(CDLabel, true);
  SetTextEx(CDLabel, engine::ToText(time));
  ShowProgress();
}

void UIProcssEventBase::CustomUpdate(float seconds) {
  if (cd) SetProcess(seconds);
}

bool UIProcssEventBase::SetProcess(float add) {
  curTime = std::min(curTime + add, cdTime);
  ShowProgress();
  if (curTime < cdTime) return false;
  // Feeding a finished process still returns true, but the callback does not fire again.
  if (cd) End();
  return true;
}

void UIProcssEventBase::ShowProgress() {
  // A process of no length counts as full, which avoids dividing by zero.
  const float share = cdTime > 0 ? curTime / cdTime : 1;
  FillImage->fill = zeroToOne ? share : 1 - share;
  const auto passed = int32_t(curTime);
  if (std::exchange(shown_seconds_, passed) != passed)
    SetTextEx(CDLabel, std::to_string(int32_t(std::ceil(cdTime - curTime))));
}

void UIProcssEventBase::End() {
  cd = false;
  SetTextEx(CDLabel, "");
  SetObjActive(CDLabel, false);
  SetObjActive(MaskObj, false);
  CallOkEvent();
}
