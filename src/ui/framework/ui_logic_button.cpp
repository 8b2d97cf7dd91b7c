#include "ui/framework/ui_logic_button.h"

#include <algorithm>

#include "engine/core/text.h"
#include "framework/loading/logic_config.h"
#include "framework/sound/logic_sound.h"
#include "ui/framework/text_extend.h"

REGISTER(UILogicButton);

namespace {

constexpr float kShrinks = 4 / 60.0f, kGrows = 3 / 60.0f;  // seconds

// A time of the long press in milliseconds: from the client's constants, or else the default.
double Timing(const std::string& key, int32_t milliseconds) {
  const auto config = ClientEntry::LogicConfig();
  if (const auto* text = config ? config->ClientConst.Find(key) : nullptr) engine::Parse(*text, milliseconds);
  return milliseconds;
}

}  // namespace

void UILogicButton::SetButtonState(bool enable) {
  if (auto* image = iconImg ? iconImg.Get() : object().Find<engine::Image>()) image->grey = !enable;
}

void UILogicButton::SetText(const std::string& text, bool replace) {
  if (!textLabel) return LogWarning("没有关联Text!");
  if (replace)
    TextExtend::SetText(textLabel, text);
  else
    TextExtend::SetTextEx(textLabel, text);
}

void UILogicButton::OnPress(const engine::Pointer&) {
  if (!enabled) return;
  long_ = false;
  const bool at_rest = !std::exchange(pressed_, true) && !bling_.Running();
  if (at_rest) rest_ = Target().LocalScale();
  shrunk_ = Shrinks();
  if (shrunk_)
    bling_ = engine::TweenScale(Target(), rest_ * pressed, kShrinks,
                                {.ease = engine::Ease::Linear, .real_time = true, .key = "Bling"});
  const bool listened = !onLongClick.calls.empty() || !onLongClick.Added.Empty() ||
                        !onContinuousLongClick.calls.empty() || !onContinuousLongClick.Added.Empty();
  if (listened) Spawn(Hold(++press_));
  onTouchBegin.Raise(object());
}

void UILogicButton::LetGo() {
  if (!std::exchange(pressed_, false)) return;
  if (shrunk_)
    bling_ = engine::TweenScale(Target(), rest_, kGrows,
                                {.ease = engine::Ease::Linear, .real_time = true, .key = "Bling"});
  onTouchEnd.Raise(object());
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
  const double long_press = Timing("LongPressStart", 1500),
               shortest_step = Timing("MaxTimeLongPressSpeed", 10);
  const double faster_by = Timing("LongPressSpeedStartInterval", 200),
               faster_every = Timing("SpeedupInterval", 100);
  double step = Timing("LongPressInterval", 800), faster = Timing("LongPressSpeedStart", 2000);
  double held = 0, next = step;
  while (true) {
    co_await NextStep();
    if (!pressed_ || press != press_) co_return;
    held += double(Now().real_step) * 1000;
    if (held < long_press) continue;
    long_ = true;
    onLongClick.Raise(object());
    if (held >= faster && step > shortest_step) {
      step = std::max(step - faster_by, shortest_step);
      faster += faster_every;
    }
    if (held < next) continue;
    onContinuousLongClick.Raise(object());
    next = held + step;
  }
}
