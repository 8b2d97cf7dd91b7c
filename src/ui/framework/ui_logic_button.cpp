#include "ui/framework/ui_logic_button.h"

#include <algorithm>

#include "framework/sound/logic_sound.h"

REGISTER(UILogicButton);

namespace {

constexpr float kShrinks = 4 / 60.0f, kGrows = 3 / 60.0f;  // seconds

// Of a long press, in milliseconds.
constexpr double kLongPress = 1500;
constexpr double kFirstStep = 800, kShortestStep = 10;  // between two calls
constexpr double kFasterFrom = 2000, kFasterEvery = 100, kFasterBy = 200;

}  // namespace

void UILogicButton::SetButtonState(bool enable) {
  if (auto* image = iconImg ? iconImg.Get() : object().Find<engine::Image>()) image->grey = !enable;
}

void UILogicButton::OnPress(const engine::Pointer&) {
  if (!enabled) return;
  long_ = false;
  const bool at_rest = !std::exchange(pressed_, true) && !bling_.Running();
  if (pressed != 1) {
    if (at_rest) rest_ = Target().LocalScale();
    bling_ = engine::TweenScale(Target(), rest_ * pressed, kShrinks,
                                {.ease = engine::Ease::Linear, .real_time = true, .key = "Bling"});
  }
  const bool listened = !onLongClick.calls.empty() || !onLongClick.Added.Empty() ||
                        !onContinuousLongClick.calls.empty() || !onContinuousLongClick.Added.Empty();
  if (listened) Spawn(Hold(++press_));
}

void UILogicButton::LetGo() {
  if (!std::exchange(pressed_, false)) return;
  if (pressed != 1)
    bling_ = engine::TweenScale(Target(), rest_, kGrows,
                                {.ease = engine::Ease::Linear, .real_time = true, .key = "Bling"});
  if (long_) onEndLongClick.Raise(object());
}

void UILogicButton::OnDisable() {
  LetGo();
  if (bling_.Running()) bling_.Complete();
}

bool UILogicButton::OnClick(const engine::Pointer& p) {
  if (!enabled) return false;
  if (!soundEventId.empty())
    if (auto sound = ClientEntry::LogicSound()) sound->Play(soundEventId);
  if (std::exchange(long_, false)) return true;
  if (Now().real < last_click_ + double(ClickMaxTimeStamp)) return false;
  last_click_ = Now().real;
  return Button::OnClick(p);
}

Task<> UILogicButton::Hold(int press) {
  double held = 0, step = kFirstStep, next = kFirstStep, faster = kFasterFrom;
  while (true) {
    co_await NextStep();
    if (!pressed_ || press != press_) co_return;
    held += double(Now().real_step) * 1000;
    if (held < kLongPress) continue;
    long_ = true;
    onLongClick.Raise(object());
    if (held >= faster && step > kShortestStep) {
      step = std::max(step - kFasterBy, kShortestStep);
      faster += kFasterEvery;
    }
    if (held < next) continue;
    onContinuousLongClick.Raise(object());
    next = held + step;
  }
}
