// Shows a tutorial step: a dark cover whose hole closes in on the target, a pointer and a speaker. A tap on
// the target is passed on to it and ends the step.
#include "data/tutorial/guide_component.h"
#include "engine/ui/hole.h"
#include "ui/framework/screen.h"
#include "ui/screens/common/message_box.h"

// The cover: tells where it was tapped.
class GuideEventPenetrate : public Component, public engine::PointerTarget {
 public:
  Action<Vec2> tapped;
  int Wants() const override { return kPress | kClick; }
  bool OnClick(const engine::Pointer& pointer) override {
    tapped(pointer.at);
    return true;
  }
  DESCRIBE()
};
REGISTER(GuideEventPenetrate);

using DataUIGuide = Utils::UIParameter::UIGuide;
using ControllerUIGuide = CopyController<DataUIGuide, DataUIGuide>;

class UIGuide : public UIDisplay<DataUIGuide> {
 public:
  void OnInitDisplay() override;
  void OnRefreshView(const std::any&) override;
  void OnDestoryDisplay() override;
  bool IsEnableUpdateEveryFrame() override { return true; }
  void OnUpdateEveryFrame(float seconds) override;
  void OnClickSkip();
  void OnClickSkipAllGuide();

  Ref<Object> mask, root, finger, RoleObject, SkipBtn, SkipAllBtn;
  Ref<Label> descLabel;
  DESCRIBE(mask, root, finger, RoleObject, SkipBtn, SkipAllBtn, descLabel)
  ACTIONS(OnClickSkip, OnClickSkipAllGuide)

 private:
  void Show(const DRGuide& row, const Object& target, float seconds);
  void PassClick(Vec2 at);
  void CloseAward(float seconds);
  float age_ = 0, awardAge_ = 0;
};
SCREEN(UIGuide, [] { return Utils::UIParameter::UIGuide{.id = 101}; });

namespace {

constexpr float kSettleSeconds = 0.25f;  // for the target's screen to come to rest
constexpr float kAwardSeconds = 2;
constexpr float kOpenRadius = 1600;
constexpr float kWidestPointedAt = 500;  // in a list or a page the arrow would single out a random cell
constexpr float kLettersASecond = 50;

}  // namespace

void UIGuide::OnInitDisplay() { mask->Get<GuideEventPenetrate>().tapped = {this, &UIGuide::PassClick}; }

void UIGuide::OnRefreshView(const std::any&) {
  age_ = 0;
  root->SetActive(false);
  mask->Get<engine::Hole>().radius = kOpenRadius;
}

// Whoever closes the screen, the pop-ups must not go on waiting for its step.
void UIGuide::OnDestoryDisplay() {
  auto& guide = Global<GuideComponent>();
  if (guide.CurGuide() == DisplayData->id) guide.StepOver();
}

void UIGuide::OnUpdateEveryFrame(float seconds) {
  CloseAward(seconds);
  age_ += seconds;
  const auto row = Utils::Table::Load<DRGuide>(DisplayData->id);
  if (row && age_ < kSettleSeconds + row->FingerDelay) return;
  const Ref<Object> target = DisplayData->target;
  if (row && target && target->ActiveInTree() && Utils::UI::Overlaps(*target, *mask))
    Show(*row, *target, seconds);
  else
    Global<GuideComponent>().StepOver();
}

void UIGuide::Show(const DRGuide& row, const Object& target, float seconds) {
  if (!root->Active()) SetText(descLabel, row.Desc);
  root->SetActive(true);
  const float shownFor = age_ - kSettleSeconds - row.FingerDelay;
  descLabel->shown = int(shownFor * kLettersASecond);
  RoleObject->SetActive(row.ShowRole);
  RoleObject->SetLocalPosition({row.RolePosX, row.RolePosY});
  SkipAllBtn->SetActive(row.SkipAllBtn);
  SkipBtn->SetActive(row.SkipBtnShow && shownFor >= row.SkipBtnDelayTime);

  const engine::Rect area = target.WorldRect();
  finger->SetPosition(area.mid);
  finger->SetActive(area.size.x < kWidestPointedAt);
  auto& hole = mask->Get<engine::Hole>();
  hole.centre = area.mid - mask->WorldRect().mid;
  hole.radius +=
      (area.size.Length() / 2 - hole.radius) * seconds / std::max(row.AnimationTime / 2, seconds + 1e-4f);
}

// A reward pop-up cannot be tapped under the cover, so it closes by itself.
void UIGuide::CloseAward(float seconds) {
  awardAge_ = Utils::UI::IsOpen("UIAward") ? awardAge_ + seconds : 0;
  if (awardAge_ > kAwardSeconds) Utils::UI::DeleteUI("UIAward");
}

void UIGuide::PassClick(Vec2 at) {
  const Ref<Object> target = DisplayData->target;
  if (!root->Active() || !target) return;
  const engine::Rect area = target->WorldRect();
  if (std::abs(at.x - area.mid.x) > area.size.x / 2 || std::abs(at.y - area.mid.y) > area.size.y / 2) return;
  Object* taker = target.Get();
  if (Utils::Table::Load<DRGuide>(DisplayData->id)->RayAll) {
    std::vector<Object*> hits = engine::ObjectsAt(at);
    std::erase_if(hits, [](Object* hit) { return hit->FindAbove<UIGuide>() != nullptr; });
    taker = hits.empty() ? nullptr : engine::TakerOf(hits.front(), engine::PointerTarget::kClick);
  }
  const int32_t id = DisplayData->id;
  if (taker) engine::Click(*taker);
  Global<GuideComponent>().NextGuild(id);
}

void UIGuide::OnClickSkip() { Global<GuideComponent>().NextGuild(DisplayData->id); }

void UIGuide::OnClickSkipAllGuide() {
  Utils::UI::OpenMsgBox({.OnOkEvent = {&Global<GuideComponent>(), &GuideComponent::SkipAllGuide},
                         .content = "Guide_SkipAllDesc",
                         .language = true});
}
