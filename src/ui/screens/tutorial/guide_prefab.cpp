/*
 * Takes one tutorial step from its row to its end. SetGuideInfo comes first and starts the clock;
 * Update then compares the step's age with the delays, calls GuideStart once and reveals the other
 * parts in time. A tap, the skip button and the external event all pass through OnClickClose to
 * NextGuide, which tells GuideComponent how the step ended.
 */
#include "ui/screens/tutorial/guide_prefab.h"

#include "data/tutorial/guide_component.h"
#include "framework/constants.h"
#include "framework/message_box.h"
#include "ui/framework/layout_helpers.h"

REGISTER(GuidePrefab);

namespace {

constexpr int32_t kTextSpeedConst = 94;

}  // namespace

void GuidePrefab::SetGuideInfo(Row<DRGuide> row, Ref<Object> target) {
  table = row;
  target_ = target;
  created_ = Now().real;
  if (TextSpeed == 0) TextSpeed = Const::GetTableFloatConst(kTextSpeedConst);
  if (GuideCompClick)
    Global<GuideComponent>().ClickGuideTargetEvent = {this, &GuidePrefab::ExternalGuideClick};
  for (const Ref<Object>& part : {RoleObject, finger, SkipBtn, SkipAllBtn, SkipCloseTag})
    SetObjActive(part, false);
  // The screen stays undimmed during FingerDelay, until GuideStart sets the target.
  circleMask->HideMaskSlider();
  Update();
}

void GuidePrefab::GuideStart() {
  shown_ = true;
  SetObjActive(RoleObject, table->ShowRole);
  if (RoleObject) RoleObject->SetLocalPosition({table->RolePosX, table->RolePosY});
  // Emptied first, so that a row without Desc does not show the text of the template.
  SetTextEx(descLabel, "");
  if (!table->Desc.empty()) SetText(descLabel, table->Desc);
  circleMask->SetTarget(target_, table);
  SetObjActive(finger, true);
  SetObjActive(SkipAllBtn, table->SkipAllBtn);
}

void GuidePrefab::Update() {
  if (!table || ending_) return;
  // A target that cannot be tapped any more must not leave the player under the cover.
  if (!target_ || !target_->ActiveInTree() || !Utils::UI::Overlaps(*target_, object()))
    return Global<GuideComponent>().StepOver();
  const float shownFor = Age() - table->FingerDelay;
  if (shownFor < 0) return;
  if (!shown_) GuideStart();
  // Counted from SetGuideInfo, not from the end of FingerDelay: with a FingerDelay of 2 and a
  // WaitClickTime of 1, taps count as soon as the step shows.
  CanClick = Age() >= WaitClickTime;
  SetObjActive(SkipCloseTag, CanClick);
  SetObjActive(SkipBtn, table->SkipBtnShow && shownFor >= table->SkipBtnDelayTime);
  // At a TextSpeed of 0.25, one second after the delay gives 4 characters; a speed of 0 or less
  // gives -1 and avoids the division.
  if (descLabel) descLabel->shown = TextSpeed > 0 ? int(shownFor / TextSpeed) : -1;
  if (finger) finger->SetPosition(target_->WorldRect().mid);
}

void GuidePrefab::OnClickClose() {
  if (TakesTaps()) Spawn(NextGuide());
}

void GuidePrefab::OnClickSkip() {
  if (!TakesTaps()) return;
  if (!SimpleClick) Global<GuideComponent>().SkipRestOfLesson(table->Id);
  OnClickClose();
}

void GuidePrefab::ExternalGuideClick(int32_t id) {
  // A click for another step, or one that comes too early, leaves the handler in place for the
  // right one.
  if (id != table->Id || !TakesTaps()) return;
  Global<GuideComponent>().ClickGuideTargetEvent = {};
  OnClickClose();
}

Task<> GuidePrefab::NextGuide() {
  // Set before the wait, so that during DelayFinish neither a second tap can end the step again
  // nor Update drop it.
  ending_ = true;
  if (DelayFinish > 0) co_await RealDelay(DelayFinish);
  auto& guide = Global<GuideComponent>();
  if (SimpleClick) co_return guide.StepOver();
  guide.SetPopUITime();
  guide.NextGuild(table->Id);
}

void GuidePrefab::OnClickSkipAllGuide() {
  Utils::UI::OpenMsgBox({.OnOkEvent = {&Global<GuideComponent>(), &GuideComponent::SkipAllGuide},
                         .content = "Guide_SkipAllDesc",
                         .language = true});
}
